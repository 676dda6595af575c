#include "engine/physics/Collider.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/formulas/FightingFomula.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/Grid.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/data/bsc/BscData.h"
#include "game/foundation/logging/DebugFight.h"

namespace {

// The two forms of an area answer the same questions, so that one search serves both. Nothing of an area lies farther
// than `reach` from its `center`.

struct SectorSearch {
    SectorSearch(Vec3 center, Vec3 forward, Vec3 extend, float halfAngle)
        : center(MathFormula::Flat(center)), forward(forward), reach(extend.length()),
          halfAngle(HitCircle::FullIfNone(halfAngle)) {}

    bool Touches(Vec3 circle, float radius) const {
        return FightingFomula::SectorToCircle(forward, center, reach, halfAngle, circle, radius);
    }
    bool Touches(const Rectangle& box) const {
        return FightingFomula::SectorToRectangle(forward, center, reach, halfAngle, box);
    }
    bool Touches(const CollisionShape& box) const { return Touches(box.Rectangle()); }

    Vec3 center, forward;
    float reach, halfAngle;
};

struct StripSearch {
    StripSearch(Vec3 start, Vec3 forward, Vec3 extend) : center(MathFormula::Flat(start)), reach(extend.length()) {
        if (MathFormula::IsSamePoint(forward, {})) forward = Vec3::forward;
        strip = {center + forward * (extend.z * 0.5f), 2 * extend.x, extend.z, GroundTests::GetAngle(forward)};
    }

    bool Touches(Vec3 circle, float radius) const { return Rectangle::RectangleToCircle(strip, circle, radius); }
    bool Touches(const Rectangle& box) const { return Rectangle::RectangleToRectangle(strip, box); }
    bool Touches(const CollisionShape& shape) const { return FightingFomula::intersection(strip, shape); }

    Vec3 center;
    float reach;
    Rectangle strip;
};

struct SearchRules {
    bool useFlyitemCollider = false;
    bool roundsPlayersHero = true;
};

template<class Area> bool MayReach(const Area& area, Vec3 position, float size) {
    return MathFormula::Magnitude2D(area.center, position) <= area.reach + size;
}

/// Notes every collider that is struck, since the hit's effect will be shown on one of them.
template<class Area> bool StrikesBoss(const Area& area, CharController& boss) {
    const int before = boss.SettedColliders.size();
    for (const Ref<Collider>& collider : boss.BOSSColliders) {
        const Vec3 position = collider->object().position(), size = collider->worldBounds().size();
        if (MayReach(area, position, size.length() * 0.5f) &&
            area.Touches(Rectangle(position, size.x, size.z, collider->object().euler().y)))
            boss.SettedColliders.add(collider);
    }
    return boss.SettedColliders.size() > before;
}

template<class Area> bool Strikes(const Area& area, IController& actor, SearchRules rules) {
    if (auto* character = dynamic_cast<CharController*>(&actor); character && !character->BOSSColliders.empty())
        return StrikesBoss(area, *character);

    const Vec3 position = actor.VantorTransform()->position();
    if (actor.ShapeType() == ShapeTypes::Box)
        return MayReach(area, position, actor.BoxSize().length() * 0.5f) && area.Touches(*actor.Shape());
    const float radius = rules.useFlyitemCollider ? actor.WorldBossFlyItemColliderRadius() : actor.ColliderRadius();
    return MayReach(area, position, radius) && area.Touches(position, radius);
}

/// Some motions give the player's hero a box, and a blow that is aimed at the hero ends that.
void RoundIfPlayersHero(IController& actor) {
    if (actor.ShapeType() == ShapeTypes::Circle) return;
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (battle && battle->MainPC() == &actor) actor.Shape()->shapeType = ShapeTypes::Circle;
}

template<class Area>
void CollectIn(const Area& area, FightingFomula::ActorLists lists, SearchRules rules, ActorList& output) {
    for (const ActorList* candidates : lists) {
        for (const Ref<IController>& actor : *candidates) {
            if (!actor || !actor->CanInterAct() || IsInvincibleCharacter(*actor)) continue;
            if (rules.roundsPlayersHero) RoundIfPlayersHero(*actor);
            if (Strikes(area, *actor, rules)) output.add(actor);
        }
    }
}

} // namespace

void FightingFomula::SelectTargets(const Ref<SceneObject>& attacker, float bodySize, const BscFrameData& event,
                                   const ActorList& candidates, ActorList& output) {
    if (!attacker) return DebugFight::LogError("pAttacker = null, bsc.sp2 = ", event.SP2);
    if (candidates.empty()) return;
    const Vec3 center = AreaCenter(attacker->position(), attacker->forward(), attacker->right(), bodySize, event);
    const Vec3 direction = Turned(attacker->forward(), event.FP3);
    const float reach = event.FP5 * bodySize;
    if (event.IP1 == RectangleArea)
        CollectTargetBySquare_NoGC(center, direction, {event.FP4 * bodySize, 0, reach}, candidates, output);
    if (event.IP1 == SectorArea)
        CollectTargetByCircle_NoGC(center, direction, {reach, 0, 0}, event.FP4, candidates, output, true);
}

List<Vec3> FightingFomula::SelectTargets(const SceneObject& attacker, float bodySize, const BscFrameData& event,
                                         GridSystem& grid, int zone) {
    const Vec3 center = AreaCenter(attacker.position(), attacker.forward(), attacker.right(), bodySize, event);
    const Vec3 direction = Turned(attacker.forward(), event.FP3);
    const float halfWidth = event.FP4 * bodySize, length = event.FP5 * bodySize;

    List<Vec3> places;
    const auto collect = [&](const HitShape& area, float reach) {
        for (const Vec3 place : grid.GetCubeIncludePositionsInCurrentZone(GetBounds(center, reach), zone))
            if (area.InArea(place)) places.add(place);
    };
    if (event.IP1 == RectangleArea)
        collect(HitRect(center, direction, halfWidth, length), Vec2{halfWidth, length}.length());
    if (event.IP1 == SectorArea) collect(HitCircle(center, direction, length, event.FP4), length);
    if (const Grid* cell = grid.GetGrid(center); places.empty() && cell && cell->zone == zone) places.add(center);
    return places;
}

void FightingFomula::SelectTargetsByFlyItem(const SceneObject& projectile, Vec3 forward, float centreOffset,
                                            int rangeType, float angleOrWidth, float radiusOrHeight,
                                            ActorLists candidates, ActorList& output) {
    const Vec3 center = MathFormula::Flat(projectile.position()) + forward.normalized() * centreOffset;
    if (rangeType == RectangleArea)
        CollectIn(StripSearch(center, forward, {angleOrWidth, 0, radiusOrHeight}), candidates,
                  {.useFlyitemCollider = true}, output);
    if (rangeType == SectorArea)
        CollectIn(SectorSearch(center, forward, {radiusOrHeight, 0, 0}, angleOrWidth), candidates,
                  {.useFlyitemCollider = true, .roundsPlayersHero = false}, output);
}

void FightingFomula::CollectTargetByCircle_NoGC(Vec3 center, Vec3 forward, Vec3 extend, float halfAngle,
                                                const ActorList& candidates, ActorList& output, bool resetTargetShape) {
    CollectIn(SectorSearch(center, forward, extend, halfAngle), {&candidates}, {.roundsPlayersHero = resetTargetShape},
              output);
}

ActorList FightingFomula::CollectTargetByCircle(Vec3 center, Vec3 forward, Vec3 extend, float halfAngle,
                                                bool useFlyitemCollider, ActorLists candidates) {
    ActorList found;
    CollectIn(SectorSearch(center, forward, extend, halfAngle), candidates,
              {.useFlyitemCollider = useFlyitemCollider, .roundsPlayersHero = false}, found);
    return found;
}

bool FightingFomula::CollectTargetByCircle(Vec3 center, float radius, IController& actor) {
    if (actor.ShapeType() == ShapeTypes::Box)
        return Rectangle::CircleToRectangle(center, radius, actor.Shape()->Rectangle());
    return distance(center, actor.VantorTransform()->position()) <= actor.ColliderRadius() + radius;
}

void FightingFomula::CollectTargetBySquare_NoGC(Vec3 center, Vec3 forward, Vec3 extend, const ActorList& candidates,
                                                ActorList& output) {
    CollectIn(StripSearch(center, forward, extend), {&candidates}, {}, output);
}

ActorList FightingFomula::CollectTargetBySquare(Vec3 center, Vec3 forward, Vec3 extend, bool useFlyitemCollider,
                                                ActorLists candidates) {
    ActorList found;
    CollectIn(StripSearch(center, forward, extend), candidates, {.useFlyitemCollider = useFlyitemCollider}, found);
    return found;
}
