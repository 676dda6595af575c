#include "game/battle/hud/pages/HUDBlackPage.h"

#include "engine/widgets/WidgetTweens.h"
#include "engine/widgets/Widgets.h"

DESCRIBE(HUDBlackPage, ("private"), IsFading, currentAlpha, hideTween, endAction, isDimmed, homeParent, homeDepth,
         homeOrder)

namespace {

constexpr float toBlackSeconds = 0.5f, toClearSeconds = 1, dimmingSeconds = 0.1f;

} // namespace

void HUDBlackPage::BuildContents() { contents = instantiate("UILocal/Prefabs/HUDBlackPageContents", panel); }

void HUDBlackPage::FadeIn(const Action& fadeIn) {
    EndRunningFade();
    Fade(0, 1, toBlackSeconds, fadeIn);
}

void HUDBlackPage::FadeOut(const Action& fadeOut) {
    EndRunningFade();
    Fade(1, 0, toClearSeconds, fadeOut);
}

void HUDBlackPage::SetAlpha(float alpha, const Ref<SceneObject>& newParent, int depth, int SortOrder) {
    EndRunningFade();
    const Ref<Panel> own = PagePanel();
    if (!std::exchange(isDimmed, true)) {
        homeParent = object().parent();
        homeDepth = own->depth();
        homeOrder = own->sortingOrder();
    }
    if (newParent) Place(newParent);
    if (depth != sameDepth) own->setDepth(depth);
    if (SortOrder != sameOrder) own->setSortingOrder(SortOrder);
    Fade(currentAlpha, alpha, dimmingSeconds, {});
}

void HUDBlackPage::ResetAlpha() {
    if (!std::exchange(isDimmed, false)) return;
    EndRunningFade();
    const auto goHome = [this] {
        Place(homeParent);
        PagePanel()->setDepth(homeDepth);
        PagePanel()->setSortingOrder(homeOrder);
    };
    Fade(currentAlpha, 0, dimmingSeconds, {this, goHome});
}

void HUDBlackPage::SetSortingOrder(int order) { PagePanel()->setSortingOrder(order); }

void HUDBlackPage::Place(const Ref<SceneObject>& parent) {
    object().setParent(parent, Keep::localPose);
    object().setLocalPose();
}

void HUDBlackPage::EndRunningFade() {
    // An end action may itself begin a fade, which is cut short in its turn.
    while (endAction) std::exchange(endAction, {})();
}

void HUDBlackPage::Fade(float from, float to, float seconds, const Action& atEnd) {
    if (!hideTween) {
        // Only the black widget fades: the button beside it must take its tap while the page is clear.
        hideTween = contents->getBelow<Sprite>()->object().add<AlphaTween>();
        hideTween->finished += {this, &HUDBlackPage::OnFadeEnded};
    }
    IsFading = true;
    endAction = atEnd;
    hideTween->from = from;
    hideTween->to = to;
    hideTween->durationSeconds = seconds;
    hideTween->restart();
    // Below a parent that is switched off no tween runs, and whoever waits for this one would wait for ever.
    if (!hideTween->isRunning()) hideTween->finishNow();
}

void HUDBlackPage::OnFadeEnded() {
    IsFading = false;
    currentAlpha = hideTween->to;
    if (const Action action = std::exchange(endAction, {})) action();
}
