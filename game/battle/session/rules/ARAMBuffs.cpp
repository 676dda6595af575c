// The buffs of the lanes: at each of a few scores the player chooses one of two, and the enemy draws one.
#include "game/audio/GameSoundManager.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/skills/FightSkill.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/pages/HUDBasePage.h"
#include "game/battle/session/Scene3D.h"
#include "game/battle/session/rules/ARAM.h"
#include "game/data/CommonData.h"

namespace FightingBehavior {

namespace {

/// The column "Target": five groups of the player's side, the same five of the enemy's, and three of both.
enum BuffGroup { heroes = 1, minions, towers, wholeCamp, towersAndMinions };
constexpr int groupsPerSide = towersAndMinions;

struct BuffTarget {
    CampType side;
    int group;
};

List<BuffTarget> DecodeTarget(int target) {
    if (target < heroes || target > 2 * groupsPerSide + towers) return {};
    const int group = (target - 1) % groupsPerSide + 1;
    if (target > 2 * groupsPerSide) return {{CampType::EnemyCamp, group}, {CampType::PcCamp, group}};
    return {{target > groupsPerSide ? CampType::EnemyCamp : CampType::PcCamp, group}};
}

ActorList MembersOf(const ICtrlManager& actors, BuffTarget target) {
    const bool isOurs = target.side == CampType::PcCamp;
    if (target.group == heroes) return isOurs ? actors.PCTeam : actors.EnemyTeam();
    if (target.group == wholeCamp) return isOurs ? actors.PcCampGroup : actors.EnemyCampGroup;
    ActorList members;
    for (const Ref<IController>& tower : actors.CanBeAttackTrap())
        if (target.group != minions && tower->Camp() == target.side) members.add(tower);
    for (const Ref<IController>& minion : isOurs ? actors.PCMonster() : actors.Monster())
        if (target.group != towers) members.add(minion);
    return members;
}

bool ReachesThreshold(const List<int>& thresholds, int used, int score) {
    return std::any_of(thresholds.begin() + used, thresholds.end(), [score](int each) { return score >= each; });
}

int TargetOf(int skillID) { return TheTables().mAramSkillTable.GetValue(skillID, "Target", 0); }

} // namespace

void ARAM::LoadBuffData() {
    pcSkillNow = enemySkillNow = 0;
    pcMinionSkillList = enemyMinionSkillList = {};
    buffList = TheTables().GetSettingList("AramBuffSkillID");
    scoreForBuffList = buffList.empty() ? List<int>() : TheTables().GetSettingList("AramAddBuffPerScore");
}

void ARAM::AddPassiveSkill() {
    for (const int skillID : TheTables().mAramSkillTable.GetIDList())
        if (TheTables().mAramSkillTable.GetValue(skillID, "PassiveSkill", 0) == 1)
            AddAramBuff(skillID, TargetOf(skillID));
}

void ARAM::CheckPCBuffData() {
    if (isChooseingBuff || !ReachesThreshold(scoreForBuffList, pcSkillNow, pcScore)) return;
    isChooseingBuff = true;
    ++pcSkillNow;
    ChooseBuff();
}

void ARAM::ChooseBuff() const {
    constexpr int fewestForTwoKinds = 3;
    List<int> skills = buffList;
    const int first = Random::shared().pick(skills);
    if (skills.size() >= fewestForTwoKinds) skills.remove(first);
    main->GameUI->m_base->ShowChooseBuff(first, Random::shared().pick(skills));
}

void ARAM::CheckEnemyBuffData() {
    if (!ReachesThreshold(scoreForBuffList, enemySkillNow, enemyScore)) return;
    ++enemySkillNow;
    run(EnemyAddSkill());
}

Routine ARAM::EnemyAddSkill() {
    constexpr int longestThoughtSeconds = 4;
    co_await seconds(static_cast<float>(Random::shared().range(1, longestThoughtSeconds + 1)));
    const int skillID = Random::shared().pick(buffList), target = TargetOf(skillID);
    if (!TheTables().mAramSkillTable.Row(skillID)) co_return;
    AddAramBuff(skillID, target >= heroes && target <= groupsPerSide ? target + groupsPerSide : target);
    main->GameUI->m_base->EnemyChooseBuff(skillID);
    GameSoundManager::Instance()->PlaySoundUI("UI_HeroData_Skillup");
}

void ARAM::AddAramBuff(int skillID, int theTarget) {
    constexpr int revivalSkill = 7071101, manaSkill = 7031101;
    if (!TheTables().mAramSkillTable.Row(skillID)) return;
    logInfo("Target : ", theTarget, " And SkillID : ", skillID);
    for (const BuffTarget target : DecodeTarget(theTarget)) {
        const bool isOurs = target.side == CampType::PcCamp;
        if (skillID == revivalSkill) {
            (isOurs ? pcResumeSkill : enemyResumeSkill) += target.group == heroes;
        } else if (skillID == manaSkill) {
            (isOurs ? pcManaSkill : enemyManaSkill) += target.group == heroes;
        } else {
            for (const Ref<IController>& member : MembersOf(*main->iCtrlManager, target))
                AddSkillToInfluence(member->Influence(), skillID);
            if (target.group != heroes && target.group != towers)
                (isOurs ? pcMinionSkillList : enemyMinionSkillList).add(skillID);
        }
    }
}

void ARAM::AddSkillToInfluence(const Ref<Influence>& influence, int skillID) {
    if (!influence) return logError("_Influence Null");
    const Ref<FightSkill> skill = influence->AddFightSkill(skillID, 1);
    // A fallen hero gets the passives of all its skills when it revives.
    if (!influence->CharController()->IsDead()) influence->AramAddSkill(skill);
    CheckPCBuffData();
    CheckEnemyBuffData();
}

} // namespace FightingBehavior
