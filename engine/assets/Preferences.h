#pragma once
#include "engine/core/Core.h"

namespace engine {

/// The player's local settings: integers, numbers and texts by key. Never a password.
/// Changes reach the file at `save`, and when the app is paused or quits. A value of another kind counts as missing.
class Preferences {
public:
    /// Replaces what is held by the file's content. A broken file is reported and set aside as "….broken". Then the
    /// copy of the last save counts, or nothing.
    static void open(std::string file);
    /// Writes the file when something has changed; a failure is logged and answered with false. The copy follows by
    /// itself, and outlives a power cut.
    static bool save();
    /// The same for a moment in which nobody sees how long the disk takes: it waits for the copy.
    static void flush();

    static bool has(std::string_view key);
    static int integer(std::string_view key, int fallback = 0);
    static float number(std::string_view key, float fallback = 0);
    static std::string text(std::string_view key, std::string_view fallback = "");

    static void setInteger(std::string_view key, int value);
    static void setNumber(std::string_view key, float value);
    static void setText(std::string_view key, std::string_view value);
    static void remove(std::string_view key);
    static void removeAll();
};

} // namespace engine
