#pragma once
#include "engine/core/Core.h"

namespace engine {

/// The player's desktop, reached through its standard helper programs. A command is a program's name and its
/// arguments, which no shell reads.
class Desktop {
public:
    /// True for a game in a window. Tests and runs without one leave the player's desktop alone.
    static inline bool isUsed = false;

    /// Starts a program that may outlive the game. It fails when there is no such program; `onFailed` runs in a later
    /// frame when it has ended with an exit code other than 0.
    static Result<> launch(const List<std::string>& command, Action onFailed = {});
    /// Runs a program to its end with a short input, and answers what it printed. An exit code other than 0 is a
    /// failure, and so is running out of time.
    static Result<std::string> ask(const List<std::string>& command, std::string_view input, float limitSeconds);
};

} // namespace engine
