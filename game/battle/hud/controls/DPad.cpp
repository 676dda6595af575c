#include "game/battle/hud/controls/DPad.h"

#include "engine/assets/Preferences.h"
#include "engine/input/Input.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/hud/controls/GameInput.h"

DESCRIBE_ENUM(DPad::PadButtonType, Attack, Dodge, Skill1, Skill2, Skill3, ChangeMember1, ChangeMember2, Pause, Auto,
              Count)

namespace {

constexpr std::string_view padNameKey = "Option_DPN";

struct PadAction {
    std::string_view preference;
    Key keyboardKey, usualButton;
};

const PadAction& ActionOf(DPad::PadButtonType type) {
    static const PadAction actions[DPad::ActionCount] = {
        {"Option_DPAN", GameInput::KeyOf(GameInput::Attack), Key::padA},
        {"Option_DPDN", GameInput::KeyOf(GameInput::Dodge), Key::padB},
        {"Option_DPS1N", GameInput::KeyOf(GameInput::MainSkill), Key::padX},
        {"Option_DPS2N", GameInput::KeyOf(GameInput::GroupSkill), Key::padY},
        {"Option_DPS3N", GameInput::KeyOf(GameInput::UCSkill), Key::padRightShoulder},
        {"Option_DPCM1N", Key::q, Key::padUp},
        {"Option_DPCM2N", Key::e, Key::padDown},
        {"Option_DPPN", GameInput::KeyOf(GameInput::Pause), Key::padStart},
        {"Option_DPAutoN", GameInput::KeyOf(GameInput::Auto), Key::padBack}};
    return actions[static_cast<int>(type)];
}

} // namespace

DPad::DPad() {
    if (const List<std::string> controllers = Input::controllers(); !controllers.empty()) {
        name = controllers.front();
        return;
    }
    if (const Ref<ZephMainController> battle = ZephMainController::Instance()) battle->Use_D_Pad = false;
    logError("D-Pad Error: Cannot find D-Pad!");
}

bool DPad::DPadCheck() { return Preferences::has(padNameKey); }

bool DPad::LoadDPad() {
    if (!DPadCheck()) return false;
    name = Preferences::text(padNameKey);
    for (int i = 0; i < ActionCount; ++i) {
        const auto type = static_cast<PadButtonType>(i);
        Add(type, Preferences::text(ActionOf(type).preference, NameOf(type)));
    }
    if (std::ranges::all_of(keys, [](Key key) { return key == Key::none; })) AddUsualButtons();
    return true;
}

void DPad::SaveDPad() const {
    if (!name) return;
    Preferences::setText(padNameKey, *name);
    for (int i = 0; i < ActionCount; ++i)
        if (!buttonNames[i].empty())
            Preferences::setText(ActionOf(static_cast<PadButtonType>(i)).preference, buttonNames[i]);
}

void DPad::Destroy() {
    name.reset();
    buttonNames = {};
    keys = {};
}

void DPad::Add(PadButtonType type, std::string_view typeName) {
    const int index = static_cast<int>(type);
    if (index < 0 || index >= ActionCount) return;
    buttonNames[index] = typeName;
    keys[index] = GameInput::KeyOf(typeName);
}

void DPad::AddUsualButtons() {
    for (int i = 0; i < ActionCount; ++i) {
        const auto type = static_cast<PadButtonType>(i);
        const Key usual = UsualButtonOf(type);
        if (keys[i] == Key::none && std::ranges::find(keys, usual) == keys.end()) Add(type, GameInput::NameOf(usual));
    }
}

Key DPad::KeyboardKeyOf(PadButtonType type) { return ActionOf(type).keyboardKey; }

Key DPad::UsualButtonOf(PadButtonType type) { return ActionOf(type).usualButton; }
