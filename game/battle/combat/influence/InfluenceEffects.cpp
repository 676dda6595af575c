#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/buffs/Buff.h"
#include "game/battle/combat/formulas/FightingFomula.h"
#include "game/battle/combat/influence/Blow.h"
#include "game/battle/combat/pose/CustomBscPoseManager.h"
#include "game/battle/combat/skills/FightEffect.h"
#include "game/data/bsc/BscData.h"

namespace {

int RecoveryAmount(const FightEffect& effect, int damage, const CharacterAttribute& attacker) {
    const auto percentOf = [&effect](int base) {
        return truncateToInt(static_cast<float>(base) * effect.Value() * 0.01f);
    };
    switch (effect.Attr1()) {
    case 0: return percentOf(attacker.STR());
    case 1: return percentOf(attacker.INT());
    case 2: return percentOf(attacker.AGI());
    case 3: return percentOf(attacker.VIT());
    case 4: return effect.Value();
    case 5: return percentOf(damage);
    case 6: return percentOf(attacker.AD());
    case 7: return percentOf(attacker.AP());
    default: return 0;
    }
}

/// The target casts the effect of that row on itself, at level 1.
void GrantBuffOfRow(int effectID, Influence& target) {
    const auto granted = make<FightEffect>(EffectTable(effectID), target.CharController());
    granted->Init(1, 0);
    target.AddBuff(target.CharController(), granted);
}

} // namespace

void Influence::DoSkillEffect_(const Ref<FightEffect>& effect, Blow& blow) {
    if (!effect->CheckCondition(*CharController(), blow.attacker)) return;
    GetSkillTarget(*effect, blow);

    ActorList& targets = blow.lists.targets;
    switch (effect->SkillType()) {
    case SkillTypes::Summon: Summon(effect, &blow.event, blow.place); break;
    case SkillTypes::Pose:
        CustomBscPoseManager::Instance()->CreateCustomBscPose(effect, CharController(), blow.place, &blow.event);
        break;
    case SkillTypes::RemoveBuff:
    case SkillTypes::GrantBuff: std::ranges::reverse(targets); [[fallthrough]];
    case SkillTypes::DefenceUp:
    case SkillTypes::Status:
    case SkillTypes::Heal:
    case SkillTypes::Recovery:
        for (const Ref<IController>& target : targets)
            if (target) ApplyTo(*target, effect, blow);
        break;
    default: return;
    }
    effect->PayCost();
}

void Influence::ApplyTo(IController& target, const Ref<FightEffect>& effect, const Blow& blow) {
    const int type = effect->SkillType();
    const bool isForFriends = type == SkillTypes::Heal || type == SkillTypes::Recovery;
    const Ref<Influence> other = target.Influence();
    if (isForFriends ? target.Camp() != CharController()->Camp() : !other) return;
    if ((type != SkillTypes::Recovery && !target.CanInterAct()) || !effect->CheckCondition2(target)) return;

    if (type == SkillTypes::Recovery) Recovery(*effect, effect->damage, effect->kill, blow.attacker, target);
    else if (type == SkillTypes::Heal && !HealTypes::IsOverTime(effect->EffectType())) Heal(target, *effect, blow);
    else if (type == SkillTypes::RemoveBuff) other->RemoveBuff(effect->Attr1());
    else if (type == SkillTypes::GrantBuff) GrantBuffOfRow(effect->Attr1(), *other);
    else if (other) other->AddBuff(CharController(), effect);
}

void Influence::Heal(IController& target, const FightEffect& effect, const Blow& blow) {
    const int type = effect.EffectType();
    if (type != HealTypes::HP && type != HealTypes::MP && type != HealTypes::UC) return;
    InterActiveInfo heal = FightingFomula::ComputeHealInfo(*CharController(), target, blow.event);
    FightingFomula::SetCurePoint(heal, blow.attacker, effect);
    if (type == HealTypes::HP && effect.Attr2() == 1)
        ShowHealNumber(heal.m_iHealHP, blow.attacker.object(), HealedGauge::HP);
    if (blow.event.isFlyItem) {
        heal.m_FlyItemTransform = blow.place;
        heal.m_vForward = MathFormula::Flat(target.TargetPosition(*CharController()) - blow.place->position());
    }
    target.InterAct(heal);
}

void Influence::Recovery(const FightEffect& effect, int damage, int kills, const CharacterAttribute& attacker,
                         IController& target) {
    CharacterAttribute& attributes = *target.CharAttr();
    if (attributes.HP() < 1) return;
    const int times = effect.Attr2() == 1 ? kills : 1;
    const int amount = LimitedToInt(std::int64_t{RecoveryAmount(effect, damage, attacker)} * times);

    const int type = effect.EffectType();
    if (type == RecoveryTypes::MP) attributes.SetMP(std::int64_t{attributes.MP()} + amount);
    if (type == RecoveryTypes::QuietHP || type == RecoveryTypes::ShownHP)
        target.SetHP(LimitedToInt(std::int64_t{attributes.HP()} + amount));
    if (type == RecoveryTypes::ShownHP) ShowHealNumber(amount, target.object(), HealedGauge::HP);
}
