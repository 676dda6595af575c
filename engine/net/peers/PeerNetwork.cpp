#include "engine/net/peers/PeerNetwork.h"

#include "engine/net/peers/PeerSession.h"

namespace engine {

Result<> PeerNetwork::host(int mostGuests, int port) {
    disconnect();
    Result<std::unique_ptr<PeerLinks>> links = PeerLinks::listen(port, mostGuests);
    if (!links) return Failure{links.error()};
    PeerSession::current().begin(std::move(*links), PeerRole::host);
    PeerSession::current().mostGuests = mostGuests;
    hostingBegan();
    return {};
}

void PeerNetwork::connect(std::string_view address, int port) {
    disconnect();
    PeerSession& session = PeerSession::current();
    const std::optional<Endpoint> host = Endpoint::parse(address, port);
    Result<std::unique_ptr<PeerLinks>> links = host ? PeerLinks::dial(*host) : Failure{"InvalidAddress"};
    if (links) return session.begin(std::move(*links), PeerRole::connecting);
    session.role = PeerRole::connecting;
    session.failure = links.error();
}

void PeerNetwork::connectByGuid(std::string_view guid) {
    disconnect();
    PeerSession::current().role = PeerRole::connecting;
    PeerSession::current().failure = concat("NoFacilitator for ", guid);
}

void PeerNetwork::disconnect() { PeerSession::current().end(); }

void PeerNetwork::dismiss(PeerId guest) {
    PeerSession& session = PeerSession::current();
    if (const auto* connection = session.connectionTo(guest); connection && isHost())
        session.links->close(connection->link);
}

void PeerNetwork::admitNoMoreGuests() { PeerSession::current().admitsGuests = false; }

PeerRole PeerNetwork::role() { return PeerSession::current().role; }

const Peer& PeerNetwork::self() { return PeerSession::current().self; }

List<Peer> PeerNetwork::connections() {
    List<Peer> peers;
    for (const auto& connection : PeerSession::current().connections) peers.add(connection.peer);
    return peers;
}

int PeerNetwork::mostGuests() { return PeerSession::current().mostGuests; }

int PeerNetwork::roundTripMilliseconds(PeerId peer) {
    const PeerSession& session = PeerSession::current();
    const auto* connection = session.connectionTo(peer);
    return connection ? session.links->roundTripMilliseconds(connection->link) : 0;
}

void PeerNetwork::allowSpawning(std::string_view templatePath) {
    List<std::string>& spawnable = PeerSession::current().spawnable;
    if (!spawnable.contains(templatePath)) spawnable.add(std::string(templatePath));
}

Ref<SceneObject> PeerNetwork::spawn(std::string_view templatePath) {
    PeerSession& session = PeerSession::current();
    assert(session.spawnable.contains(templatePath));
    if (!session.isJoined()) return nullptr;
    const int firstId = static_cast<int>(session.self.id) * NetworkView::idsPerOwner + NetworkView::firstSpawnedId;
    return session.spawn(firstId + session.spawnsSoFar++, templatePath);
}

} // namespace engine
