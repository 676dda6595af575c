#pragma once
#include "game/foundation/Engine.h"

/// Colours messages for the log console.
class StringLoggingExtensions {
public:
    // clang-format off
    enum class Colors {
        aqua, black, blue, brown, cyan, darkblue, fuchsia, green, grey, lightblue, lime, magenta, maroon, navy, olive,
        purple, red, silver, teal, white, yellow,
    };
    // clang-format on

    static std::string Colored(std::string_view message, Colors color);
};
