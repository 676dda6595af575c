#pragma once
#include "game/foundation/Engine.h"

/// What a player has written, made safe to put into a line of a label that reads markup: it shows as it was typed, and
/// stays on that line. The NUL behind each bracket is invisible, and keeps the bracket from opening a tag.
inline std::string WithoutMarkup(std::string_view typed) {
    std::string safe;
    for (const char character : typed) {
        safe += character == '\n' ? ' ' : character;
        if (character == '[') safe += '\0';
    }
    return safe;
}
