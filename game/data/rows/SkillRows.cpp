#include "game/data/rows/SkillRows.h"

#include "game/data/CommonData.h"

DESCRIBE_ENUM(Game::ESEType, Once, Loop)
DESCRIBE_ENUM(Game::ETransformType, None, Parent, AttachTransform)

namespace {

List<int> ListCell(const TableRow& row, std::string_view label) {
    if (const Result<List<int>> list = EffectTable::SplitSemicolon(row.Get(label, ""))) return *list;
    row.ReportCell(label, "a list of integers");
    return {-1};
}

/// The value of the enumeration that the cell names; its first for an empty cell.
template<class T> T NamedCell(const TableRow& row, std::string_view label) {
    const std::string name = row.Get(label, "");
    for (const Type::Enumerator& each : typeOf<T>().enumerators)
        if (each.name == name) return static_cast<T>(each.number);
    if (!name.empty()) row.ReportCell(label, concat("a ", typeOf<T>().name));
    return T();
}

} // namespace

EffectTable::EffectTable(int id) : EffectID(id) {
    const TableRow row = TheTables().mEffectTable.Row(id);
    SkillType = row.Get("SkillType", 0);
    EffectType = row.Get("EffectType", 0);
    Attr1 = row.Get("Attr1", 0);
    Attr2 = row.Get("Attr2", 0);
    StringAttr1 = row.Get("StringAttr1", "");
    StringAttr2 = row.Get("StringAttr2", "");
    ValueID = row.Get("ValueID", 0);
    LifeTime = row.Get("LifeTime", 0.f);
    TargetType = row.Get("TargetType", 0);
    Condition = ListCell(row, "Condition");
    ConValue = ListCell(row, "ConValue");
    Condition2 = ListCell(row, "Condition2");
    ConValue2 = ListCell(row, "ConValue2");
    StackLimit = row.Get("StackLimit", 0);
    SFX_ID = ListCell(row, "SFX_ID");
    SFX_ID2 = ListCell(row, "SFX_ID2");
    DelayStartTime = row.Get("DelayStartTime", 0.f);
}

Result<List<int>> EffectTable::SplitSemicolon(std::string_view str) {
    List<int> numbers;
    for (const std::string& piece : split(str, ";")) {
        const std::optional<int> number = piece.empty() ? -1 : parseInt(piece);
        if (!number) return Failure{concat("\"", piece, "\" is not an integer")};
        numbers.add(*number);
    }
    return numbers;
}

void EffectValueTable::Decode(int id, int index) {
    const TableRow row = TheTables().mEffectValueTable.Row(id, index);
    ID = id;
    LevelInterval = row.Get("LevelInterval", 0);
    Value = row.Get("Value", 0);
    SkillLifeTime = row.Get("SkillLifeTime", 0.f);
    HitPercent = row.Get("HitPercent", 0);
    MPCost = row.Get("MP", 0);
    HPPercentCost = row.Get("HPPercent", 0);
    CoolDown = row.Get("CoolDown", 0);
    ArrowCost = row.Get("Arrow", 0);
}

PassiveSkillEffectTable::PassiveSkillEffectTable(int id, int index) : BelongSkillID(id) {
    const TableRow row = TheTables().mPassiveSkillEffectTable.Row(id, index);
    EffectID = row.Get("EffectID", 0);
    BelongSkillLevelLimit = row.Get("BelongSkillLevelLimit", 0);
    DependenceSkillID = row.Get("DependenceSkillID", 0) - 1;
    DependenceSkillLevelLimit = row.Get("DependenceSkillLevelLimit", 0);
    UseDependenceSkillLevel = !row.Get("UseDependenceSkillLevel", "").empty();
}

RandomEliteSkillTable::RandomEliteSkillTable(std::string id, int index) : ID(std::move(id)) {
    const TableRow row = TheTables().mEliteSkillTable.Row(ID, index);
    Chances = row.Get("Chances", 0);
    for (int i = 0; i < std::ssize(skillIDs); ++i) skillIDs[i] = row.Get(concat("SkillID", i + 1), 0);
}

Game::SkillSFXTable::SkillSFXTable(int id) {
    const TableRow row = TheTables().mSFXTable.Row(id);
    SFXName = row.Get("SmallMonsterSFX", "");
    SEName = row.Get("SoundSE", "");
    eSEType = NamedCell<ESEType>(row, "SoundSEType");
    eTransformType = NamedCell<ETransformType>(row, "TransformType");
}
