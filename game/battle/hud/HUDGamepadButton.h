#pragma once
#include "engine/input/Input.h"
#include "game/foundation/Engine.h"

/// The game controller's buttons in battle.
class HUDGamepadButton {
public:
    /// The button that the player has mapped to pausing, if any.
    static inline std::optional<Key> PauseButtonName;

    /// Whether that button, or else the back key, was let go in this frame.
    static bool WasPauseReleased() { return Input::wasReleased(PauseButtonName.value_or(Key::escape)); }
};
