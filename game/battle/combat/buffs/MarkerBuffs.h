#pragma once
// The buffs that do little or nothing by themselves: `Influence` or the character acts differently while they are
// there.
#include "game/battle/combat/buffs/Buff.h"

namespace Game {

/// Every normal attack also deals `Value` percent of the attribute numbered `Attr2`, as damage of the effect type
/// `Attr1`.
class AdditionDamageBuff final : public Buff {
public:
    AdditionDamageBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner)
        : Buff(effect, owner, Expiry::timed, BuffFlag::ADDITION_DAMAGE) {}

private:
    void Tick(float seconds) override;
};

/// The character attacks with its other motions.
class ChangeAttackBuff final : public Buff {
public:
    ChangeAttackBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner)
        : Buff(effect, owner, Expiry::timed) {}
};

/// The time that a hero stays in its other form.
class ExchangeBuff final : public Buff {
public:
    ExchangeBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner)
        : Buff(effect, owner, Expiry::strict) {}
};

/// Shows the model's part named `StringAttr1` while the owner carries the buff of effect `Attr1`.
class BoneActiveBuff final : public Buff {
public:
    BoneActiveBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner);

private:
    void Tick(float seconds) override;

    Ref<SceneObject> bone;
};

/// Waits for the moment that its effect's conditions name; `Influence` then does what its flag stands for.
class SpecialBuff final : public Buff {
public:
    SpecialBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner);

    /// With anything but 0 it shows its second set of effects.
    void Active(int iConValue) override;
    /// Counts a firing, and undoes it after as many as the value of that condition allows. It stays on its list.
    void UpdateActiveValue(int conditionKind);

    int CurActiveValue = 0;
};

} // namespace Game
