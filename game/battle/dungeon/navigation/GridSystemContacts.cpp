/*
 * Tests a moving circle or rectangle against the collision shapes on the cells around it.
 * `ShapesAround` gathers them in the shared list `testShapes`, which the next call overwrites.
 * `CollisionCheck` stops at the first hit, while `GetCollisionNormals` lets `NoteContacts` ask
 * `PushOnCircle` or `PushOnBox` for a direction and adds the contacts to the caller's list.
 */
#include "game/battle/characters/actors/IController.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/navigation/geometry/GroundTests.h"

namespace {

float RadiusOrDefault(float radius) { return radius == 0 ? 0.5f : radius; }

/// Notes a contact with each shape for which `findPush` answers a direction; true when one of them blocks the way.
template<class F>
bool NoteContacts(const List<CollisionShape*>& shapes, Vec3 position, List<CollisionNormal>& contacts, F findPush) {
    bool isBlocked = false;
    for (const CollisionShape* shape : shapes) {
        if (shape->m_Ctrl && shape->m_Ctrl->IsDead()) continue;
        const std::optional<Vec3> push = findPush(*shape);
        if (!push) continue;
        const CollisionNormal contact(*push, *shape, position);
        if (shape->shapeType == ShapeTypes::Box)
            CollisionNormal::UpdateContainsOrAddNew(contacts, shape->Owner(), contact);
        else CollisionNormal::AddCircleTypeBlockNormal(contacts, contact);
        // There is no early return, so contacts after the first blocking shape are still noted. A
        // shape that doesn't block leaves its contact as well, so false doesn't mean that nothing
        // was touched.
        isBlocked |= CollisionShape::HaveCollision(shape->gameObjectType);
    }
    return isBlocked;
}

std::optional<Vec3> PushOnCircle(const CollisionShape& shape, Vec3 center, float radius) {
    Vec3 push;
    if (shape.shapeType == ShapeTypes::Box) {
        if (Rectangle::CircleToRectangle(center, radius, shape.Rectangle(), push)) return shape.NormalCheck(push);
    } else if (GroundTests::CircleToCircle(center, radius, shape.Owner()->position(), shape.Radius, push)) {
        return push;
    }
    return std::nullopt;
}

std::optional<Vec3> PushOnBox(const CollisionShape& shape, const Rectangle& mover) {
    if (shape.shapeType == ShapeTypes::Box) {
        Vec3 push;
        if (Rectangle::RectangleToRectangle(mover, shape.Rectangle(), push)) return shape.NormalCheck(push);
    } else if (shape.intersection(mover)) {
        // `intersection` tells no direction here, so the push leads from the shape's owner to the
        // mover, flattened.
        return shape.NormalCheck(MathFormula::Flat(mover.Position() - shape.Owner()->position()));
    }
    return std::nullopt;
}

} // namespace

/// Each shape once, however many of the cells it lies on.
const List<CollisionShape*>& GridSystem::ShapesAround(Vec3 center, float reach) {
    testShapes.clear();
    ForEachCellIn(GroundTests::GetBounds(center, reach), [this](const Grid& cell) {
        for (const Ref<CollisionShape>& shape : cell.m_Shapes)
            if (shape && !testShapes.contains(shape.get())) testShapes.add(shape.get());
    });
    return testShapes;
}

bool GridSystem::CollisionCheck(Vec3 center, float radius) {
    // Replaced before both uses, so that the search and the test agree on the size.
    radius = RadiusOrDefault(radius);
    return std::ranges::any_of(ShapesAround(center, radius), [&](const CollisionShape* shape) {
        // A shape without a character counts as not alive and is tested, while those of living
        // characters are passed over.
        const bool isAlive = shape->m_Ctrl && !shape->m_Ctrl->IsDead();
        return !isAlive && CollisionShape::HaveCollision(shape->gameObjectType) && shape->intersection(center, radius);
    });
}

bool GridSystem::GetCollisionNormals(Vec3 center, float radius, List<CollisionNormal>& contacts) {
    radius = RadiusOrDefault(radius);
    return NoteContacts(ShapesAround(center, radius), center, contacts,
                        [&](const CollisionShape& shape) { return PushOnCircle(shape, center, radius); });
}

bool GridSystem::GetCollisionNormals(const Rectangle& mover, Vec3 /*direction*/, List<CollisionNormal>& contacts) {
    // The longer side serves as reach, which covers the mover at any angle: one of 4 by 2 has its
    // corners about 2.24 from its centre.
    return NoteContacts(ShapesAround(mover.Position(), std::max(mover.Width, mover.Height)), mover.Position(), contacts,
                        [&](const CollisionShape& shape) { return PushOnBox(shape, mover); });
}
