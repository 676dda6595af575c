#include "engine/widgets/input/KeyShortcut.h"

#include "engine/input/Input.h"
#include "engine/widgets/controls/TextField.h"
#include "engine/widgets/input/Pointers.h"

namespace engine {

DESCRIBE(KeyShortcut, key, ("private"), isDown_)

namespace {

/// What a key has clicked last, and when it was last pressed for that.
struct Click {
    Key key = Key::none;
    const KeyShortcut* shortcut = nullptr;
    double time = 0;
} lastClick;

constexpr double hammeringSeconds = 0.6;

} // namespace

void KeyShortcut::update() {
    if (!Input::wasPressed(key) && !Input::wasReleased(key)) return;
    const Ref<TouchArea> area = object().get<TouchArea>();
    const bool isForAnother = lastClick.key == key && lastClick.shortcut != this &&
                              std::abs(Clocks::real() - lastClick.time) < hammeringSeconds;
    if (isForAnother) lastClick.time = Clocks::real();
    const bool answers = area && area->isReachable() && !TextField::focused() && !isForAnother;
    if (Input::wasReleased(key)) {
        if (!release() || !answers) return;
        lastClick = {key, this, Clocks::real()};
        Pointers::sendClick(*area);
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
