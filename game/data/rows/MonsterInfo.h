#pragma once
#include "game/data/DataTypes.h"
#include "game/data/table/GUtTable.h"

class GameTables;
class TableRow;
template<class T> class GUtTableKey1;

namespace Game {

/// What a monster, trap or breakable object fights with.
///
/// An id below 1,000,000 is a row of the monster table. A larger one is composed, as in 1·23·0456, of a type, a
/// difficulty and the base monster. The base row is then scaled by the rows for that difficulty (123) and that race
/// (456), and takes its pace and size from the art row (1456).
class MonsterInfo : public Object {
public:
    static constexpr int TypeCode = 1'000'000;
    static constexpr int DifficultyCode = 10'000;
    static constexpr int ColorCode = 1'000;
    static constexpr int RaceCode = 10;

    MonsterInfo() = default;
    /// The full profile. A skill group that exists replaces the monster's own skills.
    MonsterInfo(int monsterID, int skillGroupID, GameTables& tables);
    /// The base row alone.
    MonsterInfo(int id, GUtTableKey1<int>& table);
    /// From a row of the object table.
    explicit MonsterInfo(const TableContent& row);

    /// The row of the monster table that any id goes back to.
    static int GetNewMonsterTableKey(int oldID) { return oldID < TypeCode ? oldID : oldID % DifficultyCode; }

    int m_ID = 0;
    std::string m_ModelName;
    int m_PoseID = 0;
    EMainAttr m_eMainAttr = EMainAttr::Str;
    ENormalAttackType m_eNormalAttackType = ENormalAttackType::Normal;
    EAttackType m_eAttackType = EAttackType::None;
    int m_MinHP = 0, m_MaxHP = 0; ///< the range that its health is drawn from
    int m_Str = 0, m_Int = 0, m_Agi = 0, m_Vit = 0;
    float m_StrUp = 0, m_IntUp = 0, m_AgiUp = 0, m_VitUp = 0; ///< growth for each level
    int m_AD = 0, m_AP = 0, m_AR = 0, m_MR = 0;
    int m_ARP = 0, m_MRP = 0;
    int m_CRI = 0, m_CR = 0;
    int m_CRIADDamage = 0, m_CRIAPDamage = 0;
    int m_Toughness = 0;
    float m_AttackSpeed = 1, m_MoveSpeed = 1, m_RecoilSpeed = 1, m_MoveAnimationSpeed = 1;
    float m_AtkRange = 1, m_BodySize = 1;
    int m_MaxResist = 0, m_ResistRecoverTime = 0;
    float m_ResistDamageRate = 0;
    std::string hurtSFX, hurtSound;
    std::array<int, 4> m_iSkillID{};

private:
    template<class Row> void SetMonsterInfo(const Row& row);
    template<class Row> void SetPaceAndSize(const Row& row);
    template<class Row> void SetSkills(const Row& row);
    void Init(const TableRow& art, const TableRow& difficulty, const TableRow& race);
    static int CalculateHP(int baseHP, int difficultyAdd, int mainAttrAdd, float raceRate, float raceFilter);
};

} // namespace Game
