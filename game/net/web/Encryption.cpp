#include "game/net/web/Encryption.h"

#include "engine/crypto/Crypto.h"
#include "game/foundation/text/GUtJsSerializer.h"

#include <random>

namespace Web {

void Encryption::Encrypt(std::string& buffer, std::string_view headerKey, std::string_view bodyKey) {
    if (headerKey.empty() || bodyKey.empty()) throw Fault("Scrambling needs both keys.");
    const std::size_t start = std::random_device()() % bodyKey.size();
    Encrypt_(buffer, bodyKey, start);

    const Md5Digest digest = md5Of(buffer);
    std::string header{static_cast<char>(start), static_cast<char>(start >> 8)};
    header.append(digest.begin(), digest.end());
    Encrypt_(header, headerKey, 0);
    buffer.insert(0, header);
}

void Encryption::Encrypt_(std::span<char> bytes, std::string_view key, std::size_t index) {
    for (char& byte : bytes) byte ^= key[index++ % key.size()];
}

std::string Encryption::HexString_(std::string_view buffer) { return GLib::GUtJsSerializer::ByteToHexString(buffer); }

} // namespace Web
