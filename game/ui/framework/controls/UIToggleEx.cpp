#include "game/ui/framework/controls/UIToggleEx.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Widgets.h"

DESCRIBE(UIToggleEx, group, startsActive, optionCanBeNone, TrueSpriteName, FalseSpitrName, instantTween, onChange,
         functionName, ("optional"), activeSprite, activeAnimation, eventReceiver, ("private"), mIsActive, mStarted)

Ref<UIToggleEx> UIToggleEx::GetActiveToggle(int group) {
    for (const Ref<UIToggleEx>& toggle : list)
        if (toggle->group == group && toggle->value()) return toggle;
    return nullptr;
}

void UIToggleEx::SetValue(bool state) {
    if (!mStarted) startsActive = state;
    else if (state || group == 0 || optionCanBeNone) Set(state);
}

void UIToggleEx::Set(bool state) {
    if (!mStarted) {
        mIsActive = startsActive = state;
        return SwapSprite();
    }
    if (state == mIsActive) return;

    if (state && group != 0)
        for (const Ref<UIToggleEx>& other : List(list))
            if (other && other != this && other->group == group) other->Set(false);
    mIsActive = state;

    constexpr float fadeSeconds = 0.15f;
    if (ShowsAtOnce()) SwapSprite();
    else if (activeSprite) tweenTo<AlphaTween>(activeSprite->object(), state ? 1 : 0, fadeSeconds);
    Notify();
    PlayClip();
}

void UIToggleEx::whenStarted() {
    mIsActive = !startsActive;
    mStarted = true;
    const bool wasInstant = std::exchange(instantTween, true);
    Set(startsActive);
    instantTween = wasInstant;
}

void UIToggleEx::SwapSprite() {
    if (activeSprite) activeSprite->setNormalSprite(mIsActive ? TrueSpriteName : FalseSpitrName);
}

void UIToggleEx::Notify() {
    if (notifying.bound()) return;
    notifying = this;
    if (!onChange.empty()) guarded(object().name, onChange);
    else if (eventReceiver) eventReceiver->send(functionName, {mIsActive});
    notifying = nullptr;
}

void UIToggleEx::PlayClip() {
    if (!activeAnimation) return;
    activeAnimation->object().setActive(true);
    const Ref<ClipState> clip = activeAnimation->defaultState();
    if (!clip) return;
    const float end = mIsActive ? 1 : 0;
    const float start = ShowsAtOnce() ? end : clip->isPlaying() ? clip->progress() : 1 - end;
    clip->speed = std::copysign(clip->speed, mIsActive ? 1.f : -1.f);
    activeAnimation->play();
    clip->setProgress(start);
    activeAnimation->sample();
}
