// Battles on two devices: the list of hosts, and a relay for devices that can't reach each other.
#include "engine/udp/UdpSocket.h"
#include "game/rules/RelayDatagram.h"
#include "server/Routes.h"

#include <chrono>
#include <map>
#include <thread>

namespace server::twodevices {

namespace {

// The list

/// A host that has said nothing for this long is taken to be gone.
constexpr int listedSeconds = 15 * 60;

Sheet hostsOf(const Call& call) {
    const Sheet hosts = call.shared("hosts");
    for (const std::string& guid : hosts.entries().keys())
        if (hosts.section(guid).number("lastHeard") + listedSeconds < call.now()) hosts.erase(guid);
    return hosts;
}

// Whatever "guid" a request names, a player lists, updates and withdraws only their own game.
std::string ownGuid(const Call& call) { return concat(call.accountId()); }

Value registerHost(Call& call) {
    ValueMap host{{"guid", ownGuid(call)}, {"lastHeard", call.now()}};
    for (const char* key : {"gameType", "gameName", "comment", "internalIp", "externalIp"}) host[key] = call.text(key);
    for (const char* key : {"connectedPlayers", "playerLimit", "internalPort", "externalPort"})
        host[key] = call.integer(key);
    for (const char* key : {"useNat", "passwordProtected"}) host[key] = call.flag(key);
    hostsOf(call)[ownGuid(call)] = host;
    return ValueMap{{"result", true}};
}

Value updateHost(Call& call) {
    const Sheet hosts = hostsOf(call);
    if (!hosts.has(ownGuid(call))) return ValueMap{{"result", false}};
    const Sheet host = hosts.section(ownGuid(call));
    host["connectedPlayers"] = call.integer("connectedPlayers");
    host["lastHeard"] = call.now();
    return ValueMap{{"result", true}};
}

Value unregisterHost(Call& call) {
    hostsOf(call).erase(ownGuid(call));
    return ValueMap();
}

Value listHosts(Call& call) {
    ValueList hosts = hostsOf(call).entries().values();
    hosts.removeIf([&call](const Value& host) { return host["gameType"].text() != call.text("gameTypeName"); });
    return ValueMap{{"result", true}, {"hostData", hosts}};
}

Value findHost(Call& call) {
    const Value host = hostsOf(call).get(call.text("guid"));
    return ValueMap{{"result", host.isMap()}, {"hostData", host}};
}

const Routes routes{{"fighting/RegisterHost", registerHost},
                    {"fighting/UpdateHost", updateHost},
                    {"fighting/UnRegisterHost", unregisterHost},
                    {"fighting/GetHostList", listHosts},
                    {"fighting/JoinHost", findHost}};

// The relay

/// Learns where each device is from what it sends. It has a thread of its own, and shares nothing with the handlers.
class Relay {
public:
    explicit Relay(UdpSocket socket) : socket(std::move(socket)) {}

    [[noreturn]] void operator()() {
        constexpr int sweepMilliseconds = 1000;
        for (;;) {
            const std::optional<Datagram> datagram = socket.receive(sweepMilliseconds);
            std::erase_if(devices,
                          [](const auto& device) { return Clock::now() - device.second.lastHeard > patience; });
            if (datagram) take(*datagram);
        }
    }

private:
    using Clock = std::chrono::steady_clock;
    static constexpr std::chrono::seconds patience{30};
    static constexpr std::size_t mostDevices = 256;

    struct Device {
        Endpoint place;
        Clock::time_point lastHeard;
    };

    void take(const Datagram& datagram) {
        const std::string guid = datagram.bytes.substr(0, RelayDatagram::guidBytes);
        const auto data = RelayDatagram::Data::Read(datagram.bytes);
        // A host's GUID is published, so nobody may speak under one from elsewhere while it is in use.
        const auto known = devices.find(guid);
        if (known != devices.end() ? known->second.place != datagram.source : devices.size() == mostDevices) return;

        if (datagram.bytes == RelayDatagram::Leave(guid)) devices.erase(guid);
        else if (data || datagram.bytes == RelayDatagram::KeepAlive(guid))
            devices[guid] = {datagram.source, Clock::now()};
        if (!data) return;
        if (const auto receiver = devices.find(std::string(data->receiver)); receiver != devices.end())
            socket.send(receiver->second.place, datagram.bytes);
    }

    UdpSocket socket;
    std::map<std::string, Device> devices;
};

Value openRelay(Call& call) {
    const int wanted = call.has("port") ? call.integer("port") : RelayDatagram::defaultPort;
    UdpSocket socket = std::move(*UdpSocket::open(Endpoint::loopback(wanted)));
    const int port = socket.port();
    std::thread(Relay(std::move(socket))).detach();
    return port;
}

const Orders orders{{"relay [port]", openRelay}};

} // namespace

} // namespace server::twodevices
