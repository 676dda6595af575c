#pragma once
#include "game/battle/dungeon/navigation/geometry/Rectangle.h"

/// Circles, segments and polygons on the ground plane: the geometry that `FightingFomula` offers beside its damage
/// formulas. Heights are ignored. What is handed back by reference stays as it was when nothing is met, unless said.
class GroundTests {
public:
    /// Touching counts.
    static bool FirstCheckCircleIntersection(Vec3 center1, float radius1, Vec3 center2, float radius2) {
        return MathFormula::Magnitude2D(center1, center2) <= radius1 + radius2;
    }
    /// Touching doesn't count.
    static bool CircleToCircle(Vec3 a, float radiusA, Vec3 b, float radiusB) {
        return MathFormula::SqrMagnitude2D(a, b) < (radiusA + radiusB) * (radiusA + radiusB);
    }
    /// Always writes the way from `b` to `a` into x and z of `normal`, and cuts it to length 1 when it is longer.
    static bool CircleToCircle(Vec3 a, float radiusA, Vec3 b, float radiusB, Vec3& normal);

    /// Whether the segment meets the circle's outline; one that lies wholly inside doesn't.
    static bool LineToCircle(Vec3 way, Vec3 centerToStart, float radius);
    static bool LineToCircle(Vec3 start, Vec3 end, Vec3 centerToStart, float radius, Vec3& crossing);

    /// The segment runs from `start` to `start + way`.
    static bool EdgeIntersectionCheck(Vec3 start, Vec3 way, const Rectangle& box) {
        return Rectangle::EdgeIntersectionCheck(start, start + way, box);
    }
    static bool EdgeIntersectionCheck(Vec3 start, Vec3 way, const Rectangle& box, Vec3& normal, Vec3& crossing);
    static bool LineIntersectionLine(Vec3 start1, Vec3 end1, Vec3 start2, Vec3 end2) {
        return Rectangle::LineIntersectionLine(start1, end1, start2, end2);
    }
    static Vec3 getLineIntersectionPoint(Vec3 start1, Vec3 end1, Vec3 start2, Vec3 end2) {
        return Rectangle::getLineIntersectionPoint(start1, end1, start2, end2);
    }
    static float CrossProduct(Vec3 a, Vec3 b) { return Rectangle::CrossProduct(a, b); }

    /// The yaw of a direction in degrees: 0 along z, 90 along x, 180 straight back, -90 against x.
    static float GetAngle(Vec3 forward);

    /// The corners go round counter-clockwise, seen from above. Points on a side count.
    static bool IsInTriangle(Vec3 a, Vec3 b, Vec3 c, Vec3 point);
    static bool IsInsideSquare(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Vec3 point);
    /// Twice the area; positive when the corners go round clockwise.
    static float ComputeTriangleArea_(Vec3 a, Vec3 b, Vec3 c) { return CrossProduct(c - a, b - a); }

    /// The cube around a ball.
    static Bounds GetBounds(Vec3 center, float radius) { return Bounds::around(center, Vec3::one * (2 * radius)); }
};
