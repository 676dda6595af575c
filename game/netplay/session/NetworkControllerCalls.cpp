// The calls by which a battle begins and ends, in their order. One that comes before its side exists is dropped.
#include "game/model/battle/BattleInfo.h"
#include "game/netplay/NetworkMain.h"
#include "game/netplay/session/NetworkController.h"

NetworkMain* NetworkController::Side() const { return dynamic_cast<NetworkMain*>(m_Ctrl.get()); }

void NetworkController::AnswerCalls() {
    using Self = NetworkController;
    view->answer("RPC_StartClientGame", Caller::host, this, &Self::RPC_StartClientGame);
    view->answer("RPC_StartLoadGame", Caller::host, this, &Self::RPC_StartLoadGame);
    view->answer("RPC_GetOtherTeamMessage", Caller::guest, this, &Self::RPC_GetOtherTeamMessage);
    view->answer("RPC_DungeonCreated", Caller::guest, this, &Self::RPC_DungeonCreated);
    view->answer("RPC_StartFighting", Caller::host, this, &Self::RPC_StartFighting);
    view->answer("RPC_ReleaseCamera", Caller::host, this, &Self::RPC_ReleaseCamera);
    view->answer("RPC_EndFighting", Caller::host, this, &Self::RPC_EndFighting);
    view->answer("RPC_RemoteMessage", Caller::anybody, this, &Self::RPC_RemoteMessage);
}

void NetworkController::OnStartNetworkGame() {
    hasGameStarted = true;
    PeerNetwork::admitNoMoreGuests();
    view->call("RPC_StartClientGame", CallMode::othersBuffered);
    BattleInfo::Instance()->Networking_EnterARAM_Server();
}

void NetworkController::RPC_StartClientGame() {
    if (!std::exchange(hasGameStarted, true)) OnStartGame();
}

void NetworkController::SendStartLoadGameData(int levelID, const std::string& dungeonID, const std::string& roomID,
                                              const std::string& exitID) {
    Trace("Sending start load game data...");
    view->call("RPC_StartLoadGame", CallMode::othersBuffered, levelID, dungeonID, roomID, exitID);
}

void NetworkController::RPC_StartLoadGame(int levelID, const std::string& dungeonID, const std::string& roomID,
                                          const std::string& exitID) {
    Trace("Start load game...");
    if (Side()) Side()->StartLoadGame(levelID, dungeonID, roomID, exitID);
}

void NetworkController::SendTeamMessage(const std::string& player1, const std::string& player2,
                                        const std::string& player3) {
    if (!PeerNetwork::isGuest()) return;
    Trace("SendTeamMessage : player1 :", player1, ", player2 :", player2, ", player3 :", player3);
    view->call("RPC_GetOtherTeamMessage", CallMode::host, player1, player2, player3);
}

void NetworkController::RPC_GetOtherTeamMessage(const std::string& player1, const std::string& player2,
                                                const std::string& player3, PeerId sender) {
    if (Side()) Side()->GetOtherTeamMessage({player1, player2, player3}, sender);
}

void NetworkController::SendDungeonCreatedToServer() {
    Trace("Sending dungeon created to server");
    view->call("RPC_DungeonCreated", CallMode::host);
}

void NetworkController::RPC_DungeonCreated(PeerId sender) {
    if (Side()) Side()->OnOtherDungeonCreated(sender);
}

void NetworkController::SendStartFighting() {
    Trace("Sending Start Fighting!");
    view->call("RPC_StartFighting", CallMode::othersBuffered);
}

void NetworkController::RPC_StartFighting() {
    Trace("Start Fighting!");
    if (Side()) Side()->StartFighting();
}

void NetworkController::SendReleaseCamera() {
    Trace("Release control of other camera.");
    view->call("RPC_ReleaseCamera", CallMode::others);
}

void NetworkController::RPC_ReleaseCamera() {
    if (Side()) Side()->WaitServerPlayBeforeFighting = true;
}

void NetworkController::SendEndFighting(bool hostHasWon) {
    view->call("RPC_EndFighting", CallMode::others, hostHasWon);
}

void NetworkController::RPC_EndFighting(bool hostHasWon) {
    if (Side()) Side()->EndFighting(hostHasWon);
}

void NetworkController::SendRemoteMessage(const std::string& json, PeerId receiver) {
    Trace("SendRemoteMessage: ", json);
    view->call("RPC_RemoteMessage", receiver, json);
}

void NetworkController::SendRemoteMessage(const std::string& json, CallMode mode) {
    Trace("SendRemoteMessage: ", json);
    view->call("RPC_RemoteMessage", mode, json);
}

void NetworkController::RPC_RemoteMessage(const std::string& json, PeerId sender) {
    if (Side()) Side()->RemoteMessage(json, sender);
}
