#pragma once
#include "engine/core/Core.h"

namespace engine {

/// Passwords and tokens, in the desktop's secret store and in no file of ours. Each data folder has its own.
/// A call may wait while the player unlocks the store.
class SecretStore {
public:
    /// Empty when there is none.
    static std::string read(std::string_view key);
    /// Without a store it fails, and the secret lasts only until the game ends.
    static Result<> write(std::string_view key, std::string_view secret);
    static void remove(std::string_view key);
};

} // namespace engine
