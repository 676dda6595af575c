#include "game/battle/combat/buffs/DeBuff.h"

#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/formulas/FightingFomula.h"
#include "game/battle/combat/skills/FightEffect.h"
#include "game/battle/flow/ZephMainController.h"

namespace Game {

DeBuff::DeBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner)
    : Buff(effect, owner, Expiry::strict, static_cast<BuffFlag>(effect->Attr1())),
      damageEffectType(parseInt(StringAttr1)), damageAttribute(parseInt(StringAttr2)) {
    if (DoDot() && effect->Owner) caster = effect->Owner->CharAttr()->OfThisLife();
    if (Flag == BuffFlag::DIZZY) resistTime = LifeTimeLimit * OwnerAttr().DizzyResist() * 0.001f;
    if (Flag == BuffFlag::SLOW) resistTime = LifeTimeLimit * OwnerAttr().SlowResist() * 0.001f;
}

float DeBuff::GetSpeed(ESpeedType speed) const {
    if (!IsActived || (Flag >= BuffFlag::POISON && Flag <= BuffFlag::CONFUSE)) return 1;
    if (Flag == BuffFlag::SLOW) return Value * 0.01f;
    return Flag == BuffFlag::DIZZY && speed == ESpeedType::MotionSpeed ? 1 : 0;
}

void DeBuff::Apply() {
    pulse.Prime();
    if (Flag == BuffFlag::DIZZY) Owner->ResetToWait();
    Owner->UpdateHUDBuff();
    Owner->CharAnimation()->RefreshSpeed();
}

void DeBuff::TakeBack() {
    Owner->CharAnimation()->RefreshSpeed();
    Owner->UpdateHUDBuff();
}

void DeBuff::Tick(float seconds) {
    LifeTime += seconds;
    if (DoDot() && pulse.Advance(seconds) && !IsInvincibleCharacter(*Owner)) Hurt();
}

void DeBuff::Hurt() {
    if (!caster || !damageEffectType || !damageAttribute) return;
    const CharacterAttribute &attacker = *caster->attributes, &defender = OwnerAttr();
    const int value = FightingFomula::Compute101TypeValue(*damageAttribute, Value, attacker, &defender);
    DamageData data;
    FightingFomula::Compute101TypeDamage(attacker, defender, 100, false, value, *damageEffectType, data, {});

    InterActiveInfo hit = FightingFomula::DeBuffInfo(Owner, Stacked(data.Damage()));
    hit.m_eDamageType = data.DamageType();
    hit.m_eAttackType = data.EAttackType;
    FightingFomula::MarkIfResisted(hit, attacker, defender);
    if (const Ref<ZephMainController> battle = ZephMainController::Instance(); battle && battle->invincible) {
        hit.m_iDamage = 0;
        hit.m_bShowDamageBoard = false;
    }
    Owner->InterAct(hit);
}

} // namespace Game
