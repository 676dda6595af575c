#include "game/foundation/logging/StringLoggingExtensions.h"

DESCRIBE_ENUM(StringLoggingExtensions::Colors, aqua, black, blue, brown, cyan, darkblue, fuchsia, green, grey,
              lightblue, lime, magenta, maroon, navy, olive, purple, red, silver, teal, white, yellow)

std::string StringLoggingExtensions::Colored(std::string_view message, Colors color) {
    return formatText("<color={0}>{1}</color>", enumeratorName(color), message);
}
