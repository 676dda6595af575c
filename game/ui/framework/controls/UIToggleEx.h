#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "engine/widgets/controls/Control.h"
#include "game/foundation/Engine.h"

namespace engine {
class ClipPlayer;
}

/// A toggle that shows its state by a button's sprite or by a clip. Its groups reach across panels.
class UIToggleEx : public Control {
public:
    /// The one of that group that is on, or nothing.
    static Ref<UIToggleEx> GetActiveToggle(int group);
    /// The one whose handlers are running. What they switch tells nobody.
    static Ref<UIToggleEx> current() { return notifying; }

    bool value() const { return mStarted ? mIsActive : startsActive; }
    bool isChecked() const { return value(); }
    /// As a tap would: one of a group isn't switched off, unless `optionCanBeNone`.
    void SetValue(bool state);
    void Set(bool state);

    /// Of the running toggles that share a number other than 0, one at most is on.
    int group = 0;
    bool startsActive = false;
    bool optionCanBeNone = false;

    Ref<Button> activeSprite;
    std::string TrueSpriteName, FalseSpitrName;
    /// Played forward when it is switched on, and backward when it is switched off.
    Ref<ClipPlayer> activeAnimation;
    /// Off, `activeSprite` fades in and out instead of changing its sprite, and the clip takes its time.
    bool instantTween = true;

    /// Raised when it starts and after every change. Without handlers, `functionName` is sent to `eventReceiver`
    /// with the state.
    Event<void()> onChange;
    Ref<SceneObject> eventReceiver;
    std::string functionName = "OnActivate";

private:
    static const Type description;

    void whenEnabled() override { list.add(this); }
    void whenStarted() override;
    void whenDisabled() override { list.remove(this); }
    void whenClicked(const Pointer&) override { SetValue(!value()); }

    bool ShowsAtOnce() const { return instantTween || !isRunning(); }
    void SwapSprite();
    void Notify();
    void PlayClip();

    static inline List<Ref<UIToggleEx>> list;
    static inline Ref<UIToggleEx> notifying;

    bool mIsActive = true, mStarted = false;
};
