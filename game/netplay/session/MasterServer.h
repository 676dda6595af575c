#pragma once
#include "engine/udp/UdpSocket.h"
#include "game/foundation/Engine.h"

/// A hosted game, as the list tells of it.
struct HostData {
    /// What is missing or unreadable stays empty.
    static HostData Read(const Value& entry);

    std::optional<Endpoint> Place() const;
    /// The comment's "proxy", when that is an address with a port.
    std::optional<Endpoint> Proxy() const;

    /// The account of the player who hosts.
    std::string guid;
    std::string gameType, gameName;
    /// JSON with "proxy", "guid", "udpProxyIP", "udpProxyPort" and "option".
    std::string comment;
    bool useNat = false, passwordProtected = false;
    int connectedPlayers = 0, playerLimit = 0;
    List<std::string> ip;
    int port = 0;
};

namespace WebService {

/// The list of hosted games, which the game server keeps.
class MasterServer {
public:
    // For the host. The listing follows its guests' coming and going until it is withdrawn.

    static void RegisterHost(const std::string& gameType, const std::string& gameName, const std::string& comment,
                             bool allowNat);
    static void UpdateHost();
    static void UnregisterHost();

    // For those who look for one

    /// `NetworkController` hears when the list has come.
    static void RequestHostList(const std::string& gameType);
    static const List<HostData>& PollHostList() { return hostList; }
    static void ClearHostList() { hostList.clear(); }
    /// Asks for that one host, and connects to it.
    static void JoinHost(const std::string& guid);

    /// The host doesn't count as a player.
    static inline bool dedicatedServer = false;

private:
    static inline List<HostData> hostList;
};

} // namespace WebService
