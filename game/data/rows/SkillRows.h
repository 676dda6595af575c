#pragma once
// The rows that the skill engine works with, as plain values. A missing row or cell leaves 0 or the empty text.
#include "game/data/DataTypes.h"

/// The effects of a skill; `CommonData::GetSkill` makes it.
struct SkillTable {
    static constexpr int effectCount = 14;

    int ID = 0;
    List<int> EffectIDs; ///< 0 in the unused places
};

/// One effect of a skill: a row of "Effect".
struct EffectTable {
    EffectTable() = default;
    explicit EffectTable(int id);

    /// "3;;5" gives 3, -1, 5, so the empty text gives -1. It fails for a piece that is no integer.
    static Result<List<int>> SplitSemicolon(std::string_view str);

    int EffectID = 0;
    int SkillType = 0;
    int EffectType = 0; ///< which buff or action it makes
    int Attr1 = 0, Attr2 = 0;
    std::string StringAttr1, StringAttr2;
    int ValueID = 0; ///< its rows in "EffectValue"
    float LifeTime = 0;
    int TargetType = 0;
    /// Two sets of conditions, each with its values by position. Like the lists below, an empty one holds one -1.
    List<int> Condition, ConValue, Condition2, ConValue2;
    int StackLimit = 0;
    List<int> SFX_ID, SFX_ID2;
    float DelayStartTime = 0;
};

/// One step by level of an effect's value: a row of "EffectValue".
struct EffectValueTable {
    void Decode(int id, int index);

    int ID = 0;
    int LevelInterval = 0; ///< the level at which `Value` holds exactly
    int Value = 0;
    float SkillLifeTime = 0;
    int HitPercent = 0;
    int MPCost = 0;
    int HPPercentCost = 0;
    int CoolDown = 0;
    int ArrowCost = 0;
};

/// When an effect of a passive skill applies: a row of "PassiveSkillEffect".
struct PassiveSkillEffectTable {
    PassiveSkillEffectTable(int id, int index);

    int BelongSkillID = 0;
    int EffectID = 0;
    int BelongSkillLevelLimit = 0;
    int DependenceSkillID = -1; ///< the slot, from 0, of the skill that it depends on
    int DependenceSkillLevelLimit = 0;
    bool UseDependenceSkillLevel = false;
};

/// One set of skills that an elite monster may draw: a row of "EliteSkill".
struct RandomEliteSkillTable {
    RandomEliteSkillTable(std::string id, int index);

    std::string ID;
    int Chances = 0; ///< its weight in the group
    std::array<int, 4> skillIDs{};
};

namespace Game {

/// The look and sound of an effect: a row of "SFXTable".
struct SkillSFXTable {
    SkillSFXTable() = default;
    explicit SkillSFXTable(int id);

    std::string SFXName;
    std::string SEName;
    ESEType eSEType = ESEType::Once;
    ETransformType eTransformType = ETransformType::None;
};

} // namespace Game
