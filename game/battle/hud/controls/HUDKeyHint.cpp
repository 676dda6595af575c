#include "game/battle/hud/controls/HUDKeyHint.h"

#include "engine/input/Input.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/hud/controls/GameInput.h"
#include "game/battle/hud/controls/HUDGamepadButton.h"

DESCRIBE(HUDKeyHint, action, keyboardText, controllerText, Cap, Letters)

std::string_view HUDKeyHint::Caption() const {
    const bool isAction = action != DPad::PadButtonType::Count;
    switch (Input::lastDevice()) {
    case InputDevice::touchScreen: return {};
    case InputDevice::keyboardAndMouse:
        return isAction ? GameInput::CaptionOf(DPad::KeyboardKeyOf(action)) : keyboardText;
    case InputDevice::controller:
        return isAction ? GameInput::CaptionOf(HUDGamepadButton::ControllerButtonOf(action)) : controllerText;
    }
    return {};
}

void HUDKeyHint::update() {
    constexpr float margin = 12;
    const std::string_view caption = Caption();
    if (Letters->text() == caption) return;
    Letters->setText(caption);
    Cap->setEnabled(!caption.empty());
    Cap->setWidth(std::max(Letters->width() + margin, Cap->height()));
}
