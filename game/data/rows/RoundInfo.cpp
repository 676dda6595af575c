#include "game/data/rows/RoundInfo.h"

#include "game/data/CommonData.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/foundation/logging/DebugFight.h"
#include "game/model/battle/BattleInfo.h"

RoundRandomData::RoundRandomData(int id, int index) : id(id) {
    const TableRow row = TheTables().mRoundRandomDataTable.Row(id, index);
    group = row.Get<std::int64_t>("Group", 0);
    maxEnemy = row.Get("MaxEnemy", 0);
    questParam = row.Get("QuestParam", 0);
    questParam2 = row.Get("QuestParam2", 0);
}

namespace Game {

RoundInfo::RoundInfo(std::int64_t id) : m_ID(id) {
    const TableRow row = TheTables().mRoundTable.Row(id);
    const int sessionDifficulty = BattleInfo::Instance()->exDifficulty;
    difficulty = sessionDifficulty >= 1 ? sessionDifficulty : row.Get("Difficulty", 0);
    randomGroupID = row.Get("RandomGroupID", 0);
    m_EnemyGroupID = row.Get<std::int64_t>("Group", 0);
    m_MissionParams = {row.Get("QuestType", 0), row.Get("QuestParam", 0), row.Get("QuestParam2", 0)};
    m_LimitedTime = row.Get("LimitTime", 0);
    m_DescriptionIDs = {row.Get("QuestTipID", ""), row.Get("QuestTargetTipID", ""), row.Get("QuestProgressID", ""),
                        row.Get("QuestendID", ""), row.Get("QuestCompleteID", "")};
    m_EliteSkillGroupIDs = {row.Get("EliteSkillGroupID1", ""), row.Get("EliteSkillGroupID2", "")};
    m_eEliteSkillTypes = {row.Get("EliteSkillType1", EliteSkillManager::EType::Same),
                          row.Get("EliteSkillType2", EliteSkillManager::EType::Same)};
    m_MaxEnemy = row.Get("MaxEnemy", 0);
}

void RoundInfo::Init(RandomGroups& randomGroups) {
    if (randomGroupID > 0) SetRoundRandomData(randomGroups);
    int& missionMonster = m_MissionParams[1];
    if (missionMonster != -1) missionMonster = BattleInfo::CalcDifficulty(missionMonster, difficulty);

    enemyInfos.clear();
    TheTables().AddEnemyInfos(m_EnemyGroupID, enemyInfos);
    for (const Ref<EnemyInfo>& enemy : enemyInfos) enemy->Init(difficulty);
}

void RoundInfo::SetRoundRandomData(RandomGroups& randomGroups) {
    if (!randomGroups.contains(randomGroupID)) {
        List<RoundRandomData> all;
        if (!TheTables().TryGetRoundRandomDatas(randomGroupID, all))
            return DebugFight::LogError("RoundRandomData ID : ", randomGroupID, " is not exist .");
        randomGroups[randomGroupID] = std::move(all);
    }
    List<RoundRandomData>& left = randomGroups[randomGroupID];
    if (left.empty()) return DebugFight::LogError("RoundRandomData ID : ", randomGroupID, " is not enough");

    const RoundRandomData drawn = left.removeAt(Random::shared().range(0, left.size()));
    m_EnemyGroupID = drawn.group;
    m_MissionParams[1] = drawn.questParam;
    m_MissionParams[2] = drawn.questParam2;
    m_MaxEnemy = drawn.maxEnemy;
}

} // namespace Game
