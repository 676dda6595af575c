#pragma once
// The enumerations that the parts of the combat rules share. influence/Influence.h tells how those parts work together.
#include "game/data/DataTypes.h"

/// Armour softens normal damage and magic resistance magic damage; nothing softens fixed damage.
enum class EDamageType { Normal, Fixed, Magic };

/// The events of a fight that effects count for their conditions.
enum class CombatRecordType {
    Hurt, ///< with the damage taken
    Die,
    NormalDamage,
    SkillDamage,
    NormalKill,
    SkillKill,
    NormalHit,
    SkillHit,
    AttackStart, ///< with the skill's index from 0 to 2, or 3 for a normal attack
    PCIn,
    Critical,
    MeleeHurt,
    RangedHurt
};

/// The moments at which special buffs fire.
enum class SpecialBuffTime {
    PassiveNonCheck, ///< the first frame of a life
    NORMAL_ATK,
    SKILL_ATK,
    SKILL_ATK_END,
    Hurt,
    Combo,
    Hit,
    PreHit, ///< once for each target of a blow, before the skill's other effects
    MeleeHurt,
    RangedHurt,
    Critical,
    PreCritical
};

/// What a debuff can forbid.
enum class DebuffLimitType { Move, Dodge, Face, Skill, Attack, Emo, Count };
/// What a debuff can slow.
enum class DebuffSpeedType { MoveSpeed, MotionSpeed, Count };

namespace Game {

/// The kind of a debuff, of a resistance or of a special buff. The effect table names the first twelve by number.
enum class BuffFlag {
    NONE = -1,
    FREEZE,
    POISON,
    BURN,
    BLEED,
    FROSTBITE,
    ATK_DOWN,
    DEF_DOWN,
    MDEF_DOWN,
    CONFUSE,
    SLOW,
    DIZZY,
    KNOCK_BACK,
    ADDITION_DAMAGE,
    BLINKING,
    SUMMON,
    ADDBUFF,
    ADDARROW,
    START_X_PER_Y,
    COOLDOWN,
    REMOVEBUFF,
    CREATEHEALBALL,
    ACTIVEEFFECT,
    COUNT
};

} // namespace Game
