#pragma once
#include "game/data/DataTypes.h"

namespace Game {

class MonsterInfo;

/// Monsters of one kind in an enemy group, and where and how they appear: a row of "Enemy".
class EnemyInfo : public Object {
public:
    /// For traps, runes and objects, whose maker fills in the fields. So is group 0.
    EnemyInfo() = default;
    EnemyInfo(std::int64_t groupID, int index);

    /// Brings the monster's id to the difficulty and builds its profile. ARAM and the expedition have difficulties of
    /// their own.
    void Init(int difficulty);

    int m_Rotation = 0;
    Vec3 position; ///< for the places 2 and 3
    std::int64_t m_GroupID = 0;
    int m_MonsterID = 0;
    int m_Num = 0;
    int m_AI = 0;
    int m_SkillGroup = 0;
    int m_PlaceID = 0;
    int m_ForceAppearing = 0;
    int m_SceneObjType = 0;
    int m_Boss = 0;
    int m_RimColor = 0;
    int m_Score = 0;
    int m_ViewMode = 0;
    int m_Name_UIContentID = 0;
    CampType m_Camp = CampType::None;
    int m_Force = 0;
    Ref<MonsterInfo> m_MonsterInfo;

private:
    int MonsterIDAt(int difficulty) const;
};

} // namespace Game
