/*
 * Turns an Enter press into a full press, release and click on its object's touch area, unless a
 * multiline field or a key navigation with a choice has a claim to the key.
 */
#include "engine/widgets/input/DefaultButton.h"

#include "engine/input/Input.h"
#include "engine/scene/FrameLoop.h"
#include "engine/widgets/controls/TextField.h"
#include "engine/widgets/input/KeyNavigation.h"
#include "engine/widgets/input/Pointers.h"

namespace engine {

DESCRIBE(DefaultButton)

namespace {

/// One press confirms one dialog, and not also the one that this uncovers.
std::int64_t confirmedFrame = -1;
const FrameHook forgetConfirmedFrame(FramePhase::shutdown, [] { confirmedFrame = -1; });

} // namespace

void DefaultButton::update() {
    if (!Input::wasPressed(Key::enter) || confirmedFrame == Clocks::frame()) return;
    const Ref<TouchArea> area = object().get<TouchArea>();
    const Ref<TextField> field = TextField::focused();
    if (!area || !area->isReachable() || (field && field->multiline)) return;
    if (const Ref<KeyNavigation> keys = object().getAbove<KeyNavigation>(); keys && keys->hasChoice()) return;
    // Set before the click, whose handlers may uncover another dialog with a button that updates
    // later in this frame.
    confirmedFrame = Clocks::frame();
    Pointers::sendPress(*area, true);
    Pointers::sendPress(*area, false);
    Pointers::sendClick(*area);
}

} // namespace engine
