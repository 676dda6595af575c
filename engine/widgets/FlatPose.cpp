/*
 * Computes flat poses, two axes and an origin, from the transforms of scene objects, and the
 * rectangles that go with them. `between` climbs from one object to the nearest common ancestor
 * and gets down to the other by an inverse, so it never touches the poses above.
 */
#include "engine/widgets/FlatPose.h"

namespace engine {

namespace {

FlatPose poseInParent(const SceneObject& object) {
    const Vec3 scale = object.localScale();
    const Vec2 origin = object.localPosition().xy();
    const Quat turn = object.localRotation();
    if (turn == Quat()) return {{scale.x, 0}, {0, scale.y}, origin};
    return {(turn * Vec3::right).xy() * scale.x, (turn * Vec3::up).xy() * scale.y, origin};
}

/// Without an ancestor: in the world.
FlatPose poseInAncestor(const SceneObject& object, const SceneObject* ancestor) {
    FlatPose pose;
    // `ancestor` must be the object itself, one above it or null, or the loop would run past the
    // top. Each outer pose goes on the left, as it applies last.
    for (const SceneObject* step = &object; step != ancestor; step = step->parent().get())
        pose = poseInParent(*step) * pose;
    return pose;
}

} // namespace

FlatPose FlatPose::inWorld(const SceneObject& object) {
    const Mat4& matrix = object.localToWorld();
    return {matrix.columns[0].xyz().xy(), matrix.columns[1].xyz().xy(), matrix.translation().xy()};
}

FlatPose FlatPose::between(const SceneObject& from, const SceneObject& to) {
    // Ends as null when the objects share no ancestor; then both paths lead to the world.
    const SceneObject* common = &to;
    while (common && !from.isWithin(*common)) common = common->parent().get();
    const FlatPose upward = poseInAncestor(from, common);
    return common == &to ? upward : poseInAncestor(to, common).inverse() * upward;
}

Rect FlatPose::bounds(const Rect& rect) const {
    const Vec2 center = point(rect.center());
    // The full size, to which both edges contribute: 4 by 2 after a quarter turn becomes 2 by 4.
    const Vec2 reach{std::abs(xAxis.x * rect.width) + std::abs(yAxis.x * rect.height),
                     std::abs(xAxis.y * rect.width) + std::abs(yAxis.y * rect.height)};
    return Rect::between(center - reach / 2, center + reach / 2);
}

// `isnormal` also refuses a determinant that is infinite, NaN or too tiny to divide by.
bool FlatPose::isInvertible() const { return std::isnormal(xAxis.x * yAxis.y - xAxis.y * yAxis.x); }

FlatPose FlatPose::inverse() const {
    if (!isInvertible()) return {{}, {}, {}};
    const float area = xAxis.x * yAxis.y - xAxis.y * yAxis.x;
    FlatPose inverted{Vec2{yAxis.y, -xAxis.y} / area, Vec2{-yAxis.x, xAxis.x} / area, {}};
    // Needs the inverted axes first. With axes scaled by 2 and the origin at (6, 0), this gives
    // (-3, 0).
    inverted.origin = -inverted.vector(origin);
    return inverted;
}

Rect united(const Rect& a, const Rect& b) {
    return Rect::between({std::min(a.x, b.x), std::min(a.y, b.y)},
                         {std::max(a.max().x, b.max().x), std::max(a.max().y, b.max().y)});
}

Rect intersected(const Rect& a, const Rect& b) {
    const Vec2 min{std::max(a.x, b.x), std::max(a.y, b.y)};
    const Vec2 max{std::min(a.max().x, b.max().x), std::min(a.max().y, b.max().y)};
    // For 0 to 2 and 5 to 6 the difference is -3, so the width becomes 0, at x = 5.
    return {min.x, min.y, std::max(max.x - min.x, 0.f), std::max(max.y - min.y, 0.f)};
}

} // namespace engine
