#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/flow/BattlePlaces.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/party/BattleParty.h"
#include "game/battle/session/rules/Manager.h"
#include "game/data/CommonData.h"

namespace {

void StandFacing(const ActorList& team, int slot, Vec3 place, Vec3 lookedAt) {
    PCController& hero = *BattleParty::HeroAt(team, slot);
    hero.PlaceAt(place);
    hero.UpdateGrid();
    hero.SetFace(lookedAt - place);
}

Vec3 DuelPlace(Game::BattleType type, CampType side, int slot) {
    using namespace BattlePlaces;
    const bool isOurs = side == CampType::PcCamp;
    if (type == Game::BattleType::PVP4) return isOurs ? pvp4PCPos : pvp4EnemyPos;
    if (slot >= std::ssize(pvpPCPos)) return isOurs ? pvpPCOtherPos : pvpEnemyOtherPos;
    if (type == Game::BattleType::PVP3) return (isOurs ? pvp3PCPos : pvp3EnemyPos)[slot];
    return (isOurs ? pvpPCPos : pvpEnemyPos)[slot];
}

/// Each hero faces the opponent of its slot.
void SetPVPPos(const ActorList& team, Game::BattleType type, CampType side, CampType otherSide) {
    for (int slot = team.size() - 1; slot >= 0; --slot)
        StandFacing(team, slot, DuelPlace(type, side, slot), DuelPlace(type, otherSide, slot));
}

/// Heroes for whom there is no place share the last.
void FaceTheMiddle(const ActorList& team, const BattlePlaces::Three& places, int firstSlot) {
    for (int slot = team.size() - 1; slot >= firstSlot; --slot)
        StandFacing(team, slot, places[std::min<int>(slot, places.size() - 1)], {});
}

void SetRunePos(BattleParty& party, const ActorList& team, CampType side) {
    const bool isOurs = side == CampType::PcCamp;
    (isOurs ? party.RunePlayerPosIndex : party.RuneEnemyPosIndex) = 0;
    for (int slot = 0; slot < team.size(); ++slot) {
        const int place = party.NextMinePlace(side);
        const Vec3 ours = BattlePlaces::minePCPos[place], theirs = BattlePlaces::mineEnemyPos[place];
        StandFacing(team, slot, isOurs ? ours : theirs, isOurs ? theirs : ours);
    }
}

} // namespace

void ZephMainController::SetPVPPlayerPos() {
    SetPVPPos(iCtrlManager->PCTeam, eBattleType(), CampType::PcCamp, CampType::EnemyCamp);
}

void ZephMainController::SetPVPEnemyPos() {
    SetPVPPos(iCtrlManager->EnemyTeam(), eBattleType(), CampType::EnemyCamp, CampType::PcCamp);
}

void ZephMainController::SetWorldBossPlayerPos() { FaceTheMiddle(iCtrlManager->PCTeam, BattlePlaces::worldBossPos, 0); }

void ZephMainController::SetMinePlayerPos() { SetRunePos(*party, iCtrlManager->PCTeam, CampType::PcCamp); }

void ZephMainController::SetMineEnemyPos() { SetRunePos(*party, iCtrlManager->EnemyTeam(), CampType::EnemyCamp); }

void ZephMainController::PVPPlayerTeamEnterGame() {
    for (const Ref<IController>& hero : iCtrlManager->PlayerTeam()) hero.as<PCController>()->PCIn();
}

void ZephMainController::PVPEnemyEnterGame() {
    for (const Ref<IController>& hero : iCtrlManager->EnemyTeam()) hero.as<PCController>()->PCInForShow();
}

void ZephMainController::PVP2CharIn() {
    SetPVPPlayerPos();
    SetPVPEnemyPos();
    PVPPlayerTeamEnterGame();
    manager->PVPEnemyEnterGame.callIfSet();
    FollowMainPC();
    SetDefaultTarget();
    StartAllAI();
}

void ZephMainController::NewGuideHeroIn() {
    FaceTheMiddle(iCtrlManager->PCTeam, BattlePlaces::newGuideBossPos, 1);
    const int leaderID = TheTables().GetSettingInt("NewGuideHero");
    for (const Ref<IController>& hero : iCtrlManager->PlayerTeam())
        if (hero->CharAttr()->HeroID() != leaderID) hero.as<PCController>()->PCIn();
    StartAllAINoMainPC();
}

void ZephMainController::NewGuideHeroOut() {
    const ActorList& team = iCtrlManager->PlayerTeam();
    for (int slot = 1; slot < team.size(); ++slot) team[slot]->object().setActive(false);
}
