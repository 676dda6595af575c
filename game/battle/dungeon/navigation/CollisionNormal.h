#pragma once
#include "game/battle/dungeon/navigation/ShapeTypes.h"
#include "game/foundation/Engine.h"

class CollisionShape;
class IController;

/// A contact of a walker with an obstacle: which way it is pushed, and by what. The grid finds the contacts, and the
/// walker's `MovableCharacter` bends its move along them.
struct CollisionNormal {
    CollisionNormal() = default;
    CollisionNormal(Vec3 push, ShapeTypes form, GameObjectType kind, const Ref<SceneObject>& obstacle, Vec3 position);
    CollisionNormal(Vec3 push, const CollisionShape& shape, Vec3 position);

    /// Keeps one contact for each obstacle: the rule for boxes.
    static void UpdateContainsOrAddNew(List<CollisionNormal>& contacts, const Ref<SceneObject>& obstacle,
                                       const CollisionNormal& contact);
    /// Keeps one contact for each obstacle and direction: the rule for circles.
    static void AddCircleTypeBlockNormal(List<CollisionNormal>& contacts, const CollisionNormal& contact);

    friend bool operator==(const CollisionNormal& a, const CollisionNormal& b) { return a.ID == b.ID; }

    static inline unsigned IDCount = 0;

    unsigned ID = 0;
    /// Where the walker stood, at height 0.
    Vec3 collisionPos;
    /// From the obstacle toward the walker, level; and the same at length 1, unless it is zero.
    Vec3 normal, normalizdNormal;
    ShapeTypes type = ShapeTypes::Circle;
    GameObjectType objectType = GameObjectType::SceneObjects;
    /// Nothing for a step in the ground that is too high.
    Ref<SceneObject> collisionObject;
    /// Nothing for scenery.
    Ref<IController> intersectedCtrl;
};
