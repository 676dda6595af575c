#include "game/netplay/session/NetworkAdapter.h"

#include "engine/device/Device.h"
#include "engine/net/Uuid.h"
#include "engine/net/peers/PeerNetwork.h"
#include "game/session/Main.h"

#include <charconv>

DESCRIBE(NetworkAdapter, proxyPort, proxyIP, SetProxyIP, InitializeServer, Connect, Disconnect, Control, Test,
         ("private"), proxyAddress, ownGuid, server, socket, peers, networkPort, keepAliveTime)

namespace {

/// For each byte of a GUID, where its two digits stand in the text.
constexpr int digitsOfByte[RelayDatagram::guidBytes] = {6, 4, 2, 0, 11, 9, 16, 14, 19, 21, 24, 26, 28, 30, 32, 34};
constexpr std::string_view blankGuid = "00000000-0000-0000-0000-000000000000";

std::optional<RelayGuid> ParseOrComplain(const std::string& text) {
    const std::optional<RelayGuid> guid = RelayGuid::Parse(trim(text));
    if (!guid) logError('"', text, "\" is no GUID.");
    return guid;
}

} // namespace

RelayGuid RelayGuid::New() { return *Parse(newUuid()); }

std::optional<RelayGuid> RelayGuid::Parse(std::string_view text) {
    if (text.size() != blankGuid.size()) return {};
    RelayGuid guid;
    for (const int place : digitsOfByte) {
        unsigned char byte = 0;
        std::from_chars(&text[place], &text[place] + 2, byte, 16);
        guid.bytes += static_cast<char>(byte);
    }
    return guid.Text() == toLower(text) ? std::optional(guid) : std::nullopt;
}

std::string RelayGuid::Text() const {
    constexpr std::string_view digits = "0123456789abcdef";
    std::string text(blankGuid);
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        text[digitsOfByte[i]] = digits[bytes[i] >> 4 & 15];
        text[digitsOfByte[i] + 1] = digits[bytes[i] & 15];
    }
    return text;
}

void NetworkAdapter::whenCreated() {
    if (const std::string& address = Main::Instance()->Config().RelayAddress; !address.empty()) SetProxyIP(address);
}

const RelayGuid& NetworkAdapter::guid() {
    if (!ownGuid) ownGuid = RelayGuid::New();
    return *ownGuid;
}

void NetworkAdapter::SetProxyIP(const std::string& address) {
    if (const std::optional<Endpoint> relay = Endpoint::parse(address, RelayDatagram::defaultPort))
        proxyAddress = relay->address;
    else logInfo("<color=red>\"", address, "\" is no address.</color>");
}

// Beginning and ending

bool NetworkAdapter::OpenSocket() {
    Result<UdpSocket> opened = UdpSocket::open({});
    if (opened) socket = std::move(*opened);
    else logError(opened.error());
    return socket.has_value();
}

void NetworkAdapter::InitializeServer(int connections, const std::string& wantedGuid) {
    Disconnect();
    if (!wantedGuid.empty() && !(ownGuid = ParseOrComplain(wantedGuid))) return;
    if (!OpenSocket()) return;
    if (const Result<> begun = PeerNetwork::host(connections, 0); !begun) return logError(begun.error());
    networkPort = PeerNetwork::self().endpoint.port;
    keepAliveTime = 0;
    logInfo("GUID: ", guid().Text());
    Device::setClipboard(guid().Text());
}

void NetworkAdapter::Connect(const std::string& serverGuid) {
    const std::optional<RelayGuid> wanted = ParseOrComplain(serverGuid.empty() ? Device::clipboard() : serverGuid);
    if (!wanted) return;
    Disconnect();
    if (!OpenSocket()) return;
    server = wanted;
    PeerNetwork::connect("127.0.0.1", socket->port());
    networkPort = PeerNetwork::self().endpoint.port;
    logInfo("Server GUID: ", server->Text());
    logInfo("Client GUID: ", guid().Text());
}

void NetworkAdapter::Disconnect() {
    PeerNetwork::disconnect();
    if (socket) {
        PassDatagramsOn(); // the session's farewell
        socket->send(Relay(), RelayDatagram::Leave(guid().bytes));
    }
    socket.reset();
    peers.clear();
    ownGuid = server = std::nullopt;
}

void NetworkAdapter::whenQuitting() {
    if (socket) Disconnect();
}

// Carrying

void NetworkAdapter::update() {
    constexpr double keepAliveSeconds = 5;
    if (!socket) return;
    if (PeerNetwork::role() == PeerRole::disconnected) return Disconnect();
    if (!server && Clocks::real() >= keepAliveTime) {
        keepAliveTime = Clocks::real() + keepAliveSeconds;
        socket->send(Relay(), RelayDatagram::KeepAlive(guid().bytes));
    }
    PassDatagramsOn();
}

void NetworkAdapter::SendTo(std::string_view receiver, std::string_view payload) {
    socket->send(Relay(), RelayDatagram::Data{guid().bytes, receiver, payload}.Bytes());
}

void NetworkAdapter::PassDatagramsOn() {
    constexpr int mostInAFrame = 1024;
    const Endpoint session = Endpoint::loopback(networkPort);
    for (const StandIn& guest : peers)
        while (const std::optional<Datagram> datagram = guest.socket.receive())
            if (datagram->source == session) SendTo(guest.guid, datagram->bytes);

    for (int count = 0; count < mostInAFrame; ++count) {
        const std::optional<Datagram> datagram = socket->receive();
        if (!datagram) return;
        if (server && datagram->source == session) SendTo(server->bytes, datagram->bytes);
        if (const auto data = RelayDatagram::Data::Read(datagram->bytes); data && datagram->source == Relay())
            TakeFromRelay(*data);
    }
}

void NetworkAdapter::TakeFromRelay(const RelayDatagram::Data& data) {
    const Endpoint session = Endpoint::loopback(networkPort);
    if (data.receiver != guid().bytes || data.payload.empty()) return;
    if (server) {
        if (data.sender == server->bytes) socket->send(session, data.payload);
    } else if (StandIn* guest = StandInFor(data.sender)) {
        guest->lastHeard = Clocks::real();
        guest->socket.send(session, data.payload);
    }
}

NetworkAdapter::StandIn* NetworkAdapter::StandInFor(std::string_view guest) {
    constexpr double patienceSeconds = 30;
    if (const auto known = std::ranges::find(peers, guest, &StandIn::guid); known != peers.end()) return &*known;
    std::erase_if(peers, [](const StandIn& each) { return Clocks::real() > each.lastHeard + patienceSeconds; });
    if (std::ssize(peers) >= PeerNetwork::mostGuests()) return nullptr;
    Result<UdpSocket> opened = UdpSocket::open(Endpoint::loopback(0));
    if (!opened) return logErrorOnce(opened.error()), nullptr;
    return &peers.emplace_back(std::string(guest), std::move(*opened), Clocks::real());
}

// Trying a relay out

void NetworkAdapter::SendOnce(std::string_view bytes) const {
    if (const Result<UdpSocket> fresh = UdpSocket::open({})) fresh->send(Relay(), bytes);
    else logError(fresh.error());
}

void NetworkAdapter::Control(int code) const { SendOnce(std::string(1, static_cast<char>(code))); }

void NetworkAdapter::Test() { SendOnce(RelayDatagram::Data{guid().bytes, RelayGuid::New().bytes, "hello"}.Bytes()); }
