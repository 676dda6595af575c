#include "engine/net/peers/Packet.h"

namespace engine {

void PacketWriter::put(int number) {
    for (const int shift : {0, 8, 16, 24}) bytes += static_cast<char>(number >> shift);
}

std::string_view PacketReader::takeBytes(std::size_t count) {
    isSound &= count <= rest.size();
    const std::string_view taken = rest.substr(0, isSound ? count : 0);
    rest.remove_prefix(taken.size());
    return taken;
}

void PacketReader::take(int& number) {
    unsigned bits = 0;
    for (int shift = 0; const char byte : takeBytes(sizeof bits))
        bits |= unsigned{static_cast<unsigned char>(byte)} << std::exchange(shift, shift + 8);
    number = static_cast<int>(bits);
}

void PacketReader::take(float& number) {
    const float written = std::bit_cast<float>(read<int>());
    isSound &= std::abs(written) <= largestNumber;
    number = isSound ? written : 0;
}

} // namespace engine
