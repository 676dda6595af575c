#include "game/foundation/containers/Algorithms.h"

namespace Algorithms {

bool TextPrecedes(std::string_view a, std::string_view b) {
    return equalsIgnoringCase(a, b) ? a > b : toLower(a) < toLower(b);
}

} // namespace Algorithms
