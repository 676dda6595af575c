#pragma once
#include "engine/device/SecretStore.h"
#include "game/foundation/Engine.h"

/// Puts the player's password into the `SecretStore`, from which it is also read and removed.
class SavedPassword {
public:
    /// Where there is no store, the player is told that the login will be asked for again.
    static void Save(std::string_view key, std::string_view password);
};
