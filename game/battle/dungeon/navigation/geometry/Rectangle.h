#pragma once
#include "game/battle/dungeon/navigation/geometry/MathFormula.h"
#include "game/battle/dungeon/navigation/geometry/Matrix2x2.h"

namespace engine {
class BoxCollider;
class Collider;
} // namespace engine

/// A turned box on the ground plane: the footprint of a cell, an obstacle, a door or a blow. It is a plain value, and
/// none of its tests allocates. Heights are ignored; points come back at height 0.
///
/// `Width` lies across its yaw and `Height` along it. Face k runs from corner k to the next. At yaw 0, from above:
///
///                  face 0
///          1 ----------------- 0         z
///   face 1 |                   | face 3  |
///          2 ----------------- 3         +-- x
///                  face 2
class Rectangle {
public:
    static constexpr int VerticesCount = 4;
    /// As an angle: keep the present one.
    static constexpr float SameAngle = -1;
    /// `lastTimeInsidePoints` after a circle whose centre lay outside.
    static constexpr Vec3 NotInside{0, 100, 0};
    using Corners = std::array<Vec3, VerticesCount>;
    using Face = std::array<Vec2, 2>;

    Rectangle() : Rectangle({}, 0, 0, 0) {}
    Rectangle(Vec3 position, float width, float height, float yawDegrees);
    explicit Rectangle(const Bounds& bounds) { UpdateValue(bounds); }
    /// The ground under the box; generously so when the box is tilted.
    explicit Rectangle(BoxCollider& box);
    explicit Rectangle(Collider& collider) { UpdateValue(collider); }

    void UpdateValue(Vec3 position, float width, float height, float yawDegrees);
    void UpdateValue(Vec3 position, float yawDegrees = SameAngle);
    void UpdateValue(const Bounds& bounds) { UpdateValue(bounds.center(), bounds.size().x, bounds.size().z, 0); }
    void UpdateValue(BoxCollider& box);
    void UpdateValue(Collider& collider);
    void UpdateValue(const Rectangle& other);

    // Where it lies

    Vec3 Position() const { return ConvertVector2To3(m_position); }
    /// The centre, turned about the world's origin.
    Vec3 rectWorldPosition() const { return u.RotateXZ(Position()); }
    const Corners& WorldVertices() const { return worldVertices; }
    /// The corners of the upright box around it.
    Vec3 Max() const { return Extent().max; }
    Vec3 Min() const { return Extent().min; }
    Vec3 GetWorldNormal(int face) const { return ConvertVector2To3(u * m_normals.at(face)); }
    Corners WorldNormals() const;
    /// From the point to each corner.
    Corners GetWorldVectorOfVerticesToPoint(Vec3 point) const;

    // Its own frame, which has its centre at the origin and its sides along the axes

    Corners Vertices() const;
    Corners Normals() const;
    Vec3 GetShapeWorldPoint(Vec3 local) const { return ConvertVector2To3(ToWorld(MathFormula::OnPlane(local))); }
    Vec2 GetWorldToShapePoint2D(Vec3 world) const { return u_transpose * (MathFormula::OnPlane(world) - m_position); }
    bool inAABB(Vec2 local) const { return std::abs(local.x) <= Width / 2 && std::abs(local.y) <= Height / 2; }
    /// The corner that lies farthest in a direction.
    Vec2 GetSupport(Vec2 direction) const;

    // Tests. A normal or a face that is handed back means something only when the answer is true.

    /// Boxes that only share a side don't overlap.
    static bool RectangleToRectangle(const Rectangle& a, const Rectangle& b);
    /// Also tells the face of `b` through which `a` gets out soonest.
    static bool RectangleToRectangle(const Rectangle& a, const Rectangle& b, int& face);
    static bool RectangleToRectangle(const Rectangle& a, const Rectangle& b, Vec3& normal);
    /// Touching counts.
    static bool CircleToRectangle(Vec3 center, float radius, const Rectangle& box);
    /// Also tells the outward normal of the face that is nearest to the circle.
    static bool CircleToRectangle(Vec3 center, float radius, const Rectangle& box, Vec3& normal);
    static bool RectangleToCircle(const Rectangle& box, Vec3 center, float radius) {
        return CircleToRectangle(center, radius, box);
    }
    static bool RectangleToCircle(const Rectangle& box, Vec3 center, float radius, Vec3& normal) {
        return CircleToRectangle(center, radius, box, normal);
    }
    static bool PointToRectangle(Vec3 point, const Rectangle& box);
    /// Whether the segment meets the outline; one that lies wholly inside doesn't.
    static bool EdgeIntersectionCheck(Vec3 start, Vec3 end, const Rectangle& box) {
        return box.FirstFaceCrossed(start, end) >= 0;
    }
    static bool EdgeIntersectionCheck(Vec3 start, Vec3 end, const Rectangle& box, Vec3& crossing);
    /// The lowest-numbered face that the segment meets, or -1.
    int FirstFaceCrossed(Vec3 start, Vec3 end) const;
    Vec3 CrossingWithFace(Vec3 start, Vec3 end, int face) const;
    /// Ends count, and so does a stretch that two segments share.
    static bool LineIntersectionLine(Vec3 start1, Vec3 end1, Vec3 start2, Vec3 end2);
    /// Zero for parallel lines. The height is that of the first line.
    static Vec3 getLineIntersectionPoint(Vec3 start1, Vec3 end1, Vec3 start2, Vec3 end2);

    // The steps of the test of two boxes, which RectangleOverlap.cpp explains

    static float FindAxisLeastPenetration(int& face, const Rectangle& a, const Rectangle& b);
    /// The segment is given in the frame of `a`.
    static float FindAxisLeastPenetration(int& face, const Rectangle& a, Vec2 start, Vec2 end);
    static void FindIncidentFace(Face& found, const Rectangle& reference, const Rectangle& incident, int referenceFace);
    /// Cuts off what lies beyond the line `dot(normal, p) == offset`, and answers how many ends are left.
    static int Clip(Vec2 normal, float offset, Face& face);

    // Footprints of tilted boxes

    /// In the world: the four upper corners, the four below them, and the centre.
    static std::array<Vec3, 9> GetColliderVertexPositions(const BoxCollider& box);
    static void CalcRotatedBox(const BoxCollider& box, Vec2 pitchAndRoll, float& width, float& height, float& yaw);

    // The form in which it travels to another device

    ValueMap ToData() const;
    /// None changes nothing, and neither does a form that is incomplete or holds no finite numbers.
    Result<> SyncData(const Value& data);

    static constexpr Vec3 ConvertVector2To3(Vec2 p) { return {p.x, 0, p.y}; }
    static constexpr float CrossProduct(Vec3 a, Vec3 b) { return a.x * b.z - a.z * b.x; }
    static constexpr float DistSqr(Vec2 a, Vec2 b) { return (a - b).lengthSquared(); }

    /// To be read; `UpdateValue` changes them.
    float Width = 0, Height = 0;
    /// From its own frame into the world, and back. `u.angle` is its yaw.
    Matrix2x2 u, u_transpose;
    /// The centre of the last circle that was tested, in the box's own frame, if that lay inside; else `NotInside`.
    mutable Vec3 lastTimeInsidePoints = NotInside;

private:
    static constexpr int Next(int corner) { return (corner + 1) % VerticesCount; }

    Vec2 ToWorld(Vec2 local) const { return u * local + m_position; }
    /// In the box's own frame.
    Vec2 Corner(int k) const { return {k == 1 || k == 2 ? Width / 2 : -Width / 2, k < 2 ? -Height / 2 : Height / 2}; }
    Bounds Extent() const;
    void PlaceCorners();
    void LayUnder(BoxCollider& box, float steepestTiltDegrees);

    Vec2 m_position;
    std::array<Vec2, VerticesCount> m_normals;
    Corners worldVertices;
};

/// The members of a rectangle's travelling form.
struct RectangleKeys {
    static constexpr const char *position = "pos", *Width = "w", *Height = "h", *angle = "a";
};
