#include "engine/net/peers/PeerSession.h"

#include "engine/net/Uuid.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

namespace {

constexpr int noReceiver = -1;
/// Limits on what one guest can make the host keep or do.
constexpr int mostObjectsOfAGuest = 32, longestGuid = 64, mostPacketsInAFrame = 4096;

const FrameHook peerReceiveHook(FramePhase::input, [] { PeerSession::current().receiveAll(); });
const FrameHook peerSendHook(FramePhase::layout, [] { PeerSession::current().sendAll(); });
const FrameHook peerShutdownHook(FramePhase::shutdown, [] { PeerSession::current().shutDown(); });

const Failure malformedPacket{"a malformed packet"}, foreignObject{"a packet about an object that isn't its own"};

template<class... A> std::string packetOf(const A&... values) { return PacketWriter().write(values...).bytes; }

PeerId ownerOfView(int viewId) { return static_cast<PeerId>(viewId / NetworkView::idsPerOwner); }

bool isSpawnedView(int viewId) { return viewId % NetworkView::idsPerOwner >= NetworkView::firstSpawnedId; }

} // namespace

std::string PeerSession::Call::packet() const {
    const int only = receiver ? static_cast<int>(*receiver) : noReceiver;
    return PacketWriter().write(Kind::call, viewId, sender, mode, only, name).writeRest(arguments).bytes;
}

PeerSession& PeerSession::current() {
    static PeerSession session;
    return session;
}

// Beginning and ending

void PeerSession::begin(std::unique_ptr<PeerLinks> opened, PeerRole newRole) {
    links = std::move(opened);
    role = newRole;
    self = {PeerId::host, {Endpoint::ownAddress(), links->port()}, newUuid()};
    guestsSoFar = spawnsSoFar = 0;
    admitsGuests = true;
}

void PeerSession::end() {
    links.reset();
    role = PeerRole::disconnected;
    failure.reset();
    connections.clear();
    buffered.clear();
    for (const int viewId : views.keys())
        if (isSpawnedView(viewId)) despawn(viewId);
}

void PeerSession::shutDown() {
    end();
    *this = {};
    for (AnyEvent* event : std::initializer_list<AnyEvent*>{&PeerNetwork::hostingBegan, &PeerNetwork::connected,
                                                            &PeerNetwork::connectionFailed, &PeerNetwork::hostLost,
                                                            &PeerNetwork::guestJoined, &PeerNetwork::guestLeft})
        event->clear();
}

const PeerSession::Connection* PeerSession::connectionTo(PeerId peer) const {
    return connections.findIf([peer](const Connection& each) { return each.peer.id == peer; });
}

const PeerSession::Connection* PeerSession::connectionOn(Link link) const {
    return connections.findIf([link](const Connection& each) { return each.link == link; });
}

// Views

void PeerSession::enlist(NetworkView& view, int id) {
    view.id_ = id;
    views[id] = &view;
}

void PeerSession::strikeOff(const NetworkView& view) {
    if (views.valueOr(view.id()).bound() != &view) return;
    views.erase(view.id());
    buffered.removeIf([&view](const Buffered& each) { return each.viewId == view.id(); });
    if (view.isMine() && isSpawnedView(view.id())) broadcast(packetOf(Kind::despawn, view.id()), self.id);
}

Ref<SceneObject> PeerSession::spawn(int viewId, std::string_view templatePath) {
    const std::string packet = packetOf(Kind::spawn, viewId, templatePath);
    broadcast(packet, ownerOfView(viewId));
    if (role == PeerRole::host) buffered.add({viewId, "", packet});
    const Ref<SceneObject> object = instantiate(templatePath);
    enlist(*object->get<NetworkView>(), viewId);
    return object;
}

void PeerSession::despawn(int viewId) {
    const Ref<NetworkView> view = views.valueOr(viewId);
    views.erase(viewId);
    buffered.removeIf([viewId](const Buffered& each) { return each.viewId == viewId; });
    if (role == PeerRole::host) broadcast(packetOf(Kind::despawn, viewId), ownerOfView(viewId));
    if (view) view->object().destroy();
}

// Sending

void PeerSession::broadcast(std::string_view packet, PeerId source, Delivery delivery) {
    // A guest hands nothing on.
    if (role == PeerRole::guest && source != self.id) return;
    for (const Connection& each : connections)
        if (each.peer.id != source) links->send(each.link, packet, delivery);
}

void PeerSession::call(const Call& call) {
    if (!isJoined()) return;
    route(call);
    const bool isForThisDevice =
        call.receiver ? call.receiver == self.id
                      : call.mode == CallMode::all || (call.mode == CallMode::host && role == PeerRole::host);
    if (const Ref<NetworkView> view = views.valueOr(call.viewId); view && isForThisDevice)
        if (const Result<> done = view->receive(call.name, self.id, call.arguments); !done)
            logError("This device has made ", done.error(), '.');
}

void PeerSession::route(const Call& call) {
    const std::string packet = call.packet();
    if (role == PeerRole::guest) return broadcast(packet, call.sender);
    if (call.receiver) {
        if (const Connection* guest = connectionTo(*call.receiver))
            links->send(guest->link, packet, Delivery::reliable);
        return;
    }
    if (call.mode != CallMode::host) broadcast(packet, call.sender);
    if (call.mode != CallMode::othersBuffered) return;
    buffered.removeIf([&call](const Buffered& each) { return each.viewId == call.viewId && each.name == call.name; });
    buffered.add({call.viewId, call.name, packet});
}

void PeerSession::sendAll() {
    if (!isJoined()) return;
    if (Clocks::unscaled.hasReached(nextStateTime)) {
        nextStateTime = Clocks::unscaled.now() + 1.0 / PeerNetwork::statesPerSecond;
        for (const auto& [viewId, view] : views) {
            if (!view->isMine() || !view->writeState || view->writeState.isOrphaned()) continue;
            PacketWriter packet;
            const std::size_t headerBytes = packet.write(Kind::state, viewId).bytes.size();
            view->writeState(packet);
            if (packet.bytes.size() > headerBytes) broadcast(packet.bytes, self.id, Delivery::latest);
        }
    }
    links->flush();
}

// Receiving

void PeerSession::receiveAll() {
    if (failure) {
        const std::string reason = *failure;
        end();
        return PeerNetwork::connectionFailed(reason);
    }
    // Any handler may end the session, or begin another.
    for (int count = 0; links && count < mostPacketsInAFrame; ++count) {
        const std::optional<PeerLinks::Happening> happening = links->poll();
        if (!happening) return;
        try {
            handle(*happening);
        } catch (const Fault& fault) {
            logError("A packet's handler has failed: ", fault.what());
        }
    }
}

void PeerSession::handle(const PeerLinks::Happening& happening) {
    using enum PeerLinks::Happening::Kind;
    if (happening.kind == ended) return whenEnded(happening.link);
    if (happening.kind == connected) {
        if (role == PeerRole::connecting)
            links->send(happening.link, packetOf(Kind::greeting, version, self.guid), Delivery::reliable);
        return;
    }
    const Endpoint source = links->endpointOf(happening.link);
    if (const Result<> taken = take(happening.link, happening.bytes); !taken)
        logWarning("Dropped from ", source.text(), ": ", taken.error(), '.');
}

void PeerSession::whenEnded(Link link) {
    if (role != PeerRole::host) {
        const bool hadJoined = role == PeerRole::guest;
        end();
        return hadJoined ? PeerNetwork::hostLost("LostConnection") : PeerNetwork::connectionFailed("ConnectionFailed");
    }
    const Connection* connection = connectionOn(link);
    if (!connection) return;
    const Peer guest = connection->peer;
    connections.removeIf([link](const Connection& each) { return each.link == link; });
    for (const int viewId : views.keys())
        if (ownerOfView(viewId) == guest.id) despawn(viewId);
    PeerNetwork::guestLeft(guest);
}

Result<> PeerSession::take(Link link, std::string_view bytes) {
    PacketReader packet(bytes);
    const Kind kind = packet.read<Kind>();
    const Connection* connection = connectionOn(link);
    if (!connection) {
        if (role == PeerRole::host && kind == Kind::greeting) return takeGreeting(link, packet);
        if (role == PeerRole::connecting && kind == Kind::welcome) return takeWelcome(link, packet);
        // States travel apart from the rest, and can overtake the welcome.
        return kind == Kind::state ? Result<>() : Failure{"a packet before the greeting"};
    }
    const PeerId source = connection->peer.id;
    switch (kind) {
    case Kind::spawn: return takeSpawn(source, packet);
    case Kind::despawn: return takeDespawn(source, packet);
    case Kind::call: return takeCall(source, packet);
    case Kind::state: return takeState(source, packet, bytes);
    default: return malformedPacket;
    }
}

Result<> PeerSession::takeGreeting(Link link, PacketReader& packet) {
    constexpr int highestNumber = INT_MAX / NetworkView::idsPerOwner - 1;
    const int theirVersion = packet.read<int>();
    const std::string guid = packet.read<std::string>();
    if (!packet.isComplete() || theirVersion != version || guid.size() > longestGuid || !admitsGuests ||
        guestsSoFar == highestNumber) {
        links->close(link);
        return Failure{"a guest who can't be let in"};
    }
    const Peer guest{static_cast<PeerId>(++guestsSoFar), links->endpointOf(link), guid};
    connections.add({link, guest});
    links->send(link, packetOf(Kind::welcome, guest.id, self.guid), Delivery::reliable);
    for (const Buffered& each : buffered) links->send(link, each.packet, Delivery::reliable);
    PeerNetwork::guestJoined(guest);
    return {};
}

Result<> PeerSession::takeWelcome(Link link, PacketReader& packet) {
    const int number = packet.read<int>();
    const std::string guid = packet.read<std::string>();
    if (!packet.isComplete() || number < 1 || number >= INT_MAX / NetworkView::idsPerOwner) {
        links->close(link);
        return malformedPacket;
    }
    self.id = static_cast<PeerId>(number);
    role = PeerRole::guest;
    connections.add({link, {PeerId::host, links->endpointOf(link), guid}});
    PeerNetwork::connected();
    return {};
}

bool PeerSession::speaksFor(PeerId source, int viewId) {
    return source == PeerId::host || source == ownerOfView(viewId);
}

Result<> PeerSession::takeSpawn(PeerId source, PacketReader& packet) {
    const int viewId = packet.read<int>();
    const std::string templatePath = packet.read<std::string>();
    if (!packet.isComplete() || !isSpawnedView(viewId) || views.contains(viewId)) return malformedPacket;
    if (!speaksFor(source, viewId) || ownerOfView(viewId) == self.id) return foreignObject;
    if (!spawnable.contains(templatePath)) return Failure{"a template that can't be spawned"};
    const auto isTheirs = [source](int each) { return ownerOfView(each) == source; };
    if (role == PeerRole::host && std::ranges::count_if(views.keys(), isTheirs) >= mostObjectsOfAGuest)
        return Failure{"one object too many"};
    spawn(viewId, templatePath);
    return {};
}

Result<> PeerSession::takeDespawn(PeerId source, PacketReader& packet) {
    const int viewId = packet.read<int>();
    if (!packet.isComplete() || !isSpawnedView(viewId)) return malformedPacket;
    if (!speaksFor(source, viewId)) return foreignObject;
    despawn(viewId);
    return {};
}

Result<> PeerSession::takeCall(PeerId source, PacketReader& packet) {
    Call call{packet.read<int>(), packet.read<PeerId>(), packet.read<CallMode>(), {}, {}, {}};
    if (const int only = packet.read<int>(); only != noReceiver) call.receiver = static_cast<PeerId>(only);
    call.name = packet.read<std::string>();
    call.arguments = packet.readRest();
    if (!packet.isComplete() || call.mode < CallMode::host || call.mode > CallMode::all) return malformedPacket;
    if (source != PeerId::host && call.sender != source) return Failure{"a call in another's name"};

    // It may have crossed the object's end.
    const Ref<NetworkView> view = views.valueOr(call.viewId);
    if (!view) return {};
    if (role == PeerRole::host) {
        if (const Result<> admitted = view->admit(call.name, call.sender); !admitted) return admitted;
        route(call);
        if (call.receiver && call.receiver != self.id) return {};
    }
    return view->receive(call.name, call.sender, call.arguments);
}

Result<> PeerSession::takeState(PeerId source, PacketReader& packet, std::string_view bytes) {
    const int viewId = packet.read<int>();
    if (!speaksFor(source, viewId) || ownerOfView(viewId) == self.id) return foreignObject;
    const Ref<NetworkView> view = views.valueOr(viewId);
    if (!view || !view->readState || view->readState.isOrphaned()) return {};
    view->readState(packet);
    if (!packet.isComplete()) return malformedPacket;
    broadcast(bytes, source, Delivery::latest);
    return {};
}

} // namespace engine
