#pragma once
#include "engine/widgets/input/Pointer.h"
#include "game/foundation/Engine.h"

/// Base of the components that make the control on their object sound. They listen to the touches themselves, so a
/// screen may clear a button's handlers. Put one before a button whose handlers switch the object off.
class ControlSound : public Component, public PointerListener {
public:
    enum class Trigger { OnClick, OnPress, OnPressOut };

    Trigger trigger = Trigger::OnClick;

protected:
    virtual void PlaySound() = 0;

private:
    static const Type description;

    void whenClicked(const Pointer&) override;
    void whenPressed(bool isDown, const Pointer&) override;
};

/// Plays one interface sound, or none for an empty name. The kit's buttons all have one.
class UIButtonSoundPlayer : public ControlSound {
public:
    std::string clipName = "UI_agree";

private:
    static const Type description;

    void PlaySound() override;
};

/// Plays one of two sounds; its owner keeps `isActive` in step with what the control shows.
class UICheckBoxSoundPlayer : public ControlSound {
public:
    bool isActive = true;
    /// An empty name plays nothing and inverts `isActive`.
    std::string enableClipName = "UI_agree", disableClipName = "UI_cancel";

private:
    static const Type description;

    void PlaySound() override;
};
