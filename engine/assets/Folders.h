#pragma once
#include <string>

namespace engine {

/// Where the game's files lie. The program sets them before the first frame; no path ends in a slash.
struct Folders {
    /// What ships with the game; read only.
    static inline std::string content;
    /// What belongs to this player on this device: preferences, downloads, screenshots.
    static inline std::string data;
};

} // namespace engine
