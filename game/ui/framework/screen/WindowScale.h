#pragma once
#include "game/ui/framework/screen/DesignScreen.h"

/// What open windows are scaled by: they are a little smaller on a very wide screen.
inline float WindowScale() { return DesignScreen::IsVeryWide() ? 0.9f : 1; }
