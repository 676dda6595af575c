#pragma once
#include <optional>
#include <string>
#include <string_view>

/// What devices and the relay say to each other. A device is known by the 16 bytes of its GUID.
///
///     data         sender, receiver, payload    the relay hands it on as it is
///     keep-alive   GUID, 1                      a host tells where it is
///     leave        GUID, 0
///     control      one byte
namespace RelayDatagram {

constexpr int defaultPort = 50010;
constexpr std::size_t guidBytes = 16;

inline std::string KeepAlive(std::string_view guid) { return std::string(guid) + '\1'; }
inline std::string Leave(std::string_view guid) { return std::string(guid) + '\0'; }

struct Data {
    /// Nothing for a datagram that is too short. The parts point into it.
    static std::optional<Data> Read(std::string_view bytes) {
        if (bytes.size() < 2 * guidBytes) return {};
        return Data{bytes.substr(0, guidBytes), bytes.substr(guidBytes, guidBytes), bytes.substr(2 * guidBytes)};
    }
    std::string Bytes() const { return std::string(sender).append(receiver).append(payload); }

    std::string_view sender, receiver, payload;
};

} // namespace RelayDatagram
