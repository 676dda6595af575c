#include "game/battle/dungeon/navigation/geometry/Rectangle.h"

#include "engine/physics/Colliders.h"
#include "game/battle/dungeon/navigation/geometry/GroundTests.h"
#include "game/battle/dungeon/navigation/geometry/ShapeNumbers.h"

namespace {

/// A box that leans less than this stands upright.
constexpr float uprightDegrees = 5;

template<class F> Rectangle::Corners ForEachCorner(F pointOf) {
    return {pointOf(0), pointOf(1), pointOf(2), pointOf(3)};
}

float WidestGap(std::span<const Vec3> from, std::span<const Vec3> to) {
    float widest = 0;
    for (const Vec3 a : from)
        for (const Vec3 b : to) widest = std::max(widest, MathFormula::Magnitude2D(a, b));
    return widest;
}

} // namespace

Rectangle::Rectangle(Vec3 position, float width, float height, float yawDegrees) {
    UpdateValue(position, width, height, yawDegrees);
    if (width < 0) std::swap(m_normals[0], m_normals[2]);
    if (height < 0) std::swap(m_normals[1], m_normals[3]);
}

Rectangle::Rectangle(BoxCollider& box) { LayUnder(box, 360 - uprightDegrees); }

void Rectangle::UpdateValue(Vec3 position, float width, float height, float yawDegrees) {
    Width = width;
    Height = height;
    m_normals = {{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};
    u.Set(yawDegrees);
    u_transpose = u.Transpose();
    UpdateValue(position);
}

void Rectangle::UpdateValue(Vec3 position, float yawDegrees) {
    m_position = MathFormula::OnPlane(position);
    if (yawDegrees != SameAngle) {
        u.Set(yawDegrees);
        u_transpose = u.Transpose();
    }
    PlaceCorners();
}

void Rectangle::UpdateValue(BoxCollider& box) { LayUnder(box, 360); }

void Rectangle::UpdateValue(Collider& collider) {
    const Bounds bounds = collider.worldBounds();
    const Vec3 size = bounds.size() * collider.object().worldScale();
    UpdateValue(bounds.center(), std::abs(size.x), std::abs(size.z), collider.object().euler().y);
}

void Rectangle::UpdateValue(const Rectangle& other) {
    const Vec3 inside = lastTimeInsidePoints;
    *this = other;
    lastTimeInsidePoints = inside;
}

void Rectangle::PlaceCorners() {
    for (int i = 0; i < VerticesCount; ++i) worldVertices[i] = ConvertVector2To3(ToWorld(Corner(i)));
}

void Rectangle::LayUnder(BoxCollider& box, float steepestTiltDegrees) {
    const Vec3 size = box.size * box.object().worldScale(), turn = box.object().euler();
    const auto isTilt = [&](float degrees) { return degrees > uprightDegrees && degrees < steepestTiltDegrees; };
    // A mirrored object has a negative scale, and is as solid as any other.
    float width = std::abs(size.x), height = std::abs(size.z), yaw = turn.y;
    if (isTilt(turn.x) || isTilt(turn.z)) CalcRotatedBox(box, {turn.x, turn.z}, width, height, yaw);
    UpdateValue(box.worldBounds().center(), width, height, yaw);
}

std::array<Vec3, 9> Rectangle::GetColliderVertexPositions(const BoxCollider& box) {
    std::array<Vec3, 9> points;
    for (int i = 0; i < 8; ++i) {
        const Vec3 side{i & 1 ? -0.5f : 0.5f, i & 4 ? -0.5f : 0.5f, i & 2 ? -0.5f : 0.5f};
        points[i] = box.object().toWorld(box.center + box.size * side);
    }
    points[8] = box.object().toWorld(box.center);
    return points;
}

void Rectangle::CalcRotatedBox(const BoxCollider& box, Vec2 pitchAndRoll, float& width, float& height, float& yaw) {
    const std::array<Vec3, 9> points = GetColliderVertexPositions(box);
    const auto top = std::span(points).subspan(0, 4), bottom = std::span(points).subspan(4, 4);
    height = WidestGap(top, bottom);
    if (pitchAndRoll.x != 0 && pitchAndRoll.y != 0) width = WidestGap(top, top);
    // The footprint points where the box leans to.
    yaw = GroundTests::GetAngle(MathFormula::Flat(top[0] - bottom[0]).normalized());
}

Bounds Rectangle::Extent() const {
    Bounds extent = Bounds::around(worldVertices[0]);
    for (const Vec3 corner : worldVertices) extent.include(corner);
    return extent;
}

Rectangle::Corners Rectangle::WorldNormals() const {
    return ForEachCorner([&](int i) { return GetWorldNormal(i); });
}

Rectangle::Corners Rectangle::GetWorldVectorOfVerticesToPoint(Vec3 point) const {
    return ForEachCorner([&](int i) { return worldVertices[i] - MathFormula::Flat(point); });
}

Rectangle::Corners Rectangle::Vertices() const {
    return ForEachCorner([&](int i) { return ConvertVector2To3(Corner(i)); });
}

Rectangle::Corners Rectangle::Normals() const {
    return ForEachCorner([&](int i) { return ConvertVector2To3(m_normals[i]); });
}

ValueMap Rectangle::ToData() const {
    return {{RectangleKeys::position, ShapeNumbers::VectorForm(withZ(m_position))},
            {RectangleKeys::Width, concat(Width)},
            {RectangleKeys::Height, concat(Height)},
            {RectangleKeys::angle, u.angle}};
}

Result<> Rectangle::SyncData(const Value& data) {
    if (data.isNone()) return {};
    const auto center = ShapeNumbers::ReadVector(data[RectangleKeys::position]);
    const auto width = ShapeNumbers::Read(data[RectangleKeys::Width]);
    const auto height = ShapeNumbers::Read(data[RectangleKeys::Height]);
    const auto yaw = ShapeNumbers::Read(data[RectangleKeys::angle]);
    if (!center || !width || !height || !yaw) return Failure{"A rectangle lacks its place, its size or its angle."};
    UpdateValue(ConvertVector2To3(center->xy()), *width, *height, *yaw);
    return {};
}
