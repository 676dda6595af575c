#pragma once
#include "engine/udp/UdpSocket.h"
#include "game/foundation/CDaemon.h"
#include "game/rules/RelayDatagram.h"

#include <vector>

/// A GUID in the byte order in which the relay takes it: its first three groups have their lowest byte first.
struct RelayGuid {
    static RelayGuid New();
    /// Of the form "00112233-4455-6677-8899-aabbccddeeff".
    static std::optional<RelayGuid> Parse(std::string_view text);
    std::string Text() const;

    std::string bytes;
};

/// Carries a session through a relay, for devices that can't reach each other. `PeerNetwork` doesn't notice: on the
/// host each guest seems to be a socket of this device, and on a guest the host does.
///
///     guest's session - its adapter - the relay - host's adapter - a socket for that guest - host's session
///
/// The panel doesn't use it. A listing only names its GUID and the relay; the console calls `InitializeServer` and
/// `Connect`.
class NetworkAdapter : public CDaemonOf<NetworkAdapter> {
public:
    /// An empty GUID asks for a new one.
    void InitializeServer(int connections, const std::string& ownGuid);
    /// An empty GUID stands for that on the clipboard.
    void Connect(const std::string& serverGuid);
    void Disconnect();

    /// The same until `Disconnect`.
    const RelayGuid& guid();
    std::string proxyIP() const { return Endpoint{proxyAddress}.addressText(); }
    /// A text that is no address is logged, and changes nothing.
    void SetProxyIP(const std::string& address);

    // For trying a relay out

    void Control(int code) const;
    void Test();

    int proxyPort = RelayDatagram::defaultPort;

private:
    static const Type description;

    /// On the host: what the session takes for one guest.
    struct StandIn {
        std::string guid;
        UdpSocket socket;
        double lastHeard;
    };

    void whenCreated() override;
    void whenQuitting() override;
    void update() override;

    Endpoint Relay() const { return {proxyAddress, proxyPort}; }
    bool OpenSocket();
    void SendOnce(std::string_view bytes) const;
    void SendTo(std::string_view receiver, std::string_view payload);
    void PassDatagramsOn();
    void TakeFromRelay(const RelayDatagram::Data& data);
    StandIn* StandInFor(std::string_view guest);

    std::uint32_t proxyAddress = Endpoint::loopbackAddress;
    std::optional<RelayGuid> ownGuid;
    /// Only on a guest.
    std::optional<RelayGuid> server;
    std::optional<UdpSocket> socket;
    std::vector<StandIn> peers;
    /// Of this device's session.
    int networkPort = 0;
    double keepAliveTime = 0;
};
