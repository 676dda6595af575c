#include "engine/core/maths/Color.h"

#include <charconv>

namespace engine {

std::optional<Color> Color::fromHex(std::string_view digits) {
    if (digits.starts_with('#')) digits.remove_prefix(1);
    if (digits.size() != 6 && digits.size() != 8) return std::nullopt;
    std::uint32_t bits = 0;
    if (std::from_chars(digits.begin(), digits.end(), bits, 16).ptr != digits.end()) return std::nullopt;
    if (digits.size() == 6) bits = bits << 8 | 0xFF;
    return fromBytes(bits >> 24, bits >> 16 & 0xFF, bits >> 8 & 0xFF, bits & 0xFF);
}

} // namespace engine
