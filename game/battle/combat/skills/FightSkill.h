#pragma once
#include "game/battle/combat/skills/FightEffect.h"

using EffectList = List<Ref<FightEffect>>;

/// A skill as one character has it: its effects at that character's level, its costs and its cooldown.
///
/// The effects are sorted by what a blow does with them: first the penetrations are summed, then the damage is dealt,
/// then all others are applied. Costs and cooldown are those of the row's first effect. They are only told here; the
/// character checks and pays them.
class FightSkill : public Object {
public:
    /// Without an owner it has no effects.
    FightSkill(SkillTable row, const Ref<CharController>& owner, int skillLevel, int index);

    // Effects

    /// Nothing for an id that is 0 or unknown, and for an effect that the owner's skill levels don't unlock yet.
    Ref<FightEffect> AddEffect(int effectLevel, int index, int effectID);
    void AddEffect2List(const Ref<FightEffect>& effect);
    bool ContainsEffectID(int effectID) const;
    /// Calls `visit(FightEffect&)` for the effects of all three lists.
    template<class F> void ForEachEffect(F visit) const {
        for (const EffectList* list : {&m_DamageInfo, &m_DEffects, &m_FEffects})
            for (int i = 0; i < list->size(); ++i) visit(*(*list)[i]);
    }
    /// Clears all counters and drops the effects that others have added. The cooldown runs on.
    void Reset();
    /// Tells the active effects.
    void Record(CombatRecordType type, int value);
    /// The sum over its damage effects.
    int Power() const;

    // Costs

    int MPCost() const { return CostEffect ? CostEffect->MPCost() : 0; }
    int HPPercentCost() const { return CostEffect ? CostEffect->HPPercentCost() : 0; }
    int ArrowCost() const { return CostEffect ? CostEffect->ArrowCost() : 0; }

    // The cooldown, in seconds of the battle clock

    float CoolDown() const { return CostEffect ? CostEffect->CoolDown() * m_CoolDownScale : 0; }
    /// Starts it.
    void AppointingCoolDownTime();
    /// -1 when none runs.
    float CurrentCoolDownTimePast() const;
    float CurrentCoolDownLeft() const;
    bool IsCoolDowning() const { return CurrentCoolDownTimePast() != NotCooling; }
    /// Moves the start of a running cooldown: negative seconds shorten it.
    void CutLastCoolDownTime(float seconds);
    /// Scales the figures that are told, not the time that it takes.
    void SetCoolDownScale(float scale) { m_CoolDownScale = scale; }

    static constexpr float NotCooling = -1;

    SkillTable Skill;
    Ref<CharController> Owner;
    int level = 0, skillIndex = 0;
    /// It is in one of the lists too.
    Ref<FightEffect> CostEffect;
    /// Penetrations, damage, and all the rest.
    EffectList m_DamageInfo, m_DEffects, m_FEffects;

private:
    /// Forgotten by the first read that finds the cooldown over.
    mutable std::optional<double> m_CoolDownAppointTime;
    float m_CoolDownScale = 1;
};
