#include "game/battle/hud/controls/GameInput.h"

#include "engine/input/Input.h"

namespace {

struct NamedButton {
    std::string_view name;
    Key key;
    std::string_view caption;
};

/// Devices differ in what they call a button, so several names mean the same; a new layout records the first.
constexpr NamedButton namedButtons[] = {{GameInput::Attack, Key::j, "J"},
                                        {GameInput::MainSkill, Key::k, "K"},
                                        {GameInput::GroupSkill, Key::l, "L"},
                                        {GameInput::UCSkill, Key::i, "I"},
                                        {GameInput::Dodge, Key::space, "Space"},
                                        {GameInput::Pause, Key::escape, "Esc"},
                                        {GameInput::Auto, Key::t, "T"},
                                        {"tab", Key::tab, "Tab"},
                                        {"q", Key::q, "Q"},
                                        {"e", Key::e, "E"},
                                        {"JoyFire1", Key::padA, "A"},
                                        {"JoyFire2", Key::padB, "B"},
                                        {"JoyFire3", Key::padX, "X"},
                                        {"JoyJump", Key::padY, "Y"},
                                        {"JoyFire4", Key::padBack, "Back"},
                                        {"Joy5", Key::padStart, "Start"},
                                        {"NV_Shield_leftTop", Key::padLeftShoulder, "L1"},
                                        {"L1", Key::padLeftShoulder, "L1"},
                                        {"R1", Key::padRightShoulder, "R1"},
                                        {"iosR1", Key::padRightShoulder, "R1"},
                                        {"Joy10", Key::padLeftStick, "L3"},
                                        {"Joy11", Key::padRightStick, "R3"},
                                        {"iosY", Key::padY, "Y"},
                                        {"iosB", Key::padB, "B"},
                                        {"iosA", Key::padA, "A"},
                                        {"iosX", Key::padX, "X"},
                                        {"NV_Shield_rightTop", Key::padRightShoulder, "R1"},
                                        {"JoyUp", Key::padUp, "↑"},
                                        {"JoyDown", Key::padDown, "↓"},
                                        {"JoyLeft", Key::padLeft, "←"},
                                        {"JoyRight", Key::padRight, "→"}};

} // namespace

void GameInput::LoadNvidiaShield() {
    ChangeMember1 = "NV_Shield_leftTop";
    ChangeMember2 = "NV_Shield_rightTop";
}

Key GameInput::KeyOf(std::string_view name) {
    for (const NamedButton& button : namedButtons)
        if (button.name == name) return button.key;
    return Key::none;
}

std::string_view GameInput::NameOf(Key key) {
    for (const NamedButton& button : namedButtons)
        if (button.key == key) return button.name;
    return {};
}

std::string_view GameInput::PressedControllerButton() {
    for (const NamedButton& button : namedButtons)
        if (button.key >= Key::padA && Input::wasPressed(button.key)) return button.name;
    return {};
}

std::string_view GameInput::CaptionOf(Key key) {
    for (const NamedButton& button : namedButtons)
        if (button.key == key) return button.caption;
    return {};
}
