#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/projectiles/ProjectileComponent.h"
#include "game/battle/contents/traps/TrapController.h"
#include "game/battle/flow/ZephMainController.h"

namespace {

/// One of the actors that qualify, each with the same chance. `count` becomes their number.
template<class P> Ref<IController> DrawAmong(std::initializer_list<const ActorList*> lists, int& count, P qualifies) {
    static List<IController*> candidates; // only keeps its room between draws
    candidates.clear();
    for (const ActorList* actors : lists)
        for (const Ref<IController>& actor : *actors)
            if (qualifies(actor)) candidates.add(actor.get());
    count = candidates.size();
    return count == 0 ? nullptr : Random::shared().pick(candidates);
}

bool IsFirstForTowers(const Ref<IController>& actor) {
    const Ref<CharController> character = actor.as<CharController>();
    return !character || character->IsTowerAttackFirst;
}

} // namespace

Ref<IController> ProjectileComponent::GetFollowTargetNearest() const {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (!m_pOwner || !battle) return nullptr;
    if (m_pOwner.as<TrapController>()) return battle->SelectTowerNearestEnemyTarget(*m_pOwner);
    const float range =
        battle->IsARAMmode() ? ZephMainController::C_ARAMLongAttackMaxRange : ZephMainController::AnyRange;
    return battle->SelectNearestEnemyCampTarget(*m_pOwner, true, range);
}

bool ProjectileComponent::MayFollow(const Ref<IController>& actor) const {
    if (!actor || !actor->CanInterAct() || (actor == m_LockTarget_old && actor == lastHitTarget)) return false;
    return !IsInvincibleCharacter(*actor);
}

Ref<IController> ProjectileComponent::GetRandomLiveTarget(const ActorList& actors, bool& hadChoice) const {
    int count = 0;
    const Ref<IController> drawn =
        DrawAmong({&actors}, count, [this](const Ref<IController>& actor) { return MayFollow(actor); });
    hadChoice = count > 1;
    return drawn;
}

Ref<IController> ProjectileComponent::GetRandomTargetInTowerRange(float range, bool checkAttackFirst,
                                                                  std::initializer_list<const ActorList*> lists) const {
    if (!m_pOwner) return nullptr;
    int count = 0;
    return DrawAmong(lists, count, [&](const Ref<IController>& actor) {
        return MayFollow(actor) && (!checkAttackFirst || IsFirstForTowers(actor)) &&
               distance(actor->Position(), m_pOwner->Position()) < range;
    });
}

Ref<IController> ProjectileComponent::GetFollowTargetRandomly() const {
    if (m_OwnerCamp == CampType::None) return nullptr;
    if (IsLaneBattle()) return DrawInLane();
    for (;;) {
        bool hadChoice = false;
        const Ref<IController> drawn = DrawAnywhere(hadChoice);
        if (!hadChoice || drawn != m_LockTarget_old) return drawn;
    }
}

Ref<IController> ProjectileComponent::DrawAnywhere(bool& hadChoice) const {
    const auto firstFrom = [&](std::initializer_list<const ActorList*> lists) -> Ref<IController> {
        for (const ActorList* actors : lists)
            if (const Ref<IController> drawn = GetRandomLiveTarget(*actors, hadChoice)) return drawn;
        return nullptr;
    };
    const ICtrlManager& all = BattleActors();
    if (m_OwnerCamp == CampType::EnemyCamp) return firstFrom({&all.FriendMinion(), &all.PcMinion(), &all.PCTeam});
    return firstFrom({&all.EnemyTeam(), &all.EnemyMinion(), &all.Monster(), &all.MonsterMinion(), &all.DObjects()});
}

// Heroes who have struck first near a tower, then the lane's minions, then any hero.
Ref<IController> ProjectileComponent::DrawInLane() const {
    using Lists = std::initializer_list<const ActorList*>;
    const float range = m_pOwner.as<TrapController>() ? ZephMainController::Instance()->GetTowerRange(m_OwnerCamp)
                                                      : ZephMainController::C_ARAMLongAttackMaxRange;
    const auto draw = [&](Lists heroes, Lists minions) {
        Ref<IController> drawn = GetRandomTargetInTowerRange(range, true, heroes);
        if (!drawn) drawn = GetRandomTargetInTowerRange(range, false, minions);
        return drawn ? drawn : GetRandomTargetInTowerRange(range, false, heroes);
    };
    const ICtrlManager& all = BattleActors();
    if (m_OwnerCamp == CampType::PcCamp)
        return draw({&all.EnemyTeam(), &all.EnemyMinion()}, {&all.Monster(), &all.MonsterMinion()});
    return draw({&all.PCTeam}, {&all.PCMonster(), &all.PCMonsterMinion(), &all.PcMinion(), &all.FriendMinion()});
}
