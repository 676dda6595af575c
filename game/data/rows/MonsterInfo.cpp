/*
 * Builds a fighter's profile from a monster row or an object row, which the same templates read.
 * For a composed id, `Init` then applies the art, difficulty and race rows to the base values. Its
 * order matters: pace and size are replaced before the race scales the pace, and the main
 * attributes are final before health is computed from them. A skill group comes last and replaces
 * the skills.
 */
#include "game/data/rows/MonsterInfo.h"

#include "game/data/table/GameTables.h"
#include "game/rules/CalculateAttr.h"

namespace Game {

namespace {

// Pairs a column with the field it fills, so that reading the base row and scaling it go through
// the same list.
template<class T> struct MonsterColumn {
    const char* label;
    T MonsterInfo::* field;
};

/// Difficulty adds to these, and the race multiplies them.
constexpr MonsterColumn<int> mainAttributeColumns[] = {{"Str", &MonsterInfo::m_Str},
                                                       {"Int", &MonsterInfo::m_Int},
                                                       {"Agi", &MonsterInfo::m_Agi},
                                                       {"Vit", &MonsterInfo::m_Vit}};

/// Difficulty and race add to these.
constexpr MonsterColumn<float> growthColumns[] = {{"GrowStr", &MonsterInfo::m_StrUp},
                                                  {"GrowInt", &MonsterInfo::m_IntUp},
                                                  {"GrowAgi", &MonsterInfo::m_AgiUp},
                                                  {"GrowVit", &MonsterInfo::m_VitUp}};
// Difficulty and race both add to these, with no lower limit.
constexpr MonsterColumn<int> combatColumns[] = {
    {"AttrAD", &MonsterInfo::m_AD},
    {"AttrAP", &MonsterInfo::m_AP},
    {"AttrAR", &MonsterInfo::m_AR},
    {"AttrMR", &MonsterInfo::m_MR},
    {"AttrArP", &MonsterInfo::m_ARP},
    {"AttrMrP", &MonsterInfo::m_MRP},
    {"AttrCri", &MonsterInfo::m_CRI},
    {"AttrCr", &MonsterInfo::m_CR},
    {"AttrADCriD", &MonsterInfo::m_CRIADDamage},
    {"AttrAPCriD", &MonsterInfo::m_CRIAPDamage},
    {"AttrRR", &MonsterInfo::m_Toughness},
    {"Resist", &MonsterInfo::m_MaxResist},
    {"ResistRecoverTime", &MonsterInfo::m_ResistRecoverTime},
};

/// Reads a row of the object table as a `TableRow` is read.
struct ObjectRow {
    // An absent or empty cell quietly gives the default, while text that doesn't convert is logged
    // first. Enums are read as their number.
    template<class T> CellValue<T> Get(std::string_view label, const T& df) const {
        if constexpr (std::is_enum_v<T>) {
            return static_cast<T>(Get(label, static_cast<int>(df)));
        } else {
            const std::string* cell = cells.find(label);
            if (!cell || cell->empty()) return df;
            if (auto value = ConvertCell<CellValue<T>>(*cell)) return *value;
            logErrorOnce("Object ", cells.valueOr("ID"), ", column ", label, ": \"", *cell, "\" is not a number");
            return df;
        }
    }

    // Only a reference, so the row must outlive this reader.
    const TableContent& cells;
};

} // namespace

MonsterInfo::MonsterInfo(int monsterID, int skillGroupID, GameTables& tables)
    : MonsterInfo(GetNewMonsterTableKey(monsterID), tables.mMonsterTable) {
    if (monsterID >= TypeCode) {
        // `m_ID` still holds the base row's id here. For 2'057'456 the type is 2, the difficulty 5
        // and the base 7456, which leads to art row 2456, difficulty row 205 and race row 7456.
        const int type = monsterID / TypeCode, difficulty = monsterID % TypeCode / DifficultyCode, base = m_ID;
        Init(tables.mMonsterArtTable.Row(type * ColorCode + base % ColorCode),
             tables.mMonsterDifficultyTable.Row(type * 100 + difficulty), tables.mMonsterRaceTable.Row(base));
        // Puts the full id back, since the delegated constructor stored only the base.
        m_ID = monsterID;
    }
    // The check keeps the monster's own skills when the group doesn't exist; `SetSkills` would
    // overwrite all four.
    if (skillGroupID != 0 && tables.mSkillGroupTable.HasKey(skillGroupID))
        SetSkills(tables.mSkillGroupTable.Row(skillGroupID));
}

MonsterInfo::MonsterInfo(int id, GUtTableKey1<int>& table) : m_ID(id) {
    SetMonsterInfo(table.Row(id));
    // A table without this column leaves the recoil speed at its initial 1.
    if (table.HasLabel("Rspeed")) m_RecoilSpeed = table.GetValue(id, "Rspeed", 0.f);
}

MonsterInfo::MonsterInfo(const TableContent& row) {
    const ObjectRow object{row};
    m_ID = object.Get("ID", 0);
    SetMonsterInfo(object);
    m_RecoilSpeed = object.Get("Rspeed", 1.f);
}

template<class Row> void MonsterInfo::SetMonsterInfo(const Row& row) {
    m_ModelName = row.Get("ModelName", "");
    m_PoseID = row.Get("PoseID", 0);
    m_eMainAttr = row.Get("MainAttr", EMainAttr::None);
    m_eNormalAttackType = row.Get("NormalAttack", ENormalAttackType::Normal);
    m_eAttackType = row.Get("NormalAttackType", EAttackType::None);
    m_MinHP = row.Get("MinHP", 0);
    m_MaxHP = row.Get("MaxHP", 0);
    for (const auto& [label, field] : mainAttributeColumns) this->*field = row.Get(label, 0);
    for (const auto& [label, field] : growthColumns) this->*field = row.Get(label, 0.f);
    for (const auto& [label, field] : combatColumns) this->*field = row.Get(label, 0);
    m_ResistDamageRate = row.Get("ResistDamageRate", 0.f);
    hurtSFX = row.Get("HurtSFX", "");
    hurtSound = row.Get("HurtSound", "");
    SetPaceAndSize(row);
    SetSkills(row);
}

template<class Row> void MonsterInfo::SetPaceAndSize(const Row& row) {
    m_AttackSpeed = row.Get("Aspeed", 0.f);
    m_MoveSpeed = row.Get("Mspeed", 0.f);
    m_MoveAnimationSpeed = row.Get("MAnSpeed", 0.f);
    m_AtkRange = row.Get("AtkRange", 0.f);
    m_BodySize = row.Get("Bodysize", 0.f);
}

template<class Row> void MonsterInfo::SetSkills(const Row& row) {
    m_iSkillID = {row.Get("Skill01", 0), row.Get("Skill02", 0), row.Get("Skill03", 0), row.Get("Skill04", 0)};
}

void MonsterInfo::Init(const TableRow& art, const TableRow& difficulty, const TableRow& race) {
    // A pose of 0 in the art row keeps the base row's pose.
    if (const int pose = art.Get("PoseID", 0)) m_PoseID = pose;
    SetPaceAndSize(art);
    // These factors apply to the art row's values, just read. Attack range and body size are not
    // scaled by race.
    m_AttackSpeed *= race.Get("Aspeed", 0.f);
    m_MoveSpeed *= race.Get("Mspeed", 0.f);
    m_MoveAnimationSpeed *= race.Get("MAnSpeed", 0.f);

    // A base of 10 with 5 from the difficulty and a race factor of 1.5 makes 22.5, rounded to 23.
    for (const auto& [label, field] : mainAttributeColumns)
        this->*field = roundHalfAway((this->*field + difficulty.Get(label, 0.f)) * race.Get(label, 0.f));
    // Here the race is a summand and may be negative: 2 + 0.5 - 3 is held at 0, so a monster never
    // shrinks with its level.
    for (const auto& [label, field] : growthColumns)
        this->*field = std::max(0.f, this->*field + difficulty.Get(label, 0.f) + race.Get(label, 0.f));
    for (const auto& [label, field] : combatColumns) this->*field += difficulty.Get(label, 0) + race.Get(label, 0);
    m_ResistDamageRate =
        m_ResistDamageRate + difficulty.Get("ResistDamageRate", 0.f) + race.Get("ResistDamageRate", 0.f);

    // Uses the attributes as scaled above, not those of the base row.
    const int mainAttrHP = CalculateAttr::MainAttrAddHP(m_eMainAttr, m_Str, m_Vit, m_Agi, m_Int);
    m_MinHP = CalculateHP(m_MinHP, difficulty.Get("MinHP", 0), mainAttrHP, race.Get("MinHP", 0.f),
                          race.Get("MinHPRate", 0.f));
    m_MaxHP = CalculateHP(m_MaxHP, difficulty.Get("MaxHP", 0), mainAttrHP, race.Get("MaxHP", 0.f),
                          race.Get("MaxHPRate", 0.f));
}

// The health that the main attributes give is added when the monster spawns; the filter is to scale it too.
int MonsterInfo::CalculateHP(int baseHP, int difficultyAdd, int mainAttrAdd, float raceRate, float raceFilter) {
    // The sum is made in 64 bits, so two large ints can't overflow.
    const float scaled = (std::int64_t{baseHP} + difficultyAdd) * raceRate;
    // Take 1200 health before the race, a rate of 1.5, a filter of 1.2 and 200 from the
    // attributes. `scaled` is 1800, and the result 1800 + 2000 * 0.2 = 2200. The 200 added at
    // spawning make 2400, which is 2000 * 1.2. A filter of 1 leaves `scaled` as it is.
    return roundHalfAway(scaled + (mainAttrAdd + scaled) * (raceFilter - 1));
}

} // namespace Game
