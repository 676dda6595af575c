#pragma once
#include "game/battle/combat/buffs/Buff.h"
#include "game/battle/combat/buffs/Pulse.h"

namespace Game {

/// Gives health or mana each time that it is activated: `Value` percent of the attribute numbered `Attr2`.
class HealBuff final : public Buff {
public:
    HealBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner) : Buff(effect, owner, Expiry::never) {}

    void Active(int iConValue) override;
};

/// Gives health, mana or ultra charge every second: `Value` percent of the attribute numbered `Attr1`.
class HOTBuff final : public Buff {
public:
    HOTBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner) : Buff(effect, owner, Expiry::strict) {}

private:
    void Apply() override { pulse.Prime(); }
    void Tick(float seconds) override;

    Pulse pulse;
};

} // namespace Game
