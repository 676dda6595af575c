#pragma once
#include "game/battle/combat/buffs/Buff.h"
#include "game/battle/combat/buffs/Pulse.h"

struct AttributesOfLife;

namespace Game {

/// An ailment, whose kind is `Attr1`:
///
///     FREEZE                           forbids everything and stops the motion
///     DIZZY                            forbids everything
///     SLOW                             leaves `Value` percent of the speed
///     POISON, BURN, BLEED, FROSTBITE   hurt every second, by `Value` percent of the caster's attribute numbered
///                                      `StringAttr2`, as damage of the effect type `StringAttr1`
///     ATK_DOWN to CONFUSE              only show; another effect of the skill does the harm
///
/// The owner's resistance shortens a stun or a slow.
class DeBuff final : public Buff {
public:
    using ELimitType = DebuffLimitType;
    using ESpeedType = DebuffSpeedType;

    DeBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner);

    bool IsExpired() const override { return LifeTime >= LifeTimeLimit - resistTime; }
    bool GetLimit(ELimitType /*action*/) const {
        return IsActived && (Flag == BuffFlag::FREEZE || Flag == BuffFlag::DIZZY);
    }
    float GetSpeed(ESpeedType speed) const;
    bool DoDot() const { return Flag >= BuffFlag::POISON && Flag <= BuffFlag::FROSTBITE; }

private:
    void Apply() override;
    void TakeBack() override;
    void Tick(float seconds) override;
    void Hurt();

    Ref<AttributesOfLife> caster;
    std::optional<int> damageEffectType, damageAttribute;
    float resistTime = 0;
    Pulse pulse;
};

} // namespace Game
