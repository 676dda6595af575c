#include "game/netplay/session/NetworkController.h"

#include "engine/net/Reachability.h"
#include "engine/net/peers/Ping.h"
#include "engine/widgets/text/Translations.h"
#include "game/battle/session/PauseController.h"
#include "game/foundation/CDaemon.h"
#include "game/foundation/logging/StringLoggingExtensions.h"
#include "game/lobby/town/LobbyMain.h"
#include "game/model/battle/BattleInfo.h"
#include "game/netplay/NetworkRemoteCharacter.h"
#include "game/netplay/session/ConnectionPanel.h"
#include "game/netplay/session/NetworkAdapter.h"
#include "game/session/Prompts.h"

DESCRIBE(NetworkController, test, registerHost, gameName, ("defaultPort", &Self::defaultPort), ("debug", &Self::debug),
         ("allowNat", &Self::allowNat), ("forceProxy", &Self::forceProxy), ("printHostList", &Self::printHostList),
         ("registerHostOption", &Self::registerHostOption), InitializeServer, DestroyNetworkController, ("private"),
         OnNetworkingCreated, OnJoin, OnClientJoin, OnClientDisconnected, OnStartGame, connecting, accountID, hostList,
         hostPing, view, lastHost, m_Ctrl, hasGameStarted, LogHostList)

using WebService::MasterServer;

Ref<NetworkController> NetworkController::Create() {
    if (instance) return instance;
    const Ref<SceneObject> home = SceneObject::create("NetworkController");
    home->keepAcrossScenes();
    home->add<NetworkController>();
    home->add<ConnectionPanel>();
    return instance;
}

void NetworkController::whenCreated() {
    constexpr int sessionViewId = 1;
    instance = this;
    (view = object().getOrAdd<NetworkView>())->share(sessionViewId);
    AnswerCalls();
    NetworkAdapter::Create(); // the console finds only what is there
    PeerNetwork::allowSpawning(NetworkRemoteCharacter::Template);
    PeerNetwork::hostingBegan += {this, &NetworkController::OnServerInitialized};
    PeerNetwork::connected += {this, &NetworkController::OnConnectedToServer};
    PeerNetwork::connectionFailed += {this, &NetworkController::OnFailedToConnect};
    PeerNetwork::hostLost += {this, &NetworkController::OnDisconnectedFromServer};
    PeerNetwork::guestJoined += {this, &NetworkController::OnPlayerConnected};
    PeerNetwork::guestLeft += {this, &NetworkController::OnPlayerDisconnected};
}

void NetworkController::Log(const std::string& line) {
    using enum StringLoggingExtensions::Colors;
    logInfo(StringLoggingExtensions::Colored(line, PeerNetwork::isHost() ? magenta : cyan));
}

// The end

void NetworkController::DestroyNetworkController() {
    MasterServer::UnregisterHost();
    EndSession();
    object().destroy();
}

// When the app quits no request gets out any more, and the listing is left to expire.
void NetworkController::whenDestroyed() { EndSession(); }

void NetworkController::EndSession() {
    if (instance.bound() != this) return;
    instance = nullptr;
    MasterServer::ClearHostList();
    PeerNetwork::disconnect();
}

void NetworkController::ReturnToLobby(std::string_view textKey) {
    if (instance != this) return;
    DestroyNetworkController();
    PauseController::ResetPhysicsTime();
    BattleInfo::Instance()->WorldBossToLobbyScene({}, {});
    const auto isInNewTown = [left = LobbyMain::Instance()] {
        const Ref<LobbyMain> town = LobbyMain::Instance();
        return town && town != left && town->Initialized();
    };
    CDaemon::UntilCall({nullptr, isInNewTown}, {nullptr, [text = Translations::text(textKey)] { Tell(text); }});
}

// Hosting

void NetworkController::InitializeServer(const std::string& name, int connections, int port) {
    gameName = name;
    if (const Result<> begun = PeerNetwork::host(connections, port); !begun) return Alert(begun.error());
    Log(concat("Initialize server named \"", name, '"'));
}

bool NetworkController::IsOpenToGuests() const { return instance == this && PeerNetwork::isHost() && !hasGameStarted; }

void NetworkController::OnServerInitialized() {
    hasGameStarted = false;
    const std::string comment = ListingComment();
    if (registerHost) MasterServer::RegisterHost(gameType, gameName, comment, false);
    OnNetworkingCreated();
    Log("Server initialised.");
}

std::string NetworkController::ListingComment() {
    const Endpoint place = PeerNetwork::self().endpoint;
    const bool isHardToReach = !place.isPublic() || Connectivity::reachability == Reachability::carrier;
    const bool usesProxy = allowNat && (isHardToReach || forceProxy);
    const Result<Value> option = parseJson(std::exchange(registerHostOption, ""));
    NetworkAdapter& relay = *NetworkAdapter::Instance();
    return toJson(ValueMap{{"proxy", usesProxy ? place.text() : ""},
                           {"guid", relay.guid().Text()},
                           {"udpProxyIP", relay.proxyIP()},
                           {"udpProxyPort", relay.proxyPort},
                           {"option", option ? *option : Value()}});
}

void NetworkController::OnPlayerConnected(const Peer&) {
    OnClientJoin();
    MasterServer::UpdateHost();
}

void NetworkController::OnPlayerDisconnected(const Peer& player) {
    Log(concat("Clean up after player ", static_cast<int>(player.id), " disconnected"));
    MasterServer::UpdateHost();
    OnClientDisconnected();
}

// Joining

void NetworkController::ConnectToServer(const HostData& host) {
    connecting = true;
    lastHost = host;
    PeerNetwork::connect(host.ip.valueOr(0), host.port);
}

void NetworkController::CancelConnecting() {
    connecting = false;
    lastHost.reset();
    PeerNetwork::disconnect();
}

void NetworkController::OnConnectedToServer() {
    Log("Connected to server");
    connecting = hasGameStarted = false;
    lastHost.reset();
    OnNetworkingCreated();
    OnJoin();
}

void NetworkController::OnFailedToConnect(const std::string& error) {
    logInfo("NetworkConnectionError: ", error);
    connecting = false;
    if (!lastHost) return;
    if (!lastHost->guid.empty()) {
        logInfo("Connecting via GUID (facilitator)...");
        PeerNetwork::connectByGuid(std::exchange(lastHost->guid, ""));
    } else if (const std::optional<Endpoint> proxy = lastHost->Proxy()) {
        logInfo("Connecting via proxy...");
        lastHost->comment.clear();
        PeerNetwork::connect(proxy->addressText(), proxy->port);
    } else {
        lastHost.reset();
    }
}

void NetworkController::OnDisconnectedFromServer(const std::string& reason) {
    Log(concat("Disconnected from server: ", reason));
}

// The list of hosts

void NetworkController::OnHostListReceived() {
    constexpr float pingsTakeSeconds = 2;
    hostList = MasterServer::PollHostList();
    hostPing.clear();
    for (const HostData& host : hostList) hostPing.add(make<Ping>(host.Place()));
    if (std::exchange(printHostList, false)) callAfter("LogHostList", pingsTakeSeconds);
}

void NetworkController::LogHostList() {
    std::string lines;
    for (int i = 0; i < hostList.size(); ++i) {
        const HostData& host = hostList[i];
        lines +=
            concat("<b>", host.gameName, "</b> (", host.comment, ") ", host.connectedPlayers, '/', host.playerLimit,
                   " [", join(host.ip, ", "), "]:", host.port, ' ', ConnectionPanel::PingText(*hostPing[i]), '\n');
    }
    logInfo(lines.empty() ? "No game hosts found" : lines);
}
