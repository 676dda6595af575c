#include "game/battle/combat/buffs/HealingBuffs.h"

#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/skills/SkillTypes.h"

namespace Game {

void HealBuff::Active(int) {
    const int amount = Stacked(ValueOf(Attr2, Value));
    if (EffectType == PassiveTypes::HealHP) GiveHP(amount);
    if (EffectType == PassiveTypes::HealMP) GiveMP(amount);
}

void HOTBuff::Tick(float seconds) {
    LifeTime += seconds;
    if (IsExpired() || !pulse.Advance(seconds)) return;
    const int perStack = ValueOf(Attr1, Value);
    if (EffectType == HealTypes::MPOverTime) GiveMP(Stacked(perStack));
    if (EffectType == HealTypes::UCOverTime) GiveUC(Stacked(perStack));
    if (EffectType != HealTypes::HPOverTime) return;
    GiveHP(Stacked(perStack));
    if (Attr2 == 1) ShowHealNumber(perStack, Owner->object(), HealedGauge::HP);
}

} // namespace Game
