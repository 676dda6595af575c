#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/buffs/BuffLists.h"
#include "game/battle/combat/influence/Blow.h"
#include "game/battle/combat/pose/CustomBscPoseManager.h"
#include "game/battle/combat/skills/FightSkill.h"

namespace {

bool IsPassiveOfType(const FightEffect& effect, std::initializer_list<int> types) {
    return effect.SkillType() == SkillTypes::Passive && std::ranges::count(types, effect.EffectType()) > 0;
}

/// Its buff is there for as long as its conditions hold; without conditions, all life.
bool FollowsItsConditions(const FightEffect& effect) {
    using P = PassiveTypes;
    return effect.SkillType() == SkillTypes::DamageReduce ||
           IsPassiveOfType(effect, {P::Attribute, P::Resistance, P::AdditionDamage, P::Speed});
}

bool IsTriggeredHeal(const FightEffect& effect) {
    return IsPassiveOfType(effect, {PassiveTypes::HealHP, PassiveTypes::HealMP});
}

bool IsLifelongBuff(const FightEffect& effect) {
    return (FollowsItsConditions(effect) && effect.NoneCondition()) || IsTriggeredHeal(effect) ||
           IsPassiveOfType(effect, {PassiveTypes::Guts, PassiveTypes::Revival});
}

/// It lies on its owner, whatever its target type says.
bool IsOwnLifelongBuff(const FightEffect& effect) {
    const int type = effect.SkillType();
    return type == SkillTypes::ShowBone || (type >= SkillTypes::FirstSpecial && type <= SkillTypes::LastSelfPassive &&
                                            effect.EffectType() == SpecialTypes::Passive);
}

} // namespace

void Influence::UpdateConditionalPassives() {
    for (int s = 0; s < m_Skills.size(); ++s) {
        const Ref<FightSkill> skill = m_Skills[s];
        for (int e = 0; skill && e < skill->m_FEffects.size(); ++e) UpdateConditionalPassive(Ref(skill->m_FEffects[e]));
    }
}

void Influence::UpdateConditionalPassive(const Ref<FightEffect>& effect) {
    const auto isDue = [&] { return effect->CheckCondition(*CharController()); };
    if (FollowsItsConditions(*effect)) {
        if (effect->NoneCondition()) return;
        if (!isDue()) return PassiveRemoveBuff(effect);
        PassiveAddBuff(effect);
    } else if (effect->SkillType() == SkillTypes::SkillCtrlPose && isDue()) {
        DoSkillCtrlPose(*effect);
    } else if (effect->SkillType() == SkillTypes::PassivePose && isDue()) {
        if (!isDizzy())
            CustomBscPoseManager::Instance()->CreateCustomBscPose(effect, CharController(), &object(), nullptr);
    } else if (IsTriggeredHeal(*effect) && isDue()) {
        buffs->ForEach<Game::Buff>(BuffKind::KillHeal, [&](Game::Buff& heal) { heal.Active(effect->sumDamage); });
    } else {
        return;
    }
    effect->PayCost();
}

void Influence::ApplyPassives(const FightSkill& skill, Reach reach) {
    for (int i = 0; i < skill.m_FEffects.size(); ++i) ApplyPassive(Ref(skill.m_FEffects[i]), reach);
}

void Influence::ApplyPassive(const Ref<FightEffect>& effect, Reach reach) {
    if (IsLifelongBuff(*effect)) {
        if (reach == Reach::targetType) return PassiveAddBuff(effect);
        logInfo("Target ", object().name, "  Skill ", effect->EffectID());
        AddBuff(CharController(), effect);
    } else if (IsOwnLifelongBuff(*effect)) {
        AddBuff_(effect);
    } else if (IsPassiveOfType(*effect, {PassiveTypes::GrantEffect}) && effect->pPreCreateEffect) {
        ForEachOfTargetType(effect->TargetType(), Walk::forward, [&](IController&, Influence& other) {
            other.AddEffect(effect->Attr1(), effect->pPreCreateEffect, *other.CharController());
        });
    }
}

void Influence::AramAddSkill(const Ref<FightSkill>& skill) {
    if (skill) ApplyPassives(*skill, Reach::selfOnly);
}

void Influence::PassiveAddBuff(const Ref<FightEffect>& effect) {
    ForEachOfTargetType(effect->TargetType(), Walk::backward,
                        [&](IController&, Influence& other) { other.AddBuff(CharController(), effect); });
}

void Influence::PassiveRemoveBuff(const Ref<FightEffect>& effect) {
    ForEachOfTargetType(effect->TargetType(), Walk::backward,
                        [&](IController&, Influence& other) { other.RemoveBuff(effect->EffectID()); });
}

void Influence::DoSkillCtrlPose(const FightEffect& effect) {
    ::CharController& character = *CharController();
    CharAnimation& animation = *character.CharAnimation();
    if (!object().isActive() || character.IsChangingPC || animation.IsPlayingSkillCtrlPose()) return;
    const int playing = animation.GetPlayingAnimationID();
    if (playing < 0 || !effect.ListedIDs().contains(playing)) return;
    character.SetAI_DirectionVector({});
    animation.Play(AnimationID::SkillCtrlPose, false, AnimationHandler::EWrapMode::ClampForeverOnce);
}
