#pragma once
#include "game/battle/hud/pages/HUDPage.h"

class HUDLoadingPage;
class HUDRecheckQuitGame;

/// The page in front of the controls: the loading screen, the question at the last door, and the words that end a
/// fight.
class HUDFrontPage : public HUDPage {
public:
    static constexpr int finishScreenCount = 4;

    std::string Name() const override { return "HUDFrontPage"; }

    /// Shows the loading screen that suits the battle, and hands it to the loading page.
    void PushUILoading(const Ref<HUDLoadingPage>& loading);
    /// The same anywhere; `loading` may be absent. Nothing when the screen's template is missing.
    static Ref<SceneObject> PushUILoading(const Ref<HUDLoadingPage>& loading, const Ref<SceneObject>& parent,
                                          bool isARAMMode, bool isPVPMode, bool isFormation);

    void InitFinalDialog();
    /// Asks whether the player wants to leave the dungeon.
    void PopFinalDialog();

    void InitFinishUI();
    /// Screen 0 tells of a lost battle.
    void PushFinishUI(int index);
    void SetFinishUILabel();
    void PopFinishUI();

    Ref<HUDRecheckQuitGame> finalDialog;
    List<Ref<SceneObject>> FinishUIs;

private:
    static const Type description;
};
