/*
 * Sends one echo request through a socket of its own and takes the first thing received as the
 * answer, then drops the socket, so the measured time is final.
 */
#include "engine/net/peers/Ping.h"

#include "engine/net/peers/PeerLinks.h"

namespace engine {

Ping::Ping(std::optional<Endpoint> host) {
    if (!host) return;
    Result<UdpSocket> opened = UdpSocket::open({});
    if (!opened) {
        logWarning(opened.error());
        return;
    }
    socket = std::move(*opened);
    socket->send(*host, PeerLinks::echoRequest);
}

std::optional<int> Ping::milliseconds() {
    if (socket && socket->receive()) {
        measured = truncateToInt((Clocks::real() - sendTime) * 1000);
        socket.reset();
    }
    return measured;
}

} // namespace engine
