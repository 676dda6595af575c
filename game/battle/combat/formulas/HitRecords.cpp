#include "game/battle/characters/actors/IController.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/formulas/FightingFomula.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/skills/FightEffect.h"
#include "game/data/bsc/BscData.h"

namespace {

/// The values of a hit event's `IP2`.
enum class AskedReaction { push, stagger, launch, pushAnybody, grab };

/// A knock-back beyond this is cut to one unit in the arena.
constexpr float longestArenaKnock = 1.5f;
/// The defence, after penetration, from which a hit is shown as resisted.
constexpr float overwhelmingDefence = 5000;

bool IsOffItsFeet(const IController& actor) {
    const Ref<CharAnimation> animation = actor.object().get<CharAnimation>();
    return animation && (animation->IsPlayingAirDownWait() || animation->IsPlayingAirMotion());
}

/// What hits and heals take from their event alike.
InterActiveInfo RecordOfEvent(IController& actor, IController& target, const BscFrameData& event) {
    InterActiveInfo record;
    record.m_Activer = &actor;
    record.m_fHitbackSpeed = static_cast<float>(event.IP3);
    record.m_vForward = MathFormula::Flat(target.Position() - actor.Position());
    record.m_sHitSFXName = event.SP1;
    record.m_sHitSound = event.SP3;
    return record;
}

void AskForGrab(InterActiveInfo& hit, const BscFrameData& event) {
    hit.m_AnimationID = AnimationID::HIT_MOVE;
    hit.m_fCaugthTime = event.isFlyItem ? event.FP8 : event.FP6;
    hit.m_CaughtAnimationID = static_cast<AnimationID>(event.isFlyItem ? event.IP11 : event.IP6);
    hit.m_iCaughtEndPos = event.isFlyItem ? event.IP10 : event.IP8;
}

} // namespace

float FightingFomula::KnockDistance(const BscFrameData& event, bool inArena) {
    const float distance = event.IP4 * 0.01f;
    return inArena && std::abs(distance) > longestArenaKnock ? std::copysign(1.f, distance) : distance;
}

InterActiveInfo FightingFomula::ComputeInterActInfo(IController& attacker, IController& defender,
                                                    const BscFrameData& event, int damage) {
    InterActiveInfo hit = RecordOfEvent(attacker, defender, event);
    hit.m_bShowDamageBoard = event.IP5 != 0;
    hit.m_iDamage = damage;
    if (GetHitInfluence(hit, attacker, defender, event)) hit.m_fDistance = KnockDistance(event, IsArenaBattle());
    hit.m_fCutinTime = event.isFlyItem ? event.FP9 : event.FP7;
    hit.m_iCutin = event.isFlyItem ? event.IP12 : event.IP7;
    return hit;
}

bool FightingFomula::GetHitInfluence(InterActiveInfo& hit, IController& attacker, IController& defender,
                                     const BscFrameData& event) {
    using enum AskedReaction;
    auto reaction = static_cast<AskedReaction>(event.IP2);
    if (reaction < push || reaction > grab) return false;
    if (reaction == grab && IsOffItsFeet(defender)) reaction = pushAnybody;

    hit.m_AnimationID = AnimationID::NONE;
    const Ref<Influence> influence = defender.Influence();
    if (influence && influence->IsResist(Game::BuffFlag::KNOCK_BACK)) return false;
    if (reaction == grab) AskForGrab(hit, event);
    if (reaction >= pushAnybody) return reaction == pushAnybody;

    const CharacterAttribute& forces = *attacker.CharAttr();
    const int force = reaction == push ? forces.KnockBack : reaction == stagger ? forces.HitBack : forces.HitAirUp;
    if (force < defender.CharAttr()->ResistStiff) return false;
    if (reaction != push) hit.m_AnimationID = reaction == stagger ? AnimationID::HIT_BACK : AnimationID::HIT_AIR_UP;
    return true;
}

void FightingFomula::MarkIfResisted(InterActiveInfo& hit, Attributes attacker, Attributes defender) {
    if (hit.m_eDamageType == EDamageType::Magic)
        hit.m_bShowResistDamageStr = defender.MR() - attacker.MRP() > overwhelmingDefence;
    if (hit.m_eDamageType == EDamageType::Normal)
        hit.m_bShowResistDamageStr = defender.AR() - attacker.ARP() > overwhelmingDefence;
}

InterActiveInfo FightingFomula::ComputeHealInfo(IController& healer, IController& target, const BscFrameData& event) {
    InterActiveInfo heal = RecordOfEvent(healer, target, event);
    heal.m_Type = InterActType::HEAL;
    heal.m_fDistance = KnockDistance(event, IsArenaBattle());
    return heal;
}

void FightingFomula::SetCurePoint(InterActiveInfo& heal, Attributes healer, const FightEffect& effect) {
    const int amount = Compute101TypeValue(effect.Attr1(), effect.Value(), healer);
    if (effect.EffectType() == HealTypes::HP) heal.m_iHealHP = amount;
    if (effect.EffectType() == HealTypes::MP) heal.m_iHealSP = amount;
    if (effect.EffectType() == HealTypes::UC) heal.m_iHealUC = amount;
}

InterActiveInfo FightingFomula::DeBuffInfo(const Ref<IController>& attacker, int damage) {
    InterActiveInfo hit = DestoryMinionInfo(attacker);
    hit.m_iDamage = damage;
    hit.m_bShowDamageBoard = true;
    return hit;
}

InterActiveInfo FightingFomula::DestoryMinionInfo(const Ref<IController>& attacker) {
    InterActiveInfo hit;
    hit.m_Type = InterActType::HIT;
    hit.m_Activer = attacker;
    hit.m_iDamage = INT32_MAX;
    return hit;
}
