#pragma once
#include "game/ui/framework/pages/UIPageManager.h"

class HUDLoadingPage;

/// The page in front of the HUD's others.
// Unfinished: all but the loading screen.
class HUDFrontPage : public UIPage {
public:
    static Ref<SceneObject> PushUILoading(const Ref<HUDLoadingPage>& loading, const Ref<SceneObject>& parent,
                                          bool isARAMMode, bool isPVPMode, bool isFormation);
};
