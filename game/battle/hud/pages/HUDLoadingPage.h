#pragma once
#include "game/battle/hud/pages/HUDPage.h"

class TeamLoadingScreen;
class UILoading;

/// Looks after the loading screen that the front page has put up: it shows the progress there, waits for the player's
/// tap when the battle is ready, lets the screen go, destroys itself and calls `OnClick`.
class HUDLoadingPage : public HUDPage {
public:
    std::string Name() const override { return "HUDLoadingPage"; }
    void Hide() override;

    /// Of the assets, which fill the first four fifths of the bar.
    void onLoadProgress(int progress, int count);
    void SetBarFillAmount(int percent);
    /// Has `onInitComplete` called as soon as the scene is ready, on every device that takes part.
    void OnInitComplete();
    void onInitComplete();
    void StartFighting();
    void UILoadingPlayOpenDoor();
    void DestroyLobbyUI();
    static std::string GetRandomHint();

    // At most one screen is up: the doors, the lane mode's, the formation arena's, or the arena's with its parts.
    Ref<UILoading> uiLoading;
    Ref<TeamLoadingScreen> uiARAMLoading, UIFormationLoading;
    Ref<SceneObject> LobbyUILoadingObject;
    Ref<Slider> LobbyUILoadingSlider;
    Ref<Sprite> LobbyUILoadingBar;
    Ref<Label> loadingHint;

    /// Called once, when the page has gone.
    Action OnClick;

private:
    static const Type description;

    void BuildContents() override;
    void ShowProgress(float progress, int count);
    /// False when there is no button to tap.
    bool AwaitTap();
    void Remove(const Ref<SceneObject>& screen);
};
