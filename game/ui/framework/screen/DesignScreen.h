#pragma once
#include "game/foundation/Engine.h"

/// How a picture is fitted to the screen.
enum class FullScreenType {
    eByWidth,
    eByHeight,
    eFull,      ///< covers it
    eMaximum,   ///< three times as large, whatever the screen
    eFixedFull, ///< fits into it when it is smaller both ways, and covers it otherwise
};

/// The screen in the units that the interface is laid out in.
class DesignScreen {
public:
    /// 640, or 768 on a screen narrower than 3:2. A window narrower than 4:3 is as high as makes it 1024 wide.
    static int GetScreenHeight();
    static int GetScreenWidth();
    /// 2:1 or wider.
    static bool IsVeryWide();

    /// The scale that fits a picture of that size to the screen, and the size that it then has, rounded up.
    static float GetFullRate(float width, float height, FullScreenType type);
    static Vec2 GetFullSize(float width, float height, FullScreenType type);
};
