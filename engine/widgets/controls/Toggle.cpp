/*
 * Keeps an on or off state, shows it by two marks, and clears the rest of its group before it
 * announces that it is on.
 */
#include "engine/widgets/controls/Toggle.h"

#include "engine/widgets/Panel.h"

namespace engine {

DESCRIBE(Toggle, ("on", &Self::isOn, &Self::setOn), group, allowsNone, onChange, ("optional"), onMark, offMark,
         ("private"), isOn_)

void Toggle::setOn(bool on) {
    // A dormant toggle just stores the state; its group and listeners hear nothing.
    if (std::exchange(isOn_, on) == on || object().isDormant()) return;
    if (on && group != 0) switchOthersOff();
    show();
    onChange();
}

void Toggle::switchOthersOff() {
    const Ref<Panel> panel = object().getAbove<Panel>();
    SceneObject& scope = panel ? panel->object() : *object().root();
    for (const Ref<Toggle>& other : scope.allBelow<Toggle>(Search::includeInactive))
        if (other && other != this && other->group == group && other->object().getAbove<Panel>() == panel)
            other->setOn(false);
}

void Toggle::show() const {
    if (onMark) onMark->setActive(isOn_);
    if (offMark) offMark->setActive(!isOn_);
}

void Toggle::whenClicked(const Pointer&) {
    if (!isOn_ || group == 0 || allowsNone) setOn(!isOn_);
}

} // namespace engine
