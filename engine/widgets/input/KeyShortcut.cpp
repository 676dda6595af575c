#include "engine/widgets/input/KeyShortcut.h"

#include "engine/input/Input.h"
#include "engine/widgets/controls/TextField.h"
#include "engine/widgets/input/Pointers.h"

namespace engine {

DESCRIBE(KeyShortcut, key, ("private"), isDown_)

void KeyShortcut::update() {
    if (!Input::wasPressed(key) && !Input::wasReleased(key)) return;
    const Ref<TouchArea> area = object().get<TouchArea>();
    const bool answers = area && area->isReachable() && !TextField::focused();
    if (Input::wasReleased(key)) {
        if (release() && answers) Pointers::sendClick(*area);
    } else if (answers) {
        isDown_ = true;
        Pointers::sendPress(*area, true);
    }
}

bool KeyShortcut::release() {
    if (!std::exchange(isDown_, false)) return false;
    if (const Ref<TouchArea> area = object().get<TouchArea>()) Pointers::sendPress(*area, false);
    return true;
}

} // namespace engine
