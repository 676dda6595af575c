#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/skills/FightSkill.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/session/rules/Manager.h"

namespace {

/// Worked out only for the kinds of condition that read it.
int MaxHPFor(int kind, IController& actor) {
    if (kind != ConditionKinds::LastHurtPercent && kind != ConditionKinds::SumHurtPercent) return 0;
    const Ref<CharacterAttribute> attributes = actor.CharAttr();
    return attributes ? attributes->MaxHP() : 0;
}

bool GaugeHolds(int kind, int percent, const CharacterAttribute& attributes) {
    switch (kind) {
    case ConditionKinds::HPBelow: return attributes.HPPersent() < percent;
    case ConditionKinds::HPAtLeast: return attributes.HPPersent() >= percent;
    case ConditionKinds::MPAtLeast: return attributes.SPPersent() >= percent;
    case ConditionKinds::MPBelow: return attributes.SPPersent() < percent;
    default: return attributes.MP() == 0;
    }
}

bool EnemyDistanceHolds(int kind, int range, IController& actor) {
    const Ref<IController> enemy = Influence::GetNearestTarget(*ZephMainController::Instance(), 0, actor);
    if (!enemy) return false;
    const float squared = (enemy->object().position() - actor.object().position()).lengthSquared();
    const auto limit = static_cast<float>(std::int64_t{range} * range);
    return kind == ConditionKinds::EnemyNearer ? squared < limit : squared > limit;
}

bool IsPlayingMotion(IController& actor, AnimationID motion) {
    auto* character = dynamic_cast<CharController*>(&actor);
    return character && character->CharAnimation()->PlayingAnimationID() == motion;
}

bool CarriesBuff(IController& actor, int effectID, int leastStacks = INT32_MIN) {
    const Ref<Influence> influence = actor.Influence();
    return influence && influence->CheckBuff(effectID, leastStacks);
}

/// A skill that the character lacks counts as both ready and cooling.
bool CooldownHolds(int kind, int skillNumber, const Influence& influence) {
    if (skillNumber < 1 || !influence.HaveSkill(skillNumber - 1)) return true;
    return influence.m_Skills[skillNumber - 1]->IsCoolDowning() == (kind == ConditionKinds::SkillCooling);
}

} // namespace

int FightEffect::ConditionKindOf(SpecialBuffTime moment) {
    using K = ConditionKinds;
    static constexpr std::array byMoment{K::AtLifeStart, K::AtNormalAttack, K::AtSkillAttack, K::AtSkillEnd,
                                         K::AtHurt,      K::AtCombo,        K::AtHit,         K::AtPreHit,
                                         K::AtMeleeHurt, K::AtRangedHurt,   K::AtCritical,    K::AtPreCritical};
    return byMoment.at(static_cast<int>(moment));
}

bool FightEffect::IsMeantFor(SpecialBuffTime moment) const {
    // Together with "at a hit", these two wait for the blow to land.
    const bool isStart = moment == SpecialBuffTime::NORMAL_ATK || moment == SpecialBuffTime::SKILL_ATK;
    return CheckConditionExist(ConditionKindOf(moment)) && !(isStart && CheckConditionExist(ConditionKinds::AtHit));
}

int FightEffect::GetConditionValue(int kind) const { return Effect.ConValue.valueOr(Effect.Condition.indexOf(kind)); }

bool FightEffect::CheckCondition(IController& actor) {
    return Check(actor, actor.CharAttr().get(), Effect.Condition, Effect.ConValue);
}

bool FightEffect::CheckCondition(IController& actor, const CharacterAttribute& attributes) {
    return Check(actor, &attributes, Effect.Condition, Effect.ConValue);
}

bool FightEffect::CheckCondition2(IController& target) {
    return Check(target, target.CharAttr().get(), Effect.Condition2, Effect.ConValue2);
}

bool FightEffect::Check(IController& actor, const CharacterAttribute* attributes, const List<int>& kinds,
                        const List<int>& values) {
    if (!_Actived || !Owner || (dead && !CheckConditionExistDead())) return false;
    const Ref<FightingBehavior::Manager> rules = FightingBehavior::Manager::Instance();
    if (!rules || !ZephMainController::Instance()) return false;
    if (rules->Condition && !rules->Condition(&actor, kinds, values)) return false;

    for (int i = 0; i < kinds.size(); ++i) {
        // What can carry no buffs, such as a barrel, is let through whatever else is asked.
        if (kinds[i] == ConditionKinds::LacksBuff && !actor.Influence()) return true;
        if (!Holds(kinds[i], values.valueOr(i), actor, attributes)) return false;
    }
    return true;
}

bool FightEffect::Holds(int kind, int value, IController& actor, const CharacterAttribute* attributes) const {
    using K = ConditionKinds;
    switch (kind) {
    case K::None: return true;
    case K::HPBelow:
    case K::HPAtLeast:
    case K::MPAtLeast:
    case K::MPBelow:
    case K::NoMP: return attributes && GaugeHolds(kind, value, *attributes);
    case K::Timer: return Clocks::scaled.hasReached(time + value * 0.001f);
    case K::EnemyNearer:
    case K::EnemyFarther: return EnemyDistanceHolds(kind, value, actor);
    case K::InSkill1:
    case K::InSkill2:
    case K::InSkill3: return IsPlayingMotion(actor, AnimationID::SKILL_01 + (kind - K::InSkill1));
    case K::HasBuff: return CarriesBuff(actor, value);
    case K::LacksBuff: return !CarriesBuff(actor, value);
    case K::HasBuffStacks: return CarriesBuff(actor, value / 100, value % 100);
    case K::SkillReady:
    case K::SkillCooling: return CooldownHolds(kind, value, *Owner->Influence());
    default: return Passes(kind, value, MaxHPFor(kind, actor));
    }
}

void FightEffect::PayCost() {
    if (!Owner) return;
    for (int i = 0; i < Effect.Condition.size(); ++i) {
        const int kind = Effect.Condition[i];
        if (kind == ConditionKinds::Timer) time = Clocks::scaled.now();
        else Pay(kind, Effect.ConValue.valueOr(i), MaxHPFor(kind, *Owner));
    }
}
