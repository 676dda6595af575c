#pragma once
#include "engine/widgets/controls/Control.h"

namespace engine {

class Widget;

enum class ButtonState { normal, hover, pressed, disabled };

/// Something to tap. It shows its state on a widget: by the state's sprite where the atlas has one, else by a tint.
class Button : public Control {
public:
    bool isUsable() const;
    /// Switches its touch area, and shows it as normal or disabled.
    void setUsable(bool usable);

    ButtonState state() const noexcept { return state_; }
    /// Changes the look only.
    void showState(ButtonState state);

    /// The name of the sprite on which it shows its state; empty when that is no sprite.
    std::string normalSprite() const;
    void setNormalSprite(std::string_view name);

    /// Raised after `onRelease`, unless the pointer was dragged.
    Event<void()> onClick;
    Event<void()> onDoubleClick;
    /// Every press is followed by a release, also when the button is hidden under the finger.
    Event<void()> onPress, onRelease;

    /// What shows the state; without it, the widget on its own object.
    Ref<Widget> face;
    /// As `Sprite::showInstead` takes them.
    std::string hoverSprite, pressedSprite = "_pressed", disabledSprite = "_disabled";
    /// One with a white `pressedTint`, such as a backdrop, doesn't light up under the mouse either.
    Color hoverTint{1.2f, 1.2f, 1.2f};
    Color pressedTint{0.75f, 0.75f, 0.75f}, disabledTint = Color::gray;

protected:
    void whenEnabled() override { showState(state_); }
    void whenDisabled() override;
    void whenHovered(bool isOver) override;
    void whenPressed(bool isDown, const Pointer&) override;
    void whenClicked(const Pointer&) override { onClick(); }
    void whenDoubleClicked(const Pointer&) override { onDoubleClick(); }

private:
    static const Type description;

    Ref<Widget> shownOn() const;
    void followPointer();

    Color normalTint_;
    ButtonState state_ = ButtonState::normal;
    bool isHovered_ = false, isDown_ = false;
};

} // namespace engine
