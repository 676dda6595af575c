#pragma once
#include "game/foundation/Engine.h"

/// The login screen.
class LoginPanel : public Component {
public:
    /// The login to the game server has finished.
    static inline bool isLoginFinished = false;
};
