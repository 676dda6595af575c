#pragma once
#include "engine/net/peers/NetworkView.h"
#include "engine/net/peers/PeerLinks.h"
#include "engine/net/peers/PeerNetwork.h"

namespace engine {

/// The works behind `PeerNetwork` and `NetworkView`: who is connected, which views there are, and what the packets say.
///
/// A guest greets the host and is welcomed with its number; then it is sent the spawned objects and the buffered calls.
/// A packet begins with its kind:
///
///     greeting   version, GUID             welcome   the guest's number, the host's GUID
///     spawn      view, template            despawn   view
///     call       view, sender, mode, receiver or -1, name, arguments
///     state      view, record
class PeerSession {
public:
    enum class Kind { greeting, welcome, spawn, despawn, call, state };
    static constexpr int version = 1;

    struct Call {
        std::string packet() const;

        int viewId;
        PeerId sender;
        CallMode mode;
        /// The only one, whatever the mode.
        std::optional<PeerId> receiver;
        std::string name;
        std::string_view arguments;
    };

    static PeerSession& current();

    void enlist(NetworkView& view, int id);
    void strikeOff(const NetworkView& view);
    void call(const Call& call);

    // The hooks of the frame loop

    void receiveAll();
    void sendAll();
    void shutDown();

private:
    friend class PeerNetwork;
    using Link = PeerLinks::Link;

    struct Connection {
        Link link;
        Peer peer;
    };
    /// What a latecomer is sent: a spawn, which has no name, or a call.
    struct Buffered {
        int viewId;
        std::string name, packet;
    };

    void begin(std::unique_ptr<PeerLinks> opened, PeerRole newRole);
    void end();
    bool isJoined() const { return role == PeerRole::host || role == PeerRole::guest; }
    const Connection* connectionTo(PeerId peer) const;
    const Connection* connectionOn(Link link) const;
    /// To every connection but that to the packet's source.
    void broadcast(std::string_view packet, PeerId source, Delivery delivery = Delivery::reliable);
    void route(const Call& call);
    Ref<SceneObject> spawn(int viewId, std::string_view templatePath);
    void despawn(int viewId);

    void handle(const PeerLinks::Happening& happening);
    void whenEnded(Link link);
    Result<> take(Link link, std::string_view bytes);
    Result<> takeGreeting(Link link, PacketReader& packet);
    Result<> takeWelcome(Link link, PacketReader& packet);
    Result<> takeSpawn(PeerId source, PacketReader& packet);
    Result<> takeDespawn(PeerId source, PacketReader& packet);
    Result<> takeCall(PeerId source, PacketReader& packet);
    Result<> takeState(PeerId source, PacketReader& packet, std::string_view bytes);
    /// The host speaks for all; a guest only for itself.
    static bool speaksFor(PeerId source, int viewId);

    std::unique_ptr<PeerLinks> links;
    PeerRole role = PeerRole::disconnected;
    Peer self;
    List<Connection> connections;
    int mostGuests = 0, guestsSoFar = 0, spawnsSoFar = 0;
    bool admitsGuests = true;
    /// Of an attempt that has failed at once; it is reported in the next frame.
    std::optional<std::string> failure;
    double nextStateTime = 0;

    Dictionary<int, Ref<NetworkView>> views;
    List<Buffered> buffered;
    List<std::string> spawnable;
};

} // namespace engine
