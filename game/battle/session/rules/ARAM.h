#pragma once
#include "game/battle/session/rules/Manager.h"
#include "game/data/DataTypes.h"
#include "game/data/rows/ArenaScoreTable.h"

class Hero;
class HUDARAMDialog;
class Influence;
class TrapController;
struct ARAMPlayerRecord;

namespace FightingBehavior {

/// The rules of the lane mode. Each side defends a chain of towers, of which only the foremost can be hit, and its
/// nexus behind them. The side whose nexus falls has lost; when the time runs out, the one with fewer points. Kills
/// score the points, and the points earn buffs. Revivals, waves and the towers' attacks are the battle's own business.
class ARAM : public Manager {
public:
    /// Sends nothing: it leaves both sides' tallies in the session, for the result window.
    void SetDataToServer() override;
    /// False when the score table has no row for that victim and killer.
    bool TryGetScore(ArenaScoreTable::EType victim, int victimArgument, const Ref<IController>& acter, int& score);
    void SetDialogData(const Ref<HUDARAMDialog>& pauseDialog);
    void UpdateDialogData() const;

    // The buildings

    /// That side has lost more towers than the other.
    bool TowerLose(CampType camp) const;
    /// Where its outermost tower stands, or else its base; the position is left alone without either.
    static void GetDefPos(CampType camp, Vec3& position);

    // The buffs. A target is a group of "AramSkill", numbered as the player's side sees it.

    void LoadBuffData();
    void AddPassiveSkill();
    void AddAramBuff(int skillID, int theTarget);

    /// How many towers each side has lost.
    int pcTowerIndex = 0, enemyTowerIndex = 0;
    int pcScore = 0, enemyScore = 0;
    List<ArenaScoreTable> arenaScoreTables;

    /// The player has an offer of buffs open.
    bool isChooseingBuff = false;
    /// The level of each side's skill that shortens the wait for a revival, and of the one that brings mana.
    int pcResumeSkill = 0, enemyResumeSkill = 0;
    int pcManaSkill = 0, enemyManaSkill = 0;
    /// The skills that each side's new minions get.
    List<int> pcMinionSkillList, enemyMinionSkillList;

protected:
    void BindMethods() override;
    void Init() override;

private:
    static const Type description;

    void _RecordDamage(const Ref<IController>& acter, const Ref<IController>& beActer, int damage);
    void _OnICtrlDead(const Ref<IController>& acter, const Ref<IController>& beActer);
    bool _Condition(const Ref<IController>& iCtrl, const List<int>& condition, const List<int>& conValue) const;
    bool _ResumeCondition() const;
    void _ToggleHUD(bool value, bool visable) const;
    void Score(const Ref<IController>& acter, IController& victim);
    ARAMPlayerRecord TallyOf(CampType side) const;

    void OnTowerFallen(const TrapController& tower);

    void OnNexusFallen(const Ref<DObjectController>& nexus);
    void TimeOut();
    void StopFighting();
    EResult CalculateResult() const;
    Routine ExplodeNexusByResult();
    void NexusCameraDisplay(const Ref<DObjectController>& nexus);
    Routine ShowVerdict(Ref<DObjectController> nexus);
    void TriggerLessons(int argument, const Action& done) const;

    void CheckPCBuffData();
    void CheckEnemyBuffData();
    void ChooseBuff() const;
    Routine EnemyAddSkill();
    void AddSkillToInfluence(const Ref<Influence>& influence, int skillID);

    /// An entry for each hero's death, and for each who has slain one. A switch moves the actors to other slots.
    List<Ref<Hero>> fallen, slayers;
    std::int64_t pcDamage = 0, enemyDamage = 0;
    Ref<HUDARAMDialog> _dialog;

    List<int> buffList, scoreForBuffList;
    /// How many of those scores each side has been rewarded for.
    int pcSkillNow = 0, enemySkillNow = 0;

    /// The lessons count the enemy's buildings from here, and a side's nexus is its fourth.
    static constexpr int enemyIDOffset = 100, nexusesID = 4;
};

} // namespace FightingBehavior
