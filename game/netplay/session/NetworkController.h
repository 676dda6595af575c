#pragma once
#include "engine/net/peers/NetworkView.h"
#include "engine/net/peers/PeerNetwork.h"
#include "game/netplay/session/MasterServer.h"

class NetworkMain;
namespace engine {
class Ping;
}

/// A session in which two devices, or more, play one battle of the lanes; docs/netplay.md leads through it.
///
/// Only `LobbyMain::createNetworking` makes one, and it ends with its battle or with the panel's "Exit". It hosts or
/// joins, keeps the host in the list of `MasterServer`, and carries the calls by which the two sides of the battle,
/// `NetworkServerMain` and `NetworkClientMain`, keep in step. What moves in the battle travels by its mirror, a
/// `NetworkRemoteCharacter`.
class NetworkController : public Component {
public:
    static inline const std::string gameType = "ID_Networking";
    static inline int defaultPort = 25000;
    /// Switches `Trace` on.
    static inline bool debug = false;
    /// A host that has no public address names itself as a proxy; with the second, every host does.
    static inline bool allowNat = false, forceProxy = false;
    /// The next list of hosts is logged too.
    static inline bool printHostList = false;
    /// JSON that the next listing carries.
    static inline std::string registerHostOption;

    /// Nothing without a session.
    static Ref<NetworkController> Instance() { return instance; }
    static bool InstanceCreated() { return static_cast<bool>(instance); }
    /// The one that there is, or a new one with its panel.
    static Ref<NetworkController> Create();
    void DestroyNetworkController();
    /// Ends the session from within its battle. The player reads that text once the town stands.
    void ReturnToLobby(std::string_view textKey);

    /// A line for the log, in the colour of this device's side.
    template<class... A> static void Trace(const A&... pieces) {
        if (debug) Log(concat(pieces...));
    }

    // Hosting and joining

    void InitializeServer(const std::string& name, int connections, int port);
    bool IsOpenToGuests() const;
    /// When that fails it tries the host's GUID, and then its proxy.
    void ConnectToServer(const HostData& host);
    void CancelConnecting();
    void OnHostListReceived();

    // The battle

    /// For the host: has the guests start theirs, and enters its own.
    void OnStartNetworkGame();
    /// The battle that this device loads, or fights, is the session's.
    static bool IsHostingBattle() { return instance && instance->hasGameStarted && PeerNetwork::isHost(); }
    /// It must be a `NetworkMain`. It may set the view's state handlers.
    void StartNetworkMain(Component& side) { m_Ctrl = &side; }
    void SendStartLoadGameData(int levelID, const std::string& dungeonID, const std::string& roomID,
                               const std::string& exitID);
    void SendTeamMessage(const std::string& player1, const std::string& player2, const std::string& player3);
    void SendDungeonCreatedToServer();
    void SendStartFighting();
    void SendReleaseCamera();
    void SendEndFighting(bool hostHasWon);
    void SendRemoteMessage(const std::string& json, PeerId receiver);
    void SendRemoteMessage(const std::string& json, CallMode mode);

    /// This device has become a host or a guest; a guest then raises `OnJoin`.
    Event<void()> OnNetworkingCreated, OnJoin;
    Event<void()> OnClientJoin, OnClientDisconnected;
    /// By the panel on the host, and by the host's call on a guest.
    Event<void()> OnStartGame;

    /// The panel is shown.
    bool test = false;
    bool registerHost = true;
    /// To a host of the list, by the first way.
    bool connecting = false;
    std::string gameName = "New Game";
    /// Under which the host is listed; empty while it isn't.
    std::string accountID;
    List<HostData> hostList;
    List<Ref<Ping>> hostPing;
    Ref<NetworkView> view;

private:
    static const Type description;

    void whenCreated() override;
    void whenDestroyed() override;

    static void Log(const std::string& line);
    void EndSession();
    std::string ListingComment();
    void OnServerInitialized();
    void OnConnectedToServer();
    void OnFailedToConnect(const std::string& error);
    void OnDisconnectedFromServer(const std::string& reason);
    void OnPlayerConnected(const Peer& player);
    void OnPlayerDisconnected(const Peer& player);
    void LogHostList();

    NetworkMain* Side() const;
    void AnswerCalls();
    void RPC_StartClientGame();
    void RPC_StartLoadGame(int levelID, const std::string& dungeonID, const std::string& roomID,
                           const std::string& exitID);
    void RPC_GetOtherTeamMessage(const std::string& player1, const std::string& player2, const std::string& player3,
                                 PeerId sender);
    void RPC_DungeonCreated(PeerId sender);
    void RPC_StartFighting();
    void RPC_ReleaseCamera();
    void RPC_EndFighting(bool hostHasWon);
    void RPC_RemoteMessage(const std::string& json, PeerId sender);

    static inline Ref<NetworkController> instance;
    /// The host being joined. Each way that has been tried is struck from it.
    std::optional<HostData> lastHost;
    Ref<Component> m_Ctrl;
    bool hasGameStarted = false;
};
