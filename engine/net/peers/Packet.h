#pragma once
#include "engine/scene/Scene.h"

namespace engine {

/// A device in a session. The host gives each guest the next number, and never the same one twice.
enum class PeerId : int { host = 0 };

/// Writes values one after the other, without names or types: the reader must know what comes. Numbers take four bytes,
/// the lowest first; a text is its length and its bytes.
class PacketWriter {
public:
    template<class... A> PacketWriter& write(const A&... values) {
        (put(values), ...);
        return *this;
    }
    /// Without a length, for what fills the rest of a packet.
    PacketWriter& writeRest(std::string_view rest) {
        bytes += rest;
        return *this;
    }

    std::string bytes;

private:
    void put(int number);
    void put(float number) { put(std::bit_cast<int>(number)); }
    void put(Vec3 vector) { write(vector.x, vector.y, vector.z); }
    void put(std::string_view text) { write(static_cast<int>(text.size())).writeRest(text); }
    template<class T>
        requires std::is_enum_v<T>
    void put(T value) {
        put(static_cast<int>(value));
    }
};

/// Reads what another device has written, and trusts none of it. What is missing or senseless reads as zero and spoils
/// the reader, so read everything first, and use it only if `isComplete`.
class PacketReader {
public:
    /// No number in a game's world is larger, and sums and products of such numbers stay finite.
    static constexpr float largestNumber = 1e6f;

    /// The bytes must outlive the reader.
    explicit PacketReader(std::string_view bytes) : rest(bytes) {}

    template<class T> T read() {
        T value{};
        take(value);
        return value;
    }
    std::string_view readRest() { return std::exchange(rest, {}); }
    /// All that was read made sense, and nothing is left over.
    bool isComplete() const { return isSound && rest.empty(); }

private:
    void take(int& number);
    void take(bool& flag) { flag = read<int>() != 0; }
    void take(float& number);
    void take(Vec3& vector) { vector = {read<float>(), read<float>(), read<float>()}; }
    void take(std::string& text) { text = takeBytes(static_cast<unsigned>(read<int>())); }
    template<class T>
        requires std::is_enum_v<T>
    void take(T& value) {
        value = static_cast<T>(read<int>());
    }
    std::string_view takeBytes(std::size_t count);

    std::string_view rest;
    bool isSound = true;
};

} // namespace engine
