#pragma once
#include "engine/widgets/controls/Control.h"

namespace engine {

/// A check box, radio button or tab: a tap switches it.
class Toggle : public Control {
public:
    bool isOn() const noexcept { return isOn_; }
    /// Switching it on first switches the others of its group off.
    void setOn(bool on);

    /// Raised after every change, by the player or by code.
    Event<void()> onChange;
    /// Of the toggles in one panel that share a number other than 0, one at most is on.
    int group = 0;
    /// Lets a tap switch off the one of its group that is on.
    bool allowsNone = false;
    /// Active while it is on, and while it is off.
    Ref<SceneObject> onMark, offMark;

protected:
    void whenEnabled() override { show(); }
    void whenClicked(const Pointer&) override;

private:
    static const Type description;

    void switchOthersOff();
    void show() const;

    bool isOn_ = false;
};

} // namespace engine
