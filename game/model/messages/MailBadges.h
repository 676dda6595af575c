#pragma once
#include "game/foundation/Engine.h"

/// Asks for new mail in the background, and then refreshes the red dots that lead to the mailbox.
void ReloadMailBadges();
