#include "game/battle/combat/buffs/MarkerBuffs.h"

#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/skills/FightEffect.h"

namespace Game {

namespace {

BuffFlag SpecialFlagOf(int skillType) {
    return static_cast<BuffFlag>(static_cast<int>(BuffFlag::BLINKING) + skillType - SkillTypes::FirstSpecial);
}

} // namespace

void AdditionDamageBuff::Tick(float seconds) {
    if (SkillType != SkillTypes::Passive) LifeTime += seconds;
}

BoneActiveBuff::BoneActiveBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner)
    : Buff(effect, owner, Expiry::never), bone(owner->CharAnimation()->FindBone(toLower(StringAttr1))) {}

void BoneActiveBuff::Tick(float) {
    if (!bone) return;
    const Ref<Influence> influence = Owner->Influence();
    bone->setActive(influence->isEnabled() && influence->CheckBuff(Attr1));
}

SpecialBuff::SpecialBuff(const Ref<::FightEffect>& effect, const Ref<CharController>& owner)
    : Buff(effect, owner, Expiry::timed, SpecialFlagOf(effect->SkillType())) {}

void SpecialBuff::Active(int iConValue) {
    Display(FightEffect->m_SFXTable[iConValue == 0 ? 0 : 1]);
    IsActived = true;
}

void SpecialBuff::UpdateActiveValue(int conditionKind) {
    const int uses = FightEffect->GetConditionValue(conditionKind);
    if (++CurActiveValue >= uses && uses > 0) UnDo();
}

} // namespace Game
