#pragma once
#include "game/foundation/Engine.h"

class UIWrapContent;

/// For a long list whose rows have their cells as children: shows `count` entries from the top. `fill` runs for a cell
/// whenever it gets an entry; cells without one are switched off.
void ShowGrid(UIWrapContent& rows, int count, const Callback<void(SceneObject& cell, int entry)>& fill);
