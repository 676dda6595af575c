#pragma once
#include "engine/input/Key.h"
#include "game/foundation/Engine.h"

/// The names under which the battle knows keys and controller buttons. Saved controller layouts hold such names.
class GameInput {
public:
    static constexpr std::string_view Attack = "Fire1", MainSkill = "Fire2", GroupSkill = "Fire3", UCSkill = "Fire4",
                                      Dodge = "Jump", Pause = "Escape", Auto = "Action";
    static inline std::string_view ChangeMember1 = "tab", ChangeMember2 = "tab";

    /// Puts the switching of heroes on a handheld's shoulder buttons, or back.
    static void LoadNvidiaShield();
    static void LoadDefault() { ChangeMember1 = ChangeMember2 = "tab"; }

    /// `Key::none` for an unknown name.
    static Key KeyOf(std::string_view name);
    /// The name that a new layout records for the key.
    static std::string_view NameOf(Key key);
    /// The name of a controller button that has gone down in this frame; empty when none has.
    static std::string_view PressedControllerButton();
    /// What is printed on the key.
    static std::string_view CaptionOf(Key key);
};
