#include "game/battle/dungeon/navigation/CollisionNormal.h"

#include "game/battle/dungeon/navigation/CollisionShape.h"

namespace {

template<class F> void ReplaceOrAdd(List<CollisionNormal>& contacts, const CollisionNormal& contact, F isReplaced) {
    if (CollisionNormal* old = contacts.findIf(isReplaced)) *old = contact;
    else contacts.add(contact);
}

} // namespace

CollisionNormal::CollisionNormal(Vec3 push, ShapeTypes form, GameObjectType kind, const Ref<SceneObject>& obstacle,
                                 Vec3 position)
    : ID(IDCount++), collisionPos(MathFormula::Flat(position)), normal(MathFormula::Flat(push)),
      normalizdNormal(normal.normalized()), type(form), objectType(kind), collisionObject(obstacle) {}

CollisionNormal::CollisionNormal(Vec3 push, const CollisionShape& shape, Vec3 position)
    : CollisionNormal(push, shape.shapeType, shape.gameObjectType, shape.Owner(), position) {
    intersectedCtrl = shape.m_Ctrl;
}

void CollisionNormal::UpdateContainsOrAddNew(List<CollisionNormal>& contacts, const Ref<SceneObject>& obstacle,
                                             const CollisionNormal& contact) {
    ReplaceOrAdd(contacts, contact, [&](const CollisionNormal& old) { return old.collisionObject == obstacle; });
}

void CollisionNormal::AddCircleTypeBlockNormal(List<CollisionNormal>& contacts, const CollisionNormal& contact) {
    ReplaceOrAdd(contacts, contact, [&](const CollisionNormal& old) {
        return old.collisionObject == contact.collisionObject &&
               MathFormula::IsSamePoint(old.normalizdNormal, contact.normalizdNormal);
    });
}
