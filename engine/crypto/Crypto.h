#pragma once
#include "engine/core/Core.h"

// The digest and the cipher that the game's file formats use. Neither withstands an attacker: keep no secret by them.
namespace engine {

using Md5Digest = std::array<std::uint8_t, 16>;

Md5Digest md5Of(std::string_view bytes);

/// DES in CBC mode with PKCS#7 padding. Key and starting vector are eight bytes each, or a `Fault` is raised.
std::string encipherDes(std::string_view plain, std::string_view key, std::string_view startingVector);
/// Fails when the padding doesn't check out, which is how a wrong key nearly always shows.
Result<std::string> decipherDes(std::string_view enciphered, std::string_view key, std::string_view startingVector);

} // namespace engine
