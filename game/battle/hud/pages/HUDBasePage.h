#pragma once
#include "game/ui/framework/pages/UIPageManager.h"

class HUDScreen;

/// The page of the bars, numbers and banners that belong to the world.
// Unfinished: all but its screen layer.
class HUDBasePage : public UIPage {
public:
    Ref<HUDScreen> HUD_Screen;
};
