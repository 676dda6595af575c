#pragma once
#include "game/foundation/Engine.h"

namespace Web {

/// Scrambles the body of a post. It hides the body from a glance and is no protection.
class Encryption {
public:
    /// Puts 18 bytes before the scrambled body: where in `bodyKey` the scrambling began (low byte first), and the MD5
    /// digest of the scrambled body, both under `headerKey`. Neither key may be empty.
    static void Encrypt(std::string& buffer, std::string_view headerKey, std::string_view bodyKey);
    /// XORs the bytes with the key, which it goes round from `index` on.
    static void Encrypt_(std::span<char> bytes, std::string_view key, std::size_t index);
    /// Two upper-case digits for each byte.
    static std::string HexString_(std::string_view buffer);
};

} // namespace Web
