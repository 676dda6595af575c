#include "game/battle/combat/skills/FightSkill.h"

#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/combat/attributes/AttributeSets.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/session/PauseController.h"
#include "game/data/CommonData.h"

FightSkill::FightSkill(SkillTable row, const Ref<CharController>& owner, int skillLevel, int index)
    : Skill(std::move(row)), Owner(owner), level(skillLevel), skillIndex(index) {
    if (!Owner) return;
    for (int i = 0; i < Skill.EffectIDs.size(); ++i) {
        const Ref<FightEffect> effect = AddEffect(level, skillIndex, Skill.EffectIDs[i]);
        if (i == 0) CostEffect = effect;
    }
}

Ref<FightEffect> FightSkill::AddEffect(int effectLevel, int index, int effectID) {
    if (effectID == 0 || Owner->Influence()->CheckSkillLimit(Skill.ID, effectLevel, effectID)) return nullptr;
    if (!TheTables().mEffectTable.HasKey(effectID)) return nullptr;
    const auto effect = make<FightEffect>(EffectTable(effectID), Owner);
    effect->Init(effectLevel, index);
    AddEffect2List(effect);
    return effect;
}

void FightSkill::AddEffect2List(const Ref<FightEffect>& effect) {
    const int type = effect->SkillType();
    const bool dealsDamage = type == SkillTypes::SkillDamage || type == SkillTypes::NormalAttack;
    if (effect->MakesPose() && CharMaker::HasFlyItem(effect->StringAttr1())) Owner->CharAnimation()->HasFlyItem = true;
    (type == SkillTypes::Penetration ? m_DamageInfo : dealsDamage ? m_DEffects : m_FEffects).add(effect);
}

bool FightSkill::ContainsEffectID(int effectID) const {
    bool found = false;
    ForEachEffect([&](const FightEffect& effect) { found |= effect.EffectID() == effectID; });
    return found;
}

void FightSkill::Reset() {
    ForEachEffect([](FightEffect& effect) { effect.Reset(); });
    for (EffectList* list : {&m_DamageInfo, &m_DEffects, &m_FEffects})
        list->removeIf(
            [this](const Ref<FightEffect>& effect) { return !Skill.EffectIDs.contains(effect->EffectID()); });
}

void FightSkill::Record(CombatRecordType type, int value) {
    ForEachEffect([=](FightEffect& effect) {
        if (effect.Actived()) effect.Record(type, value);
    });
}

int FightSkill::Power() const {
    std::int64_t power = 0;
    for (const Ref<FightEffect>& effect : m_DEffects) power += effect->Power();
    return LimitedToInt(power);
}

void FightSkill::AppointingCoolDownTime() { m_CoolDownAppointTime = PauseController::Instance()->CtrlTime(); }

float FightSkill::CurrentCoolDownTimePast() const {
    if (!m_CoolDownAppointTime) return NotCooling;
    const auto seconds = static_cast<float>(PauseController::Instance()->CtrlTime() - *m_CoolDownAppointTime);
    const float past = seconds * m_CoolDownScale;
    if (past < CoolDown()) return past;
    m_CoolDownAppointTime.reset();
    return NotCooling;
}

float FightSkill::CurrentCoolDownLeft() const {
    const float past = CurrentCoolDownTimePast();
    return past == NotCooling ? 0 : CoolDown() - past;
}

void FightSkill::CutLastCoolDownTime(float seconds) {
    if (m_CoolDownAppointTime) *m_CoolDownAppointTime += seconds;
}
