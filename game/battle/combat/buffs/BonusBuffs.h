#pragma once
// The buffs that add to the bonus layer of their owner's attributes.
#include "game/battle/combat/buffs/Buff.h"

namespace Game {

/// Raises the attribute numbered `Attr2` by `Value` percent of the one numbered `Attr1`. The two are numbered
/// differently: the source lists the first, `FightingFomula::Compute101TypeValue` the second.
class AttrBuff final : public Buff {
public:
    AttrBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner) : Buff(effect, owner, Expiry::timed) {}

private:
    void Apply() override;
    void TakeBack() override;
    void Change(std::int64_t amount);

    int value = 0;
};

/// Raises armour (effect type 0) or magic resistance (1).
class DefUpBuff final : public Buff {
public:
    DefUpBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner)
        : Buff(effect, owner, Expiry::strict) {}

    /// One stack: `Value` percent of the original STR, INT, AGI or VIT (0 to 3), or `Value` itself (4).
    int GetAtrValue(int attribute) const;

private:
    void Apply() override { Change(applied = static_cast<float>(Stacked(GetAtrValue(Attr1)))); }
    void TakeBack() override { Change(-applied); }
    void Change(float amount);

    float applied = 0;
};

/// Adds `Value` hundredths to the speed of attacking (`Attr1` 1) or of moving (2).
class AttackSpeedUpBuff final : public Buff {
public:
    AttackSpeedUpBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner)
        : Buff(effect, owner, Expiry::timed) {}

private:
    void Apply() override { Change(applied = Stacked(Value) * 0.01f); }
    void TakeBack() override { Change(-applied); }
    void Change(float amount);

    float applied = 0;
};

} // namespace Game
