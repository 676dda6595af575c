#include "engine/widgets/controls/Button.h"

#include "engine/widgets/pictures/Sprite.h"

namespace engine {

DESCRIBE_ENUM(ButtonState, normal, hover, pressed, disabled)
DESCRIBE(Button, onClick, onDoubleClick, onPress, onRelease, hoverSprite, pressedSprite, disabledSprite,
         ("normalTint", &Self::normalTint_), hoverTint, pressedTint, disabledTint, state, ("optional"), face,
         ("usable", &Self::isUsable, &Self::setUsable), ("private"), state_, isHovered_, isDown_)

bool Button::isUsable() const {
    const Ref<TouchArea> area = object().get<TouchArea>();
    return !area || area->isEnabled();
}

void Button::setUsable(bool usable) {
    if (usable != isUsable()) touchArea()->setEnabled(usable);
    if (usable == (state_ == ButtonState::disabled)) showState(usable ? ButtonState::normal : ButtonState::disabled);
}

void Button::showState(ButtonState state) {
    state_ = state;
    const Ref<Widget> widget = shownOn();
    if (!widget) return;
    const int index = static_cast<int>(state);
    const std::string_view sprites[] = {{}, hoverSprite, pressedSprite, disabledSprite};
    const Color tints[] = {Color::white, pressedTint == Color::white ? Color::white : hoverTint, pressedTint,
                           disabledTint};
    const Ref<Sprite> sprite = widget.as<Sprite>();
    const bool hasOwnSprite = sprite && sprite->showInstead(sprites[index]);
    widget->setTint(hasOwnSprite ? normalTint_ : normalTint_ * tints[index]);
}

std::string Button::normalSprite() const {
    const Ref<Sprite> sprite = shownOn().as<Sprite>();
    return sprite ? sprite->sprite() : std::string();
}

void Button::setNormalSprite(std::string_view name) {
    if (const Ref<Sprite> sprite = shownOn().as<Sprite>()) sprite->setSprite(name);
    showState(state_);
}

Ref<Widget> Button::shownOn() const { return face ? face : object().get<Widget>(); }

void Button::followPointer() {
    if (state_ == ButtonState::disabled) return;
    showState(isDown_ ? ButtonState::pressed : isHovered_ ? ButtonState::hover : ButtonState::normal);
}

void Button::whenDisabled() {
    if (isHovered_) whenHovered(false);
    whenPressed(false, {});
}

void Button::whenHovered(bool isOver) {
    isHovered_ = isOver;
    followPointer();
}

void Button::whenPressed(bool isDown, const Pointer&) {
    if (std::exchange(isDown_, isDown) == isDown) return;
    followPointer();
    (isDown ? onPress : onRelease)();
}

} // namespace engine
