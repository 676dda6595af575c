#include "game/battle/combat/formulas/HitShape.h"

#include "game/battle/combat/formulas/FightingFomula.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/data/bsc/BscData.h"

namespace {

bool IsAllRound(float halfAngle) { return halfAngle == 180 || halfAngle == 360; }

bool LiesWithinAngle(Vec3 point, Vec3 center, Vec3 forward, float halfAngle) {
    return angleDegrees(forward, MathFormula::Flat(point - center)) <= halfAngle;
}

/// The two straight sides of a sector, as ways from its centre.
std::array<Vec3, 2> SidesOfSector(Vec3 forward, float radius, float halfAngle) {
    const Vec3 reach = forward.normalized() * radius;
    return {FightingFomula::Turned(reach, halfAngle), FightingFomula::Turned(reach, -halfAngle)};
}

} // namespace

bool HitCircle::InArea(Vec3 point) const {
    const Vec3 way = MathFormula::Flat(point - center);
    return way.lengthSquared() < radius * radius && angleDegrees(forward, way) < angle;
}

HitRect::HitRect(Vec3 start, Vec3 forward, float halfWidth, float length)
    : vA(start + cross(forward, Vec3::up) * halfWidth), vB(start - cross(forward, Vec3::up) * halfWidth),
      vC(vB + forward * length), vD(vA + forward * length) {}

bool HitRect::InArea(Vec3 point) const {
    return GroundTests::IsInTriangle(vA, vB, vC, point) || GroundTests::IsInTriangle(vC, vD, vA, point);
}

bool HitShape::InArea(Vec3 point) const {
    return std::visit([point](const auto& shape) { return shape.InArea(point); }, form);
}

Vec3 FightingFomula::AreaCenter(Vec3 position, Vec3 forward, Vec3 right, float bodySize, const BscFrameData& event) {
    return MathFormula::Flat(position + (forward * event.FP2 + right * event.FP1) * bodySize);
}

HitShape FightingFomula::CreateHitShape(Vec3 center, Vec3 forward, Vec3 right, float bodySize,
                                        const BscFrameData& event, float min, float add) {
    const Vec3 start = AreaCenter(center, forward, right, bodySize, event);
    const Vec3 direction = Turned(forward, event.FP3);
    const float reach = event.FP5 * bodySize;
    if (event.IP1 == SectorArea)
        return HitCircle(start, direction, add * 0.5f + std::max(min * 0.5f, reach), event.FP4);
    if (event.IP1 != RectangleArea) return {};

    // Half of what the strip grows by goes behind it.
    const float length = std::max(min, reach) + add;
    const float halfWidth = std::max(min * 0.5f, event.FP4 * bodySize) + add * 0.5f;
    return HitRect(start - forward * ((length - reach) * 0.5f), direction, halfWidth, length);
}

HitShape FightingFomula::CreateFlyItemHitShape(Vec3 center, Vec3 forward, const BscFrameData& event, float min,
                                               float add) {
    const Vec3 start = center + forward * event.FP10;
    if (event.IP1 == SectorArea) return HitCircle(start, forward, std::max(min * 0.5f, event.FP5) + add, event.FP4);
    if (event.IP1 != RectangleArea) return {};
    return HitRect(start, forward, std::max(min, event.FP4) + add, std::max(min, event.FP5) + add);
}

// A circle that overlaps the sector's whole disc either has its centre within the angle, or is cut by one of the sides.
bool FightingFomula::SectorToCircle(Vec3 forward, Vec3 center, float radius, float halfAngle, Vec3 circle,
                                    float circleRadius) {
    if (!CircleToCircle(center, radius, circle, circleRadius)) return false;
    if (IsAllRound(halfAngle) || LiesWithinAngle(circle, center, forward, halfAngle)) return true;
    for (const Vec3 side : SidesOfSector(forward, radius, halfAngle))
        if (LineToCircle(side, MathFormula::Flat(center - circle), circleRadius)) return true;
    return false;
}

// This errs on the attacker's side: once the box touches the whole disc, a corner within the angle counts however far
// away it is.
bool FightingFomula::SectorToRectangle(Vec3 forward, Vec3 center, float radius, float halfAngle, const Rectangle& box) {
    if (!Rectangle::RectangleToCircle(box, center, radius)) return false;
    if (IsAllRound(halfAngle) || box.lastTimeInsidePoints != Rectangle::NotInside) return true;
    for (const Vec3 corner : box.WorldVertices())
        if (LiesWithinAngle(corner, center, forward, halfAngle)) return true;
    if (LiesWithinAngle(box.Position(), center, forward, halfAngle)) return true;
    for (const Vec3 side : SidesOfSector(forward, radius, halfAngle))
        if (EdgeIntersectionCheck(center, side, box)) return true;
    return false;
}

bool FightingFomula::SectorToRectangle(Vec3 forward, Vec3 center, float radius, float halfAngle,
                                       const CollisionShape& box) {
    return SectorToRectangle(forward, center, radius, halfAngle, box.Rectangle());
}

bool FightingFomula::intersection(const Rectangle& box, const CollisionShape& shape) {
    if (shape.shapeType == ShapeTypes::Box) return Rectangle::RectangleToRectangle(box, shape.Rectangle());
    return Rectangle::RectangleToCircle(box, shape.Owner()->position(), shape.Radius);
}
