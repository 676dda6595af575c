// Bends a direction along the obstacles that it meets.
//
// For one contact the ground is turned until the contact's normal lies along an axis. The part of the direction that
// leads into the obstacle is then a single coordinate, which is set to 0, and the ground is turned back. One who walks
// at a wall at 45 degrees thus keeps cos 45° of the speed, along the wall.
//
// Several contacts are applied one after the other. That fails in a sharp corner, where the slide along one wall leads
// into the other, so such pairs are first tested as one wall that lies across the corner.
#include "game/battle/characters/actors/MovableCharacter.h"

namespace {

/// A slide whose squared length is below this share of the move speed would be a mere tremble.
constexpr float leastSlideShare = 0.02f;
/// Two normals that are this far apart make a corner.
constexpr float cornerFromDegrees = 100, cornerToDegrees = 178;
constexpr float axisTolerance = 0.001f;
/// A box holds one who heads away within this angle of its normal.
constexpr float heldByBoxDegrees = 30;

/// An obstacle with several contacts is paired by the first of them only.
bool IsFirstOfItsObstacle(const MovableCharacter::Contacts& contacts, int first, int index) {
    for (int i = first; i < index; ++i)
        if (contacts[i].collisionObject == contacts[index].collisionObject) return false;
    return true;
}

bool IsCaughtInCorner(Vec3 direction, const MovableCharacter::Contacts& contacts, int index, float leastSquared) {
    const CollisionNormal& one = contacts[index];
    for (int i = index + 1; i < contacts.size(); ++i) {
        const CollisionNormal& other = contacts[i];
        if (other.collisionObject == one.collisionObject || !IsFirstOfItsObstacle(contacts, index + 1, i)) continue;
        const float angle = angleDegrees(one.normal, other.normal);
        if (angle <= cornerFromDegrees || angle >= cornerToDegrees) continue;
        const Vec3 slide = MovableCharacter::calculateSingleDetection(direction, one.normal + other.normal, one.type);
        if (slide.lengthSquared() < leastSquared) return true;
    }
    return false;
}

} // namespace

Vec3 MovableCharacter::collisionDetection(Vec3 direction, const Contacts& contacts, float moveSpeed) {
    const float leastSquared = moveSpeed * leastSlideShare;
    for (int i = 0; i < contacts.size(); ++i) {
        if (IsCaughtInCorner(direction, contacts, i, leastSquared)) return {};
        direction = calculateSingleDetection(direction, contacts[i].normal, contacts[i].type);
        if (direction.lengthSquared() < leastSquared) return {};
    }
    return direction;
}

Vec3 MovableCharacter::calculateSingleDetection(Vec3 direction, Vec3 normal, ShapeTypes form) {
    // An angle between two vectors has no sign. The one to the forward axis is the right turn for normals on one side
    // of that axis, and the one to the backward axis for those on the other.
    for (const Vec3 axis : {Vec3::forward, -Vec3::forward, -Vec3::up}) {
        const Matrix2x2 turn(angleDegrees(axis, normal));
        const Vec3 turnedNormal = turn.RotateXZ(normal);
        if (NormalSaveCheck(turnedNormal))
            return turn.TransposeRotateXZ(minusVec(turn.RotateXZ(direction), turnedNormal, form == ShapeTypes::Box));
    }
    return {};
}

bool MovableCharacter::NormalSaveCheck(Vec3 normal) {
    return std::abs(normal.x) <= axisTolerance || std::abs(normal.z) <= axisTolerance;
}

Vec3 MovableCharacter::minusVec(Vec3 direction, Vec3 normal, bool isBox) {
    float Vec3::* const axis = std::abs(normal.x) > axisTolerance ? &Vec3::x : &Vec3::z;
    const float push = normal.*axis;
    if (std::abs(push) <= axisTolerance) return direction;

    if (direction.*axis * push < 0) direction.*axis = 0;
    else if (isBox && (push < 0 || direction.*axis > axisTolerance) &&
             angleDegrees(direction, normal) < heldByBoxDegrees)
        return {};
    return direction;
}
