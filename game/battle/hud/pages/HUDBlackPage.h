#pragma once
#include "game/battle/hud/pages/HUDPage.h"

/// The page that fades the screen to black and back, and that dims the battle behind a dialog.
///
/// The last request wins. One that it cuts short still has its callback run, just before the new one begins.
class HUDBlackPage : public HUDPage {
public:
    /// The values with which `SetAlpha` leaves the panel's depth and order alone.
    static constexpr int sameDepth = -1, sameOrder = 5;

    std::string Name() const override { return "HUDBlackPage"; }

    /// From clear to black, and from black to clear, whatever it shows now.
    void FadeIn(const Action& fadeIn);
    void FadeOut(const Action& fadeOut);
    /// Dims the screen. With a new parent, depth and order it can lie between other panels until `ResetAlpha`.
    void SetAlpha(float alpha, const Ref<SceneObject>& newParent, int depth, int SortOrder);
    void ResetAlpha();
    /// Of its panel.
    void SetSortingOrder(int order);
    void managerPopPage() { manager->PopPage(); }

    bool IsFading = false;
    /// As the last fade has left it.
    float currentAlpha = 0;

private:
    static const Type description;

    void BuildContents() override;
    void EndRunningFade();
    void Fade(float from, float to, float seconds, const Action& atEnd);
    void OnFadeEnded();
    void Place(const Ref<SceneObject>& parent);

    Ref<AlphaTween> hideTween;
    Action endAction;
    /// Where it belongs while it is dimmed.
    bool isDimmed = false;
    Ref<SceneObject> homeParent;
    int homeDepth = 0, homeOrder = 0;
};
