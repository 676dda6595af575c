#pragma once
#include "game/foundation/Engine.h"

/// Posts a picture of the screen, taken while `showButtons` has hidden them. A player who isn't logged in is only
/// asked to, and `afterLogin` runs whatever comes of it.
void ShareScreen(const Callback<void(bool show)>& showButtons, const Action& afterLogin);
