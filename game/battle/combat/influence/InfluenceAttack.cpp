#include "engine/scene/FrameLoop.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/buffs/BuffLists.h"
#include "game/battle/combat/buffs/GuardBuffs.h"
#include "game/battle/combat/formulas/FightingFomula.h"
#include "game/battle/combat/influence/Blow.h"
#include "game/battle/combat/skills/FightSkill.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/tutorial/ZephTutorialState.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/session/rules/Manager.h"
#include "game/data/bsc/BscData.h"
#include "game/rules/CalculateAttr.h"

namespace {

/// Blows come one after the other, so one set serves all characters; only a blow that another sets off needs a further.
List<Ref<BlowScratch>> spareLists;

const FrameHook forgetLists(FramePhase::shutdown, [] { spareLists.clear(); });

void AddWithinInt(int& sum, std::int64_t amount) { sum = LimitedToInt(sum + amount); }

bool IsTimeForBlows() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (battle && battle->State() != ZephMainController::GameState::FIGHTING) return false;
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    return !scene || !scene->Dungeon || scene->Dungeon->State == Dungeon::RoomState::Normal;
}

/// While a lesson shows a scene, only its actors strike: they are heroes without a place in a team.
bool IsHeldBackByLesson(const FightSkill& skill) {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (!battle || !battle->IsTutorial() || !battle->TutorialState->IsMovieScreen) return false;
    const Ref<PCController> hero = skill.Owner.as<PCController>();
    return !hero || hero->TeamIndex >= 0;
}

DamageInfo PenetrationOf(const FightSkill& skill, IController& character, const CharacterAttribute& attacker) {
    DamageInfo info;
    for (int i = skill.m_DamageInfo.size() - 1; i >= 0; --i) {
        FightEffect& effect = *skill.m_DamageInfo[i];
        if (effect.CheckCondition(character, attacker))
            info.SetValue(static_cast<DamageInfo::EType>(effect.EffectType()),
                          FightingFomula::Compute101TypeValue(effect.Attr1(), effect.Value(), attacker));
    }
    return info;
}

/// The first effect to reach a target rolls for all whether the blow is critical.
DamageData& DamageTo(const Ref<IController>& target, Blow& blow) {
    auto& map = blow.lists.damageDataMap;
    if (!map.ContainsKey(target))
        map.Add(target, {.critical = CalculateAttr::IsCritical(blow.attacker.CRI(), target->CharAttr()->CR())});
    return map[target];
}

InterActiveInfo RecordOfBlow(IController& character, IController& target, const DamageData& data, const Blow& blow) {
    const int damage = blow.event.IP5 == 0 ? 0 : std::max(data.Damage(), 1);
    InterActiveInfo hit = FightingFomula::ComputeInterActInfo(character, target, blow.event, damage);
    hit.m_Type = InterActType::HIT;
    hit.m_eDamageType = data.DamageType();
    hit.m_bCritical = data.critical && hit.m_eDamageType != EDamageType::Fixed;
    hit.m_eAttackType = data.EAttackType;
    hit.m_iResist = data.resist;
    FightingFomula::MarkIfResisted(hit, blow.attacker, *target.CharAttr());
    if (blow.event.isFlyItem) {
        hit.m_vForward = MathFormula::Flat(blow.place->forward());
        hit.m_FlyItemTransform = blow.place;
    }
    return hit;
}

/// In the lane mode towers take a share of a hero's health with every hit, and minions one of a tower's.
int LaneBonus(const ZephMainController& battle, const CharController& attacker, IController& target) {
    using enum EICtrlType;
    int percent = 0;
    if (attacker.IsTrap() && (target.eICtrlType == Player || target.eICtrlType == Enemy))
        percent = battle.aramTowerAttackToHero;
    else if ((attacker.eICtrlType == Monster || attacker.eICtrlType == PCMonster) &&
             target.eICtrlType == CanBeAttackTrap)
        percent = battle.aramMinionAttackToTower;
    return percent < 1 ? 0 : roundHalfToEven(static_cast<float>(target.CharAttr()->MaxHP()) * percent * 0.01f);
}

void RaiseComboIfPlayers(SceneObject& attacker) {
    const Ref<HUDGameUI> hud = BattleHUD();
    if (!hud || !Scene3D::Scene3DInstance()->IsMainPC(&attacker)) return;
    hud->PlusCombo(1);
    hud->ShowCombo();
}

} // namespace

BlowScratch::BlowScratch() {
    for (ActorList& found : inArea) found.reserve(LargestCrowd);
    targets.reserve(LargestCrowd);
}

void BlowScratch::Clear() {
    for (ActorList& found : inArea) found.clear();
    alreadySelected = {};
    targets.clear();
    damageDataMap.Clear();
}

void Influence::OnEventAttackPoint_(BscFrameData& event) {
    ::CharController& character = *CharController();
    OnEventAttackPoint2_(event, GetFightSkill(character.CharAnimation()->PlayingAnimationID()), &object(), nullptr,
                         *character.CharAttr());
}

void Influence::OnEventAttackPoint2_(const BscFrameData& event, const Ref<FightSkill>& skill,
                                     const Ref<SceneObject>& place, const ActorList* flyItemTargets,
                                     const CharacterAttribute& attacker) {
    if (!skill || !IsTimeForBlows() || IsHeldBackByLesson(*skill)) return;
    const Ref<BlowScratch> lists = spareLists.empty() ? make<BlowScratch>() : spareLists.removeLast();
    Blow blow{event, place, flyItemTargets, attacker, *lists};
    DoSkill(*Ref(skill), blow);
    lists->Clear();
    spareLists.add(lists);
}

void Influence::OnEventSkillEffect_(BscFrameData& event) {
    if (event.IP1 != SkillTypes::Exchange || !IsTimeForBlows()) return;
    const Ref<FightSkill> skill = GetFightSkill(CharController()->CharAnimation()->PlayingAnimationID());
    for (int i = 0; skill && i < skill->m_FEffects.size(); ++i)
        if (const Ref<FightEffect> effect = skill->m_FEffects[i]; effect->SkillType() == event.IP1) Exchange(effect);
}

void Influence::DoSkill(const FightSkill& skill, Blow& blow) {
    if (!skill.m_DEffects.empty()) DoSkillAttack_(skill, blow);

    for (const Ref<FightEffect>& effect : skill.m_FEffects)
        if (effect->Actived()) effect->SetOnEventAttackPoint(blow.damage, blow.kills, blow.hits);
    for (int i = 0; i < skill.m_FEffects.size(); ++i) DoSkillEffect_(Ref(skill.m_FEffects[i]), blow);
    DoAllActiveSpecialBuff(DoBuffTime::Combo);
    DoAllActiveSpecialBuff(DoBuffTime::Hit);
    if (blow.critical) DoAllActiveSpecialBuff(DoBuffTime::Critical);
    for (const Ref<FightEffect>& effect : skill.m_FEffects)
        if (effect->Actived()) effect->ResetOnEventAttackPoint();
}

void Influence::DoSkillAttack_(const FightSkill& skill, Blow& blow) {
    const int skillIndex = skill.m_DEffects[0]->skillIndex;
    const DamageInfo penetration = PenetrationOf(skill, *CharController(), blow.attacker);
    for (const Ref<FightEffect>& effect : skill.m_DEffects) DoSkillAttack2_(*effect, penetration, blow);

    auto& struck = blow.lists.damageDataMap;
    for (int i = 0; i < struck.Count(); ++i)
        if (const Ref<IController>& target = struck.Keys()[i]) Deliver(*target, struck.ValueAt(i), blow);
    RewardAttacker(blow);
    CountBlow(skillIndex, blow);
}

void Influence::DoSkillAttack2_(FightEffect& effect, const DamageInfo& penetration, Blow& blow) {
    ::CharController& character = *CharController();
    if (!effect.CheckCondition(character, blow.attacker) || !GetSkillTarget(effect, blow)) return;

    const bool isNormalAttack = effect.SkillType() == SkillTypes::NormalAttack;
    const int poseRate = blow.event.IP5;
    bool hasLanded = false;
    for (const Ref<IController>& target : blow.lists.targets) {
        if (!target || !target->CanInterAct() || target->Camp() == character.Camp()) continue;
        if (IsInvincibleCharacter(*target) || !effect.CheckCondition2(*target)) continue;
        const CharacterAttribute& defender = *target->CharAttr();
        DamageData& data = DamageTo(target, blow);
        FightingFomula::ComputeSkillDamage(blow.attacker, defender, poseRate, &effect, data.critical, data,
                                           penetration);
        if (isNormalAttack)
            ComputePassiveAdditionDamage_(blow.attacker, defender, poseRate, data.critical, data, penetration);
        hasLanded = true;
    }
    if (isNormalAttack && hasLanded) character.CharAnimation()->OnEventNormalHit(character.CharAttr()->HitFeedBack());
    effect.PayCost();
}

void Influence::ComputePassiveAdditionDamage_(const CharacterAttribute& attacker, const CharacterAttribute& defender,
                                              int poseRate, bool critical, DamageData& data,
                                              const DamageInfo& info) const {
    for (const Ref<Game::Buff>& buff : (*buffs)[BuffKind::AddiDamage]) {
        const int value = FightingFomula::Compute101TypeValue(buff->Attr2, buff->Value, attacker, &defender);
        FightingFomula::Compute101TypeDamage(attacker, defender, poseRate, critical, value, buff->Attr1, data, info);
    }
}

void Influence::Reduce(IController& target, DamageData& data) {
    const Ref<Influence> influence = target.Influence();
    if (!influence) return;
    const BuffList& guards = influence->BuffMaps()[BuffKind::DamageReduce];
    DamageData reduction;
    for (int i = guards.size() - 1; i >= 0; --i)
        static_cast<const Game::DamageReduceBuff&>(*guards[i]).Reduce(data, target.CharAttr()->MaxHP(), reduction);
    data.normalDamage = std::max(0.f, data.normalDamage - reduction.normalDamage);
    data.magicDamage = std::max(0.f, data.magicDamage - reduction.magicDamage);
    data.fixedDamage = std::max(0.f, data.fixedDamage - reduction.fixedDamage);
}

void Influence::Deliver(IController& target, DamageData& data, Blow& blow) {
    const Ref<::CharController> character = CharController();
    const bool dealsDamage = blow.event.IP5 != 0;
    if (dealsDamage) Reduce(target, data);
    InterActiveInfo hit = RecordOfBlow(*character, target, data, blow);

    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (battle && battle->invincible) {
        data.normalDamage = data.fixedDamage = data.magicDamage = 0;
        hit.m_iDamage = 0;
        hit.m_bShowDamageBoard = false;
    }
    const int damage = hit.m_iDamage;
    if (battle && battle->IsARAMmode()) AddWithinInt(hit.m_iDamage, LaneBonus(*battle, *character, target));
    target.InterAct(hit);

    AddWithinInt(blow.damage, damage);
    if (target.IsDead()) ++blow.kills;
    if (dealsDamage) {
        ++blow.hits;
        RaiseComboIfPlayers(object());
    }
    if (const auto rules = FightingBehavior::Manager::Instance(); rules && rules->RecordDamage)
        rules->RecordDamage(character, &target, damage);
    if (target.eICtrlType == EICtrlType::DObjects || target.eICtrlType == EICtrlType::CanBeAttackTrap) return;
    AddWithinInt(blow.stolenHP, FightingFomula::ComuteHeal(data.normalDamage, blow.attacker.ADLifeSteal()));
    AddWithinInt(blow.stolenHP, FightingFomula::ComuteHeal(data.magicDamage, blow.attacker.APLifeSteal()));
}

void Influence::RewardAttacker(const Blow& blow) {
    ::CharController& character = *CharController();
    CharacterAttribute& attributes = *character.CharAttr();
    if (attributes.HP() < 1) return;

    const bool isShown = character.eICtrlType == EICtrlType::Player;
    const int health = LimitedToInt(blow.stolenHP + std::int64_t{attributes.HPRecoverPerKill()} * blow.kills);
    const int mana = LimitedToInt(std::int64_t{attributes.MPRecoverPerKill()} * blow.kills);
    if (health >= 1) {
        character.SetHP(LimitedToInt(std::int64_t{attributes.HP()} + health));
        if (isShown) ShowHealNumber(health, object(), HealedGauge::HP);
    }
    if (mana >= 1) {
        attributes.SetMP(std::int64_t{attributes.MP()} + mana);
        if (isShown) ShowHealNumber(mana, object(), HealedGauge::MP);
    }
}

void Influence::CountBlow(int skillIndex, Blow& blow) {
    const bool isNormal = ::CharController::IsNormalAttack(skillIndex);
    if (isNormal && CharController()->eICtrlType == EICtrlType::Player)
        if (const Ref<PCController> hero = CharController().as<PCController>())
            hero->ChargingUC(UltraComboChargingType::NormalAttack, blow.damage);
    Record(isNormal ? RecordType::NormalDamage : RecordType::SkillDamage, blow.damage);
    Record(isNormal ? RecordType::NormalKill : RecordType::SkillKill, blow.kills);
    Record(isNormal ? RecordType::NormalHit : RecordType::SkillHit, blow.hits);

    for (const DamageData& data : blow.lists.damageDataMap.Values()) {
        DoAllActiveSpecialBuff(DoBuffTime::PreHit);
        if (data.critical) DoAllActiveSpecialBuff(DoBuffTime::PreCritical);
        blow.critical |= data.critical;
    }
    if (blow.critical) Record(RecordType::Critical, 0);
}
