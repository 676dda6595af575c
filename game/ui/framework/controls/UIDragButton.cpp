#include "game/ui/framework/controls/UIDragButton.h"

#include "engine/widgets/Widgets.h"

DESCRIBE(UIDragButton, value, ("private"), OnValueChange)

void UIDragButton::init() { object().get<Slider>()->setValue(value ? 1 : 0); }

void UIDragButton::setValue() { Switch(object().get<Slider>()->value() >= 0.5f); }

void UIDragButton::whenStarted() {
    Slider& slider = *object().get<Slider>();
    slider.onDragFinished += {this, &UIDragButton::setValue};
    slider.thumb->get<Button>()->onClick += {this, &UIDragButton::setButton};
    init();
}

void UIDragButton::Switch(bool on) {
    value = on;
    init();
    OnValueChange.callIfSet();
}
