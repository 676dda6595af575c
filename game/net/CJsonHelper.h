#pragma once
#include "game/foundation/Engine.h"

/// Lays JSON out for logs.
class CJsonHelper {
public:
    /// Lines are broken on the levels below `depth`; the outermost members are on level 1. A text that is no JSON is
    /// returned as it is.
    static std::string FormatJson(std::string_view str, std::string_view indentString, int depth);
};
