#include "game/ui/framework/controls/DoubleClickPreventer.h"

#include "engine/widgets/input/KeyShortcut.h"
#include "engine/widgets/input/TouchArea.h"
#include "game/ui/framework/controls/UIButtonMessageEx.h"

DESCRIBE(DoubleClickPreventer)

void DoubleClickPreventer::whenClicked(const Pointer&) {
    if (object().isActive()) run(SwitchOff());
}

// The components after this one have yet to hear the click.
Routine DoubleClickPreventer::SwitchOff() {
    co_await frameEnd();
    for (const Ref<Component>& component : List(object().components()))
        if (component.as<TouchArea>() || component.as<KeyShortcut>() || component.as<UIButtonMessageEx>())
            component->setEnabled(false);
}
