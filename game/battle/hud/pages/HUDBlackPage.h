#pragma once
#include "game/ui/framework/pages/UIPageManager.h"

/// The page that fades the screen to black.
// Unfinished: everything.
class HUDBlackPage : public UIPage {
public:
    /// Of its panel.
    void SetSortingOrder(int order);
};
