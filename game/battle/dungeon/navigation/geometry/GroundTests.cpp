#include "game/battle/dungeon/navigation/geometry/GroundTests.h"

namespace {

/// The share of the way at which a segment first meets a circle's outline.
std::optional<float> ShareToCircle(Vec2 way, Vec2 centerToStart, float radius) {
    // |centerToStart + t * way| == radius is the quadratic a t² + b t + c == 0. Its roots are the way in and out.
    const float a = dot(way, way), b = 2 * dot(centerToStart, way);
    const float c = dot(centerToStart, centerToStart) - radius * radius;
    const float discriminant = b * b - 4 * a * c;
    if (discriminant < 0 || a == 0) return std::nullopt;
    const float root = std::sqrt(discriminant);
    for (const float share : {(-b - root) / (2 * a), (-b + root) / (2 * a)})
        if (share >= 0 && share <= 1) return share;
    return std::nullopt;
}

bool IsLeftOrOn(Vec3 from, Vec3 to, Vec3 point) { return GroundTests::ComputeTriangleArea_(from, to, point) <= 0; }

} // namespace

bool GroundTests::CircleToCircle(Vec3 a, float radiusA, Vec3 b, float radiusB, Vec3& normal) {
    normal = {a.x - b.x, normal.y, a.z - b.z};
    if (MathFormula::SqrMagnitude2D(a, b) > 1) normal = normal.normalized();
    return CircleToCircle(a, radiusA, b, radiusB);
}

bool GroundTests::LineToCircle(Vec3 way, Vec3 centerToStart, float radius) {
    return ShareToCircle(MathFormula::OnPlane(way), MathFormula::OnPlane(centerToStart), radius).has_value();
}

bool GroundTests::LineToCircle(Vec3 start, Vec3 end, Vec3 centerToStart, float radius, Vec3& crossing) {
    const auto share = ShareToCircle(MathFormula::OnPlane(end - start), MathFormula::OnPlane(centerToStart), radius);
    if (share) crossing = start + MathFormula::Flat(end - start) * *share;
    return share.has_value();
}

bool GroundTests::EdgeIntersectionCheck(Vec3 start, Vec3 way, const Rectangle& box, Vec3& normal, Vec3& crossing) {
    const int face = box.FirstFaceCrossed(start, start + way);
    if (face < 0) return false;
    normal = box.GetWorldNormal(face);
    crossing = box.CrossingWithFace(start, start + way, face);
    return true;
}

float GroundTests::GetAngle(Vec3 forward) {
    const float degrees = angleDegrees(Vec3::forward, MathFormula::Flat(forward));
    return forward.x >= 0 ? degrees : -degrees;
}

bool GroundTests::IsInTriangle(Vec3 a, Vec3 b, Vec3 c, Vec3 point) {
    return IsLeftOrOn(a, b, point) && IsLeftOrOn(b, c, point) && IsLeftOrOn(c, a, point);
}

bool GroundTests::IsInsideSquare(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Vec3 point) {
    return IsLeftOrOn(a, b, point) && IsLeftOrOn(b, c, point) && IsLeftOrOn(c, d, point) && IsLeftOrOn(d, a, point);
}
