// The town before a battle on two devices: the players see each other's heroes in it, until the host starts.
#include "engine/widgets/text/Translations.h"
#include "game/data/TeamTypes.h"
#include "game/lobby/figures/LobbyCharacter.h"
#include "game/lobby/town/LobbyMain.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerAvatar.h"
#include "game/netplay/NetworkClientMain.h"
#include "game/netplay/NetworkRemoteCharacter.h"
#include "game/netplay/session/NetworkController.h"
#include "game/session/Prompts.h"

void LobbyMain::createNetworking() {
    if (!ThePlayer().GetTeamMember(Game::UseTeamIndex::RankARAM, 0)) return Alert(Translations::text("UINoLaneTeam"));
    NetworkController& session = *NetworkController::Create();
    session.test = NetworkController::debug = true;
    for (Event<void()>* arrival : {&session.OnJoin, &session.OnClientJoin})
        arrival->addOnce({this, &LobbyMain::SyncMainCharacter});
    session.OnStartGame.set({this, &LobbyMain::StartNetworkGame});
    SyncMainCharacter();
}

void LobbyMain::SyncMainCharacter() {
    if (!MainCharacter || !NetworkController::InstanceCreated()) return;
    const Ref<Hero> avatar = ThePlayer().GetHeroByID(The<PlayerAvatar>().IcontoInt());
    const auto mirror = NetworkRemoteCharacter::SyncLocalPlayer(
        MainCharacter, MainCharacter->modelName, MainCharacter->PoseID, 0, avatar ? avatar->m_iNowWing : -1,
        MainCharacter->object().isActive(), EICtrlType::None, CampType::None);
    NetworkRemoteCharacter::ResetLocalNpc(mirror, &MainCharacter->object());
}

void LobbyMain::StartNetworkGame() {
    NetworkController& session = *NetworkController::Instance();
    if (MainCharacter && MainCharacter->networking) MainCharacter->networking->object().destroyNow();
    ClearScene();
    session.test = false;
    if (PeerNetwork::isHost()) return session.OnStartNetworkGame();
    BattleInfo::Instance()->Networking_EnterARAM_Client(true);
    session.object().add<NetworkClientMain>();
}
