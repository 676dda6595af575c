#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/formulas/FightingFomula.h"
#include "game/battle/combat/influence/Blow.h"
#include "game/battle/combat/skills/FightEffect.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/data/bsc/BscData.h"

namespace {

/// Whom a target type means.
enum class TargetSide { nobody, opponents, itself, ownHeroes, ownMinions };

TargetSide SideOfTargetType(int targetType) {
    using enum TargetSide;
    static constexpr TargetSide sides[] = {opponents, itself, ownHeroes, itself, ownHeroes, ownMinions, ownMinions};
    return targetType >= 0 && targetType < std::ssize(sides) ? sides[targetType] : nobody;
}

} // namespace

bool Influence::IsUseBscArea(int targetType) {
    return targetType == 0 || targetType == 3 || targetType == 4 || targetType == 6;
}

std::span<const Influence::ETargetsType> Influence::GetETargetsTypes(int targetType, CampType camp) {
    using enum ETargetsType;
    using Kinds = std::span<const ETargetsType>;
    static constexpr ETargetsType self[] = {Self};
    static constexpr ETargetsType playersOpponents[] = {Monster, MonsterMinion, DObject, CanBeAttackTrap,
                                                        Enemy,   EnemyMinion,   Mine};
    static constexpr ETargetsType enemysOpponents[] = {DObject,  CanBeAttackTrap, PCMonster,    PCMonsterMinion, Player,
                                                       PCMinion, Friend,          FriendMinion, TutorialActor,   Mine};
    static constexpr ETargetsType playersHeroes[] = {Player, Friend}, enemysHeroes[] = {Monster, Enemy};
    static constexpr ETargetsType playersMinions[] = {PCMinion, FriendMinion, PCMonsterMinion};
    static constexpr ETargetsType enemysMinions[] = {MonsterMinion, EnemyMinion};

    const auto byCamp = [camp](Kinds players, Kinds enemys) {
        return camp == CampType::PcCamp ? players : camp == CampType::EnemyCamp ? enemys : Kinds();
    };
    switch (SideOfTargetType(targetType)) {
    case TargetSide::opponents: return byCamp(playersOpponents, enemysOpponents);
    case TargetSide::itself: return self;
    case TargetSide::ownHeroes: return byCamp(playersHeroes, enemysHeroes);
    case TargetSide::ownMinions: return byCamp(playersMinions, enemysMinions);
    default: return {};
    }
}

std::span<const Influence::ETargetsType> Influence::GetETargetsTypes(int targetType) {
    return GetETargetsTypes(targetType, CharController()->Camp());
}

const ActorList& Influence::Self() {
    if (_Self.empty()) _Self.add(CharController());
    return _Self;
}

const ActorList& Influence::EGetTargets(ETargetsType kind) {
    using enum EICtrlType;
    static constexpr EICtrlType listed[] = {
        None,   Monster,      MonsterMinion, DObjects,    CanBeAttackTrap, PCMonster, PCMonsterMinion, Player, PCMinion,
        Friend, FriendMinion, Enemy,         EnemyMinion, TutorialActor,   Mine};
    static_assert(std::size(listed) == BlowScratch::KindCount);
    static const ActorList nobody;
    if (kind < ETargetsType::Self || kind >= ETargetsType::Count) return nobody;
    return kind == ETargetsType::Self ? Self() : BattleActors().OfKind(listed[static_cast<int>(kind)]);
}

Ref<IController> Influence::GetNearestTarget(ZephMainController& battle, int targetType, IController& actor) {
    switch (SideOfTargetType(targetType)) {
    case TargetSide::opponents: return battle.SelectNearestEnemyCampTarget(actor, false, ZephMainController::AnyRange);
    case TargetSide::itself: return &actor;
    case TargetSide::ownHeroes: return battle.SelectNearestSameCampTarget(actor);
    case TargetSide::ownMinions: return battle.SelectNearestSameCampMinion(actor);
    default: return nullptr;
    }
}

bool Influence::GetSkillTarget(const FightEffect& effect, Blow& blow) {
    ActorList& targets = blow.lists.targets;
    targets.clear();
    if (blow.event.isFlyItem) {
        if (blow.flyItemTargets) targets.append(*blow.flyItemTargets);
        return true;
    }
    const std::span<const ETargetsType> kinds = GetETargetsTypes(effect.TargetType());
    for (const ETargetsType kind : kinds)
        targets.append(IsUseBscArea(effect.TargetType()) ? GetSkillTarget_(kind, blow) : EGetTargets(kind));
    return !kinds.empty();
}

const ActorList& Influence::GetSkillTarget_(ETargetsType kind, Blow& blow) {
    ActorList& found = blow.lists.inArea[static_cast<int>(kind)];
    if (!std::exchange(blow.lists.alreadySelected[static_cast<int>(kind)], true))
        FightingFomula::SelectTargets(blow.place, CharController()->CharAttr()->BodySize(), blow.event,
                                      EGetTargets(kind), found);
    return found;
}
