#pragma once
#include "game/battle/session/rules/Manager.h"
#include "game/data/DataTypes.h"
#include "game/data/rows/ArenaScoreTable.h"

class HUDARAMDialog;

namespace FightingBehavior {

/// The rules of the lane mode.
// Unfinished: all but what a character asks; no battle has these rules yet.
class ARAM : public Manager {
public:
    /// False when the score table has no row for that victim and killer.
    bool TryGetScore(ArenaScoreTable::EType victim, int victimArgument, const Ref<IController>& acter, int& score);
    /// That side has lost more towers than the other.
    bool TowerLose(CampType camp) const;
    /// Where its outermost tower stands, or else its base; the position is left alone without either.
    static void GetDefPos(CampType camp, Vec3& position);
    // Unfinished: these only note their arguments; no buff is applied, and the dialog gets no scores.
    void AddAramBuff(int skillID, int target) { chosenBuffs.add({skillID, target}); }
    void SetDialogData(const Ref<HUDARAMDialog>& pauseDialog) { dialog = pauseDialog; }

    /// How many towers each side has lost.
    int pcTowerIndex = 0, enemyTowerIndex = 0;
    // Unfinished: there are no skills to read or to give.
    void LoadBuffData() {}
    void AddPassiveSkill() {}

    /// The level of each side's skill that shortens the wait for a revival.
    int pcResumeSkill = 0, enemyResumeSkill = 0;
    /// The player has an offer of buffs open.
    bool isChooseingBuff = false;
    /// The skills that the player has chosen, each with its group of targets.
    List<std::pair<int, int>> chosenBuffs;
    Ref<HUDARAMDialog> dialog;
    List<ArenaScoreTable> arenaScoreTables;
    /// The level of each side's mana skill.
    int pcManaSkill = 0, enemyManaSkill = 0;
    /// The skills that each side's new minions get.
    List<int> pcMinionSkillList, enemyMinionSkillList;
};

} // namespace FightingBehavior
