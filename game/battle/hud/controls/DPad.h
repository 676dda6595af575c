#pragma once
#include "engine/input/Key.h"
#include "game/foundation/Engine.h"

/// The layout that the player has given a game controller: for each action the name of a button, as `GameInput` knows
/// them. It is saved for the device, not for an account.
class DPad : public Object {
public:
    /// In the order in which the player is asked for them.
    enum class PadButtonType {
        Attack,
        Dodge,
        Skill1,
        Skill2,
        Skill3,
        ChangeMember1,
        ChangeMember2,
        Pause,
        Auto,
        Count
    };
    static constexpr int ActionCount = static_cast<int>(PadButtonType::Count);

    /// Takes the name of the first controller; without one it has no name, and the battle stops using layouts.
    DPad();

    /// Whether a layout has been saved.
    static bool DPadCheck();
    /// False when none has. An action that wasn't saved keeps its button; where none was, all get their usual ones.
    bool LoadDPad();
    void SaveDPad() const;
    void Destroy();

    void Add(PadButtonType type, std::string_view typeName);
    /// For each action without a button, unless another one has been given it.
    void AddUsualButtons();
    /// Empty, and `Key::none`, for an action without a button.
    const std::string& NameOf(PadButtonType type) const { return buttonNames[static_cast<int>(type)]; }
    Key KeyOf(PadButtonType type) const { return keys[static_cast<int>(type)]; }

    /// What the keyboard has for an action, and a controller that has no layout of its own.
    static Key KeyboardKeyOf(PadButtonType type);
    static Key UsualButtonOf(PadButtonType type);

    std::optional<std::string> name;

private:
    std::array<std::string, ActionCount> buttonNames;
    std::array<Key, ActionCount> keys{};
};
