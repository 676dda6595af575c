#include "game/battle/characters/actors/IController.h"

#include "engine/physics/Colliders.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/Grid.h"

DESCRIBE_ENUM(CampType, None, PcCamp, EnemyCamp)
DESCRIBE_ENUM(EICtrlType, None, Monster, MonsterMinion, DObjects, Chest, Treasure, Trap, CanBeAttackTrap, PCMonster,
              PCMonsterMinion, Player, PCMinion, Friend, FriendMinion, Enemy, EnemyMinion, TutorialActor, Mine)
DESCRIBE(IController, ("private"), eICtrlType, AramRoadNumber, Target, networking, _Camp, _CanInterAct)

namespace {

bool CanBeWalkedTo(const Grid* cell, const Grid& start) { return cell && cell->IsEmpty() && cell->zone == start.zone; }

/// The first of equally near cells wins.
Grid* NearestWalkable(const Grid& start, const List<Grid*>& cells) {
    Grid* nearest = nullptr;
    float least = 0;
    for (Grid* cell : cells) {
        if (!CanBeWalkedTo(cell, start)) continue;
        const float distance = (cell->PathFindPos() - start.Bound().center()).lengthSquared();
        if (nearest && distance >= least) continue;
        nearest = cell;
        least = distance;
    }
    return nearest;
}

} // namespace

Ref<SceneObject> IController::VantorTransform() { return &object(); }
Ref<Influence> IController::Influence() { return nullptr; }
Ref<CharacterAttribute> IController::CharAttr() { return nullptr; }
Ref<CollisionShape> IController::Shape() { return nullptr; }
Ref<HUDPoolObject> IController::HUDObject() { return nullptr; }
void IController::SetHUDObject(const Ref<HUDPoolObject>&) {}

ShapeTypes IController::ShapeType() {
    const Ref<CollisionShape> shape = Shape();
    return shape ? shape->shapeType : ShapeTypes::Circle;
}

Vec3 IController::Position() { return object().position(); }
void IController::SetPosition(Vec3 position) { object().setPosition(position); }
Vec3 IController::Face() { return object().forward(); }

void IController::SetFace(Vec3 direction) {
    if (direction != Vec3()) object().setRotation(Quat::lookingAlong(direction));
}

Vec3 IController::BoxSize() {
    const Ref<BoxCollider> box = object().get<BoxCollider>();
    return box ? box->size : Vec3();
}

Ref<SceneObject> IController::TGP() { return nullptr; }
Ref<SceneObject> IController::BTGP() { return nullptr; }
void IController::SetBTGP(const Ref<SceneObject>&) {}

Vec3 IController::FindTargetPosition(IController&) { return Position(); }
Vec3 IController::TargetPosition(IController&) { return Position(); }
Grid* IController::GetPathFindNearsetGrid(const Grid*) { return nullptr; }
Grid* IController::GetPathFindRandomGrid(const Grid*) { return nullptr; }

bool IController::TryGetScore(FightingBehavior::ARAM&, const Ref<IController>&, int& score) {
    score = 0;
    return false;
}

Grid* IController::GetPathFindNearsetGrid_(const Grid* start, const List<Grid*>& inside, const List<Grid*>& outside) {
    if (!start) return nullptr;
    Grid* const nearest = NearestWalkable(*start, inside);
    return nearest ? nearest : NearestWalkable(*start, outside);
}

// The draw is over the number of walkable cells, but names a place in the whole list: a cell that follows blocked ones
// is picked more often.
Grid* IController::GetPathFindRandomGrid_(const Grid* start, const List<Grid*>& inside) {
    const auto isWalkable = [start](const Grid* cell) { return start && CanBeWalkedTo(cell, *start); };
    const int walkable = std::ranges::count_if(inside, isWalkable);
    if (walkable == 0) return nullptr;
    return *std::find_if(inside.begin() + Random::shared().range(0, walkable), inside.end(), isWalkable);
}
