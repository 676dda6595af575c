// A hero's death comes in two steps: `OnPCDead` at the blow, and `OnPCDeadEnd` when its body is taken away. In the
// lanes and the mine it then waits for its revival; anywhere else only a paid continue brings it back.
#include "game/audio/GameSoundManager.h"
#include "game/battle/ai/core/iAI.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/flow/BattlePlaces.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/party/BattleParty.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/aram/HUDARAMDialog.h"
#include "game/battle/hud/controls/HUDLevelOption.h"
#include "game/battle/hud/dialogs/DeadMessageCountdown.h"
#include "game/battle/hud/dialogs/HUDQuickResume.h"
#include "game/battle/hud/pages/HUDControllPage.h"
#include "game/battle/hud/team/HUDCharacter.h"
#include "game/battle/hud/team/HUDCharacterState.h"
#include "game/battle/session/PauseController.h"
#include "game/battle/session/ResumeManager.h"
#include "game/battle/session/rules/ARAM.h"
#include "game/battle/session/rules/PVP2.h"
#include "game/data/CommonData.h"
#include "game/fx/cameras/RoamingCamera.h"
#include "game/fx/cameras/SmoothFollow.h"

namespace {

bool HeroesRevive(const ZephMainController& battle) {
    return battle.IsARAMmode() || battle.GameMode(Game::BattleType::Mine);
}

bool IsUndecided(const ZephMainController& battle) {
    return battle.manager && battle.manager->eResult() == FightingBehavior::Manager::EResult::None;
}

/// Every death waits longer than the last; each level of the side's skill halves the wait.
float ReviveDelaySeconds(const ZephMainController& battle, const PCController& hero) {
    const Ref<FightingBehavior::ARAM> lanes = battle.ARAMInstance;
    const int level = !lanes ? 0 : hero.Camp() == CampType::EnemyCamp ? lanes->enemyResumeSkill : lanes->pcResumeSkill;
    return std::ldexp(BattleParty::revivalSecondsPerDeath * hero.aramDeadCount, -std::max(level, 0));
}

void CountDownOnPortrait(HUDControllPage& page, PCController& hero, float delaySeconds) {
    const bool isOpponent = hero.Camp() == CampType::EnemyCamp;
    const List<Ref<HUDCharacter>>& portraits =
        (isOpponent ? page.HUD_EnemyPlayerStats : page.HUD_PlayerStats)->character;
    const int slot = isOpponent ? hero.TeamIndex : hero.PCTeamIndex();
    if (portraits.hasIndex(slot)) portraits[slot]->StartDeadTimer(delaySeconds);
}

void ShowSteering(HUDGameUI& hud, bool shown) {
    hud.ToggleHUDByIndex(HUDGameUI::Gamepad, shown, shown, true);
    hud.ToggleHUDByIndex(HUDGameUI::Stick, shown, shown, true);
}

void LetTheCameraRoam(ZephMainController& battle, bool roams) {
    if (!battle.cameraMover) return;
    battle.cameraMover->setEnabled(roams);
    battle.MainCameraCtrl->setEnabled(!roams);
}

/// The player watches the others until the hero is back. The lanes also offer to buy it back at once, but not between
/// two devices: nobody would book the price of a battle that isn't reported.
void BeginWatching(ZephMainController& battle, float delaySeconds) {
    HUDGameUI& hud = *battle.GameUI;
    hud.ARAM_ShowDeadMessage(delaySeconds);
    LetTheCameraRoam(battle, true);
    hud.PushBlackPage();
    if (battle.GameMode(Game::BattleType::ARAM) && !battle.Networking()) hud.HUDQuickResume()->object().setActive(true);
}

/// Whether the opposing leader, who plays the part of a paying player, buys itself back. That of a guest has a player,
/// who waits.
bool BuysItselfBack(ZephMainController& battle, PCController& hero, int behavior) {
    constexpr int lastChanceColumn = 5;
    if (!battle.GameMode(Game::BattleType::ARAM, Game::BattleType::Mine) || battle.Networking()) return false;
    if (hero.Camp() != CampType::EnemyCamp || hero.TeamIndex != 0) return false;
    const int neededLead = TheTables().GetSettingInt("ResumePowerCondition");
    if (TheTables().GetSettingInt("IsResume") == 0 || neededLead == 0) return false;
    if (hero.CharAttr()->Power() - battle.MainPC()->CharAttr()->Power() < neededLead) return false;
    if (!battle.manager->ResumeCondition || !battle.manager->ResumeCondition()) return false;
    const std::string column = concat("ResumeChance", std::min(hero.aramDeadCount, lastChanceColumn));
    return Random::shared().range(0, 100) < TheTables().mResumeChanceTable.GetValue(behavior, column, 0);
}

Vec3 RevivalPlace(const ZephMainController& battle, BattleParty& party, CampType side) {
    using namespace BattlePlaces;
    const bool isOpponent = side == CampType::EnemyCamp;
    if (battle.GameMode(Game::BattleType::Mine))
        return (isOpponent ? mineEnemyPos : minePCPos)[party.NextMinePlace(side)];
    const Lanes& lanes = LanesOf(battle.IsNewAram);
    return (isOpponent ? lanes.aramEnemyPos : lanes.aramPCPos)[0];
}

} // namespace

void BattleParty::EndWatching(ZephMainController& battle) {
    HUDGameUI& hud = *battle.GameUI;
    if (!battle.GameMode(Game::BattleType::ARAMStory, Game::BattleType::Mine))
        hud.HUDQuickResume()->object().setActive(false);
    LetTheCameraRoam(battle, false);
    const Ref<HUDARAMDialog> dialog = hud.m_ctrl->HUD_LevelOption->ARAMDialog;
    const bool isDialogOpen = dialog && dialog->object().isActive();
    if (!isDialogOpen) ShowSteering(hud, true);
    if (!isDialogOpen || !HUDARAMDialog::LevelARAM) hud.PopBlackPage();
}

void ZephMainController::OnPCDead(const Ref<PCController>& hero, const Ref<IController>& killer) {
    if (HeroesRevive(*this)) {
        // One that dies of poison has been killed by nobody.
        if (const Ref<PCController> victor = killer.as<PCController>(); victor && victor != hero)
            victor->ARAM_AddKill(hero);
        hero->ARAM_Dead();
    } else hero->DestroyHUDObject();
    if (GameMode(Game::BattleType::Mine) && hero == MainPCCtrl()) {
        ShowSteering(*GameUI, false);
        ClosePCSkillArrow(&hero->object());
    }
    FightState->AddKillCount();
    FightState->FinalShowHandle(hero->Position(), true);

    const Ref<FightingBehavior::PVP2> duels = manager.as<FightingBehavior::PVP2>();
    if (!duels) return;
    duels->OnPCDead(hero);
    if (!IsUndecided(*this)) FightState->PVPFinish(hero->Position());
}

void ZephMainController::OnPCDeadEnd(const Ref<PCController>& hero) {
    if (HeroesRevive(*this)) {
        ++hero->aramDeadCount;
        const float delaySeconds = ReviveDelaySeconds(*this, *hero);
        CountDownOnPortrait(*GameUI->m_ctrl, *hero, delaySeconds);
        ReviveAHero(hero, delaySeconds);
        if (hero == MainPCCtrl() && IsUndecided(*this)) BeginWatching(*this, delaySeconds);
        if (BuysItselfBack(*this, *hero, party->resumeBehavior)) ResumePC(hero);
    }
    manager->OnPCDeadEnd.callIfSet(hero);
    CheckPCAllDead(hero);
}

void ZephMainController::CheckPCAllDead(const Ref<PCController>& hero) {
    if (IsAllPlayersDead()) manager->OnPCAllDead.callIfSet(hero);
}

void ZephMainController::RandomResumeBehavior() {
    GUtTableKey1<int>& table = TheTables().mResumeChanceTable;
    int total = 0;
    for (const int id : table.GetIDList()) total += table.GetValue(id, "BehaviorChance", 0);
    if (total <= 0) return;
    int draw = Random::shared().range(0, total);
    for (const int id : table.GetIDList()) {
        party->resumeBehavior = id;
        if ((draw -= table.GetValue(id, "BehaviorChance", 0)) < 0) return;
    }
}

void ZephMainController::ReviveAHero(const Ref<PCController>& hero, float delaySeconds) {
    Instance()->object().getOrAdd<ResumeManager>()->Add(hero, PauseController::Instance()->CtrlTime() + delaySeconds);
}

void ZephMainController::ResumePC(const Ref<PCController>& hero) {
    object().getOrAdd<ResumeManager>()->Resume(hero);
    GameUI->ARAM_SetResumeInfo(hero);
}

void ZephMainController::ResumeMainPC() { ResumePC(MainPCCtrl()); }

void ZephMainController::ReviveHero(const Ref<PCController>& fallen) {
    ZephMainController& battle = *Instance();
    // One that fell in another form comes back in its own.
    const Ref<PCController> hero = fallen->Influence()->Revive().as<PCController>();
    BattleParty::ReviveAt(*battle.iCtrlManager, hero, RevivalPlace(battle, *battle.party, hero->Camp()));

    if (hero == battle.MainPCCtrl()) {
        battle.GameUI->DeadMessageCountdown()->Stop();
        BattleParty::EndWatching(battle);
    } else if (IsUndecided(battle)) {
        hero->SetAIEnable(true);
    }
    if (IsUndecided(battle)) battle.MainCameraCtrl->SetTarget(&battle.MainPC()->object());
}

void ZephMainController::ReviveAll() {
    const ActorList& heroes = iCtrlManager->PCTeam;
    for (int slot = heroes.size() - 1; slot >= 0; --slot) Ref(heroes[slot])->Influence()->Revive();
    for (int slot = 0; slot < heroes.size(); ++slot) {
        const Ref<PCController> hero = BattleParty::HeroAt(heroes, slot);
        // A hired hero may have fallen so shortly before that its body still lies there.
        const bool isInTheField = slot == 0 || (hero->IsDead() && hero->object().isActive());
        BattleParty::RestoreToLife(*iCtrlManager, hero);
        if (isInTheField) hero->DoRevive();
        else hero->CharAnimation()->Play(AnimationID::WAIT, false, AnimationHandler::EWrapMode::LoopLoop);
    }
    MainPC()->setEnabled(true);
    MainPC()->object().setActive(true);
    for (const Ref<NPCController>& monster : NPCCollecter->allBelow<NPCController>())
        if (monster->AI) monster->AI->SetTarget(nullptr);
}

void ZephMainController::LowHPAction(bool low) {
    constexpr int lowPercent = 20;
    constexpr double voicePauseSeconds = 5;
    if (std::exchange(party->lowHPAction, low) == low) return;
    GameUI->ShowRedScreen(low);

    const CharacterAttribute& numbers = *MainPC()->CharAttr();
    const bool isLow = std::int64_t{numbers.HP()} * 100 <= std::int64_t{numbers.MaxHP()} * lowPercent;
    if (!isLow || Clocks::scaled.now() < party->lowHPVoiceReadyTime) return;
    party->lowHPVoiceReadyTime = Clocks::scaled.now() + voicePauseSeconds;
    const std::string voice = TheTables().mHeroTable.GetValue(numbers.HeroID(), "Hplow", "");
    if (!voice.empty()) GameSoundManager::Instance()->PlaySoundVoice(voice);
}
