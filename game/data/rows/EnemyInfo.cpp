/*
 * Reads one entry of an enemy group, then settles which monster it stands for in the current
 * battle. The constructor only copies columns; `Init` needs them, as it derives the final id from
 * `m_MonsterID` and builds the profile with `m_SkillGroup`.
 */
#include "game/data/rows/EnemyInfo.h"

#include "game/battle/session/Scene3D.h"
#include "game/data/CommonData.h"
#include "game/data/rows/FContentTable.h"
#include "game/model/battle/BattleInfo.h"

namespace Game {

EnemyInfo::EnemyInfo(std::int64_t groupID, int index) : m_GroupID(groupID) {
    if (groupID == 0) return;
    const TableRow row = TheTables().mEnemyTable.Row(groupID, index);
    m_Rotation = row.Get("Rotation", 0);
    m_MonsterID = row.Get("MonsterID", 0);
    m_Num = row.Get("Number", 0);
    m_AI = row.Get("AI", 0);
    m_SkillGroup = row.Get("SkillGroup", 0);
    m_PlaceID = row.Get("PlaceType", 0);
    m_ForceAppearing = row.Get("Appear", 0);
    m_SceneObjType = row.Get("SceneObject", 0);
    m_Boss = row.Get("Boss", 0);
    m_RimColor = row.Get("Material", 0);
    m_Score = row.Get("Score", 0);
    m_ViewMode = row.Get("ViewMode", 0);
    m_Name_UIContentID = row.Get("ContentID", 0);
    m_Camp = row.Get("CampType", CampType::None);
    m_Force = row.Get("Force", 0);
    if (m_PlaceID == 2 || m_PlaceID == 3) position = FContentTable::Decode(row.Get("Position", ""));
}

void EnemyInfo::Init(int difficulty) {
    // The adjusted id overwrites the one from the table, so a second call would start from the
    // adjusted id.
    m_MonsterID = MonsterIDAt(difficulty);
    m_MonsterInfo = TheTables().GetMonsterInfo(m_MonsterID, m_SkillGroup);
}

int EnemyInfo::MonsterIDAt(int difficulty) const {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    const Ref<BattleInfo> session = BattleInfo::Instance();
    // Without a scene the type counts as `None` and the default case applies, whose static call
    // needs no `BattleInfo` instance.
    switch (scene ? scene->eBattleType() : BattleType::None) {
    case BattleType::ARAM:
    case BattleType::ARAMStory:
        // Any camp but `PcCamp`, `None` included, counts as the enemy's.
        return session->CalcARAMDifficulty(m_MonsterID,
                                           m_Camp == CampType::PcCamp ? CampType::PcCamp : CampType::EnemyCamp);
    case BattleType::Expedition: return session->CalcExDifficulty(m_MonsterID);
    default: return BattleInfo::CalcDifficulty(m_MonsterID, difficulty);
    }
}

} // namespace Game
