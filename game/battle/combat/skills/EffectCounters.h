#pragma once
#include "game/battle/combat/CombatTypes.h"

/// What has happened to an effect's owner since the effect last fired: the memory behind conditions such as "after
/// every 1000 damage". An event raises counters, a condition compares one with its value, and firing pays that value
/// back, so that the excess counts toward the next time. Sums stop at the largest `int`.
struct EffectCounters {
    void Record(CombatRecordType type, int value);
    /// True too for a kind of condition that isn't about these counters. `maxHP` serves the two in percent.
    bool Passes(int kind, int value, int maxHP) const;
    /// With a value of 0 a sum is emptied.
    void Pay(int kind, int value, int maxHP);

    /// Of the present blow.
    int damage = 0, kill = 0, hit = 0;
    int sumNormalDamage = 0, sumSkillDamage = 0, sumDamage = 0;
    int sumNormalKill = 0, sumSkillKill = 0, sumKill = 0;
    int sumNormalHit = 0, sumSkillHit = 0, sumHit = 0;
    /// The last hit taken, all of them together, and their number.
    int hurtDamage = 0, sumHurtDamage = 0, sumHurt = 0;
    int loseSp = 0;
    /// Of the three skills and the normal attack.
    std::array<int, 4> sumAtkStart{};
    bool hurt = false, dead = false, pcIn = false, critical = false, meleeHurt = false, rangedHurt = false;
};
