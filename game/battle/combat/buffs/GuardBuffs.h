#pragma once
// The buffs that stand between a blow and death, in the order in which a blow meets them.
#include "game/battle/combat/buffs/Buff.h"

struct DamageData;

namespace Game {

/// Keeps off debuffs of the kind `Attr1`, or knock-back, just by being there.
class Resistance final : public Buff {
public:
    Resistance(const Ref<::FightEffect>& effect, const Ref<CharController>& owner);

    void Active(int iConValue) override;
};

/// Takes the amount of its effect's second effect off each blow that qualifies. The hundreds of the effect type choose
/// physical (0), magic (1), fixed (2) or physical and magic damage (3); the rest, unless 0, an attack type.
class DamageReduceBuff final : public Buff {
public:
    DamageReduceBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner)
        : Buff(effect, owner, Expiry::timed) {}

    /// Adds its share to the three amounts of `reduction`.
    void Reduce(const DamageData& damage, int maxHP, DamageData& reduction) const;
    /// By `Attr2` the damage must be at least (1) or at most (3) its threshold, or that percent of the health (2, 4).
    bool Condition(float damage, int maxHP) const;
};

/// Absorbs `Value` damage with each stack.
class ShieldBuff final : public Buff {
public:
    ShieldBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner)
        : Buff(effect, owner, Expiry::timed), value(Value) {}

    bool IsExpired() const override { return CurStack == 0 || Buff::IsExpired(); }
    /// Also makes the present stack whole again, which a further stack doesn't.
    void ResetBuff() override;
    /// Answers with what gets through.
    int ProcessShieldBuff(int damage);

private:
    void RestartForStack() override { LifeTime = 0; }

    /// What is left of the present stack.
    int value;
};

/// Base of the buffs that lie idle until a hit is lethal, and act once.
class LastChanceBuff : public Buff {
public:
    LastChanceBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner)
        : Buff(effect, owner, Expiry::never) {}

    bool HasBeenActived = false;

private:
    void Apply() override { HasBeenActived = true; }
};

/// For its time, no hit takes the last point of health.
class GutsBuff final : public LastChanceBuff {
public:
    using LastChanceBuff::LastChanceBuff;

    /// Makes it usable again.
    void ResetBuff() override;

private:
    void Tick(float seconds) override;
};

/// After its time the owner rises, with `Value` percent of the attribute numbered `Attr2` as health, the mana of the
/// effect's second effect, and `StringAttr1` percent of the ultra gauge.
class RevivalBuff final : public LastChanceBuff {
public:
    using LastChanceBuff::LastChanceBuff;

private:
    void Tick(float seconds) override;
};

} // namespace Game
