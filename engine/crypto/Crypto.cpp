#include "engine/crypto/Crypto.h"

#include <nettle/cbc.h>
#include <nettle/des.h>
#include <nettle/md5.h>

namespace engine {

namespace {

const std::uint8_t* bytesOf(std::string_view text) { return reinterpret_cast<const std::uint8_t*>(text.data()); }

struct DesChain CBC_CTX(des_ctx, DES_BLOCK_SIZE);

DesChain startDesChain(std::string_view key, std::string_view startingVector) {
    if (key.size() != DES_KEY_SIZE || startingVector.size() != DES_BLOCK_SIZE)
        throw Fault("A DES key has eight bytes.");
    DesChain chain{};
    des_set_key(&chain.ctx, bytesOf(key));
    std::ranges::copy(startingVector, chain.iv);
    return chain;
}

} // namespace

Md5Digest md5Of(std::string_view bytes) {
    md5_ctx context;
    md5_init(&context);
    if (!bytes.empty()) md5_update(&context, bytes.size(), bytesOf(bytes));
    Md5Digest digest;
    md5_digest(&context, digest.size(), digest.data());
    return digest;
}

std::string encipherDes(std::string_view plain, std::string_view key, std::string_view startingVector) {
    DesChain chain = startDesChain(key, startingVector);
    const std::size_t padding = DES_BLOCK_SIZE - plain.size() % DES_BLOCK_SIZE;
    std::string blocks = std::string(plain) + std::string(padding, static_cast<char>(padding));
    CBC_ENCRYPT(&chain, des_encrypt, blocks.size(), reinterpret_cast<std::uint8_t*>(blocks.data()), bytesOf(blocks));
    return blocks;
}

Result<std::string> decipherDes(std::string_view enciphered, std::string_view key, std::string_view startingVector) {
    DesChain chain = startDesChain(key, startingVector);
    if (enciphered.empty() || enciphered.size() % DES_BLOCK_SIZE != 0)
        return Failure{"The enciphered data is cut short."};
    std::string plain(enciphered.size(), '\0');
    CBC_DECRYPT(&chain, des_decrypt, plain.size(), reinterpret_cast<std::uint8_t*>(plain.data()), bytesOf(enciphered));

    const std::size_t padding = static_cast<std::uint8_t>(plain.back());
    if (padding < 1 || padding > DES_BLOCK_SIZE || !plain.ends_with(std::string(padding, plain.back())))
        return Failure{"The key is wrong or the data is damaged."};
    return plain.substr(0, plain.size() - padding);
}

} // namespace engine
