#include "game/battle/hud/controls/HUDKeyHint.h"

#include "engine/input/Input.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/hud/controls/GameInput.h"
#include "game/battle/hud/controls/HUDGamepadButton.h"

DESCRIBE(HUDKeyHint, action, keyboardText, Cap, Letters, ("private"), shownKey)

void HUDKeyHint::update() {
    const bool isAction = action != DPad::PadButtonType::Count;
    Key key = Key::none;
    if (Input::lastDevice() == InputDevice::keyboardAndMouse) key = isAction ? DPad::KeyboardKeyOf(action) : Key::w;
    if (Input::lastDevice() == InputDevice::controller && isAction) key = HUDGamepadButton::ControllerButtonOf(action);
    if (std::exchange(shownKey, key) == key) return;

    constexpr float margin = 12;
    Letters->setText(isAction || key == Key::none ? GameInput::CaptionOf(key) : std::string_view(keyboardText));
    Cap->setEnabled(!Letters->text().empty());
    Cap->setWidth(std::max(Letters->width() + margin, Cap->height()));
}
