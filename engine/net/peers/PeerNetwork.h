#pragma once
#include "engine/net/peers/Packet.h"
#include "engine/udp/UdpSocket.h"

namespace engine {

class NetworkView;

enum class PeerRole { disconnected, connecting, guest, host };

struct Peer {
    PeerId id = PeerId::host;
    Endpoint endpoint;
    /// The device draws it for each session.
    std::string guid;
};

/// This device's part in a session of several, of which one is the host. Guests speak only with the host, which hands
/// on what is meant for the others. Components take part through a `NetworkView`.
///
/// What arrives is delivered in the input phase of a frame. Whatever is malformed, or comes from a device that may not
/// send it, is dropped with a warning. Anybody who reaches the port can join, and nothing is encrypted. There is no
/// facilitator to lead through a NAT: two devices need a direct way, or a relay of the game's own.
class PeerNetwork {
public:
    static constexpr int statesPerSecond = 15;

    // Beginning and ending. To begin a session ends the one before it.

    static Result<> host(int mostGuests, int port);
    /// `connected` or `connectionFailed` follows in a later frame.
    static void connect(std::string_view address, int port);
    /// It always fails, for want of a facilitator.
    static void connectByGuid(std::string_view guid);
    /// Raises no event on this device. Spawned objects are destroyed.
    static void disconnect();
    /// For the host. `guestLeft` follows.
    static void dismiss(PeerId guest);
    /// For the host; it holds until the session ends.
    static void admitNoMoreGuests();

    // Who is there

    static PeerRole role();
    static bool isHost() { return role() == PeerRole::host; }
    static bool isGuest() { return role() == PeerRole::guest; }
    static const Peer& self();
    /// On the host its guests, in the order in which they came; on a guest the host.
    static List<Peer> connections();
    static int mostGuests();
    static int roundTripMilliseconds(PeerId peer);

    // Objects on all devices

    /// Only such a template can be spawned, on any device. It has a `NetworkView` at its top.
    static void allowSpawning(std::string_view templatePath);
    /// Makes a copy on every device, also on those that join later. It belongs to this one, and goes everywhere when it
    /// is destroyed here or this device leaves. Nothing outside a session.
    static Ref<SceneObject> spawn(std::string_view templatePath);

    static inline Event<void()> hostingBegan, connected;
    /// With the reason.
    static inline Event<void(const std::string&)> connectionFailed, hostLost;
    static inline Event<void(const Peer&)> guestJoined, guestLeft;
};

} // namespace engine
