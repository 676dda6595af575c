#pragma once
#include "game/battle/combat/CombatTypes.h"
#include "game/battle/combat/skills/SkillTypes.h"

/// What one blow does to one target, summed over all the damage effects of the skill.
struct DamageData {
    int Damage() const { return roundHalfAway(normalDamage + fixedDamage + magicDamage); }
    /// Any magic damage makes it magic, else any fixed damage fixed, however small those are.
    EDamageType DamageType() const {
        if (magicDamage > 0) return EDamageType::Magic;
        if (fixedDamage > 0) return EDamageType::Fixed;
        return normalDamage > 0 ? EDamageType::Normal : _DamageType;
    }
    /// For a blow that ends up without damage; it keeps the highest type that it was given.
    void SetDamageType(EDamageType type) { _DamageType = std::max(_DamageType, type); }

    float normalDamage = 0, fixedDamage = 0, magicDamage = 0;
    /// Rolled once for all the effects.
    bool critical = false;
    /// What it takes off a boss's resist gauge.
    int resist = 0;
    EDamageType _DamageType = EDamageType::Normal;
    ::EAttackType EAttackType = ::EAttackType::None;
};

/// The armour and magic resistance that one blow ignores, on top of what its attacker always does.
struct DamageInfo {
    enum class EType { NONE, ARP = PenetrationTypes::Armour, MRP = PenetrationTypes::MagicResistance };

    /// Adds to it.
    void SetValue(EType type, int value);

    int ARP = 0, MRP = 0;
};
