#include "engine/net/peers/NetworkView.h"

#include "engine/net/peers/PeerSession.h"

namespace engine {

DESCRIBE(NetworkView, ("private"), writeState, readState, id_, answers)

void NetworkView::share(int id) {
    assert(id > 0 && id < firstSpawnedId);
    PeerSession::current().enlist(*this, id);
}

bool NetworkView::isMine() const {
    return (PeerNetwork::isHost() || PeerNetwork::isGuest()) && owner() == PeerNetwork::self().id;
}

void NetworkView::whenDestroyed() { PeerSession::current().strikeOff(*this); }

void NetworkView::send(std::string_view name, CallMode mode, std::string_view arguments) {
    PeerSession::current().call({id_, PeerNetwork::self().id, mode, std::nullopt, std::string(name), arguments});
}

void NetworkView::send(std::string_view name, PeerId receiver, std::string_view arguments) {
    PeerSession::current().call(
        {id_, PeerNetwork::self().id, CallMode::others, receiver, std::string(name), arguments});
}

Result<> NetworkView::admit(std::string_view name, PeerId sender) const {
    const Answer* answer = answers.find(name);
    if (!answer) return Failure{"an unknown call"};
    const bool mayCall = answer->caller == Caller::anybody || (answer->caller == Caller::owner && sender == owner()) ||
                         answer->caller == (sender == PeerId::host ? Caller::host : Caller::guest);
    if (!mayCall) return Failure{concat(name, ", which it may not call")};
    return {};
}

Result<> NetworkView::receive(std::string_view name, PeerId sender, std::string_view arguments) {
    if (const Result<> admitted = admit(name, sender); !admitted) return admitted;
    const auto run = answers.find(name)->run;
    if (run.isOrphaned()) return {};
    PacketReader packet(arguments);
    run(packet, sender);
    if (!packet.isComplete()) return Failure{concat(name, " with malformed arguments")};
    return {};
}

} // namespace engine
