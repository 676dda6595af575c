#include "game/netplay/NetworkServerMain.h"

#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/hud/panels/HUDLevelInfo.h"
#include "game/battle/session/rules/ARAM.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/netplay/NetworkRemoteCharacter.h"
#include "game/netplay/session/NetworkController.h"

DESCRIBE(NetworkServerMain, ("private"), SyncEnemyPlayer, m_Ctrl, netCtrl, otherPlayers, deadline, m_cameraRemote,
         hasToldResult)

namespace {

int NumberOf(PeerId guest) { return static_cast<int>(guest); }

} // namespace

void NetworkServerMain::whenCreated() {
    instance = this;
    m_Ctrl = object().get<ZephMainController>();
    netCtrl = NetworkController::Instance();
    netCtrl->StartNetworkMain(*this);
    netCtrl->view->writeState = {this, &NetworkServerMain::WriteClockAndScore};
    for (const Peer& guest : PeerNetwork::connections()) otherPlayers[NumberOf(guest.id)] = {};
    deadline = Clocks::real() + patienceSeconds;

    using Mirror = NetworkRemoteCharacter;
    CharMaker::onPlayerCreated += Mirror::SyncLocalPlayer;
    CharMaker::onNPCCreated += Mirror::CreateLocalNpc;
    CharMaker::onNpcReset += Mirror::ResetLocalNpc;
    CharMaker::onDobjectCreated += Mirror::SyncDObjectData;
    CharMaker::onCanBeAttakTrapCreated += Mirror::ResetCanBeAttackTrap;

    const BattleInfo& session = *BattleInfo::Instance();
    LevelID = session.levelID;
    DungeonID = concat(session.dungeonID);
    RoomID = session.roomID;
    ExitID = session.exitID;
    netCtrl->SendStartLoadGameData(LevelID, DungeonID, RoomID, ExitID);
}

void NetworkServerMain::whenDestroyed() {
    using Mirror = NetworkRemoteCharacter;
    CharMaker::onPlayerCreated -= Mirror::SyncLocalPlayer;
    CharMaker::onNPCCreated -= Mirror::CreateLocalNpc;
    CharMaker::onNpcReset -= Mirror::ResetLocalNpc;
    CharMaker::onDobjectCreated -= Mirror::SyncDObjectData;
    CharMaker::onCanBeAttakTrapCreated -= Mirror::ResetCanBeAttackTrap;
    instance = nullptr;
    if (netCtrl) netCtrl->DestroyNetworkController();
}

void NetworkServerMain::update() {
    using enum FightingBehavior::Manager::EResult;
    if (!netCtrl) return;
    if (const auto result = m_Ctrl->manager ? m_Ctrl->manager->eResult() : None; result != None) {
        if (!std::exchange(hasToldResult, true)) netCtrl->SendEndFighting(result == Win);
        return;
    }
    DropMissingGuests();
    if (otherPlayers.empty())
        netCtrl->ReturnToLobby(m_Ctrl->AllDungeonCreated ? "UIPartnerLeft" : "UIPartnerNeverCame");
    else if (!m_Ctrl->AllDungeonCreated) StartFightingWhenAllAreReady();
}

// The guests

void NetworkServerMain::DropMissingGuests() {
    const List<Peer> connected = PeerNetwork::connections();
    for (const int number : otherPlayers.keys()) {
        const auto id = static_cast<PeerId>(number);
        const bool isLate = !otherPlayers[number].IsReady() && Clocks::real() > deadline;
        if (isLate) PeerNetwork::dismiss(id);
        if (isLate || std::ranges::count(connected, id, &Peer::id) == 0) otherPlayers.erase(number);
    }
}

void NetworkServerMain::StartFightingWhenAllAreReady() {
    if (!std::ranges::all_of(otherPlayers.values(), &Guest::IsReady)) return;
    m_Ctrl->AllDungeonCreated = true;
    netCtrl->SendStartFighting();
}

void NetworkServerMain::GetOtherTeamMessage(const List<std::string>& players, PeerId sender) {
    NetworkController::Trace("GetOtherTeamMessage : ", join(players, ", "));
    Guest* guest = otherPlayers.find(NumberOf(sender));
    if (!guest)
        return logWarning("Cannot find this player :", NumberOf(sender), " player List Count :", otherPlayers.size());
    // Its heroes are in the battle by now, and stay who they are.
    if (!guest->copies.empty()) return;
    guest->heroes.emplace();
    for (int slot = 0; slot < players.size(); ++slot) {
        if (players[slot].empty()) continue;
        if (const Ref<Hero> hero = ReadHero(players[slot])) guest->heroes->add(hero);
        else logWarning("Cannot deserialize player", slot + 1, "! ");
    }
}

void NetworkServerMain::OnOtherDungeonCreated(PeerId sender) {
    Guest* guest = otherPlayers.find(NumberOf(sender));
    if (guest && !std::exchange(guest->isDungeonCreated, true))
        NetworkController::Trace("Got Player :", NumberOf(sender), " dungeon created!");
}

void NetworkServerMain::RemoteMessage(const std::string& json, PeerId) {
    NetworkController::Trace("RemoteMessage: ", json);
}

bool NetworkServerMain::AllOtherMemberCreated() const {
    return std::ranges::all_of(otherPlayers.values(), &Guest::HasTeam);
}

void NetworkServerMain::GetPlayerHero(List<Ref<Hero>>& heroes) const {
    for (const auto& [number, guest] : otherPlayers)
        if (guest.heroes) heroes.append(*guest.heroes);
}

List<Ref<SceneObject>> NetworkServerMain::GetOtherPlayerTeam() const {
    List<Ref<SceneObject>> copies;
    for (const auto& [number, guest] : otherPlayers) copies.append(guest.copies);
    return copies;
}

Ref<Hero> NetworkServerMain::FindHeroData(PeerId sender, std::string_view modelName, int poseID, int wingID) const {
    const Guest* guest = otherPlayers.find(NumberOf(sender));
    if (!guest || !guest->heroes || guest->HasTeam()) return nullptr;
    const Ref<Hero>* found = guest->heroes->findIf([&](const Ref<Hero>& hero) {
        return hero->m_HeroData.m_sModelName == modelName && hero->m_HeroData.m_iPoseID == poseID &&
               hero->m_iNowWing == wingID;
    });
    return found ? *found : nullptr;
}

void NetworkServerMain::AddTeamMember(PeerId sender, const Ref<SceneObject>& copy) {
    if (Guest* guest = otherPlayers.find(NumberOf(sender))) guest->copies.add(copy);
}

// What the guests are shown

void NetworkServerMain::TakeControlOfOtherCamera(const Ref<Camera>& camera) {
    NetworkController::Trace("Take control of other camera.");
    m_cameraRemote = NetworkRemoteCharacter::SyncMyCamera(camera);
}

void NetworkServerMain::ReleaseOtherCamera() {
    if (!m_cameraRemote || !netCtrl) return;
    m_cameraRemote->get<NetworkRemoteCharacter>()->Release();
    netCtrl->SendReleaseCamera();
}

void NetworkServerMain::WriteClockAndScore(PacketWriter& record) const {
    const Ref<HUDLevelInfo> clock = HUDLevelInfo::Instance();
    if (const Ref<FightingBehavior::ARAM> lanes = m_Ctrl->ARAMInstance; lanes && clock && clock->haveTiming)
        record.write(clock->CurrentSeconds(), lanes->pcScore, lanes->enemyScore);
}
