#include "game/battle/hud/dialogs/HUDPadBinder.h"

#include "engine/input/Input.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/controls/HUDGamepadButton.h"
#include "game/battle/session/Scene3D.h"

DESCRIBE(HUDPadBinder, BindBtn, Prompt, Question, ("private"), shownAction)

namespace {

HUDGamepadButton& GamepadToBind() { return *Scene3D::Scene3DInstance()->GameUI->m_GamePad; }

} // namespace

void HUDPadBinder::whenCreated() {
    BindBtn->onClick += [] { GamepadToBind().ResetDPad(); };
}

void HUDPadBinder::whenEnabled() { BindBtn->object().setActive(!Input::controllers().empty()); }

void HUDPadBinder::update() {
    const std::optional<DPad::PadButtonType> action = GamepadToBind().AskedAction();
    if (std::exchange(shownAction, action) == action) return;
    Question->setActive(action.has_value());
    if (!action) return;
    const std::string name = Translations::text(concat("PadAction", static_cast<int>(*action)));
    Prompt->setText(FillText("PadPrompt", {{"%action", name}}));
}
