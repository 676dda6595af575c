/*
 * Builds a band of quads along the points anew at each submit, because its sides depend on the
 * line of sight. Each point gives a left and a right vertex, and each pair is joined to the one
 * before.
 */
#include "engine/render/RibbonRenderer.h"

#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE(RibbonRenderer, points, startWidth, endWidth, startColor, endColor, ("private"), band)

std::optional<Bounds> RibbonRenderer::worldBounds() const {
    Bounds box = Bounds::around(points.empty() ? object().position() : points.front());
    for (const Vec3 point : points) box.include(point);
    // Half the greater width is added on each side: a width of 0.1 widens the box by 0.05 each
    // way.
    return Bounds::around(box.center(), box.size() + Vec3::one * std::max(startWidth, endWidth));
}

void RibbonRenderer::submit(DrawList& list) {
    band->clear();
    const int last = points.size() - 1;
    Vertex left, right;
    for (int i = 0; last > 0 && i <= last; ++i) {
        const float along = static_cast<float>(i) / last;
        // Inner points take the direction between their neighbours, the ends that of their only
        // segment. Of three points, the middle one uses the third minus the first.
        const Vec3 heading = points[std::min(i + 1, last)] - points[std::max(i - 1, 0)];
        const Vec3 side =
            cross(list.sightLineTo(points[i]), heading).normalized() * (mix(startWidth, endWidth, along) / 2);
        const Color color = mix(startColor, endColor, along);
        const Vertex nextLeft{points[i] + side, {along, 1}, color}, nextRight{points[i] - side, {along, 0}, color};
        if (i > 0) band->addQuad(right, left, nextLeft, nextRight);
        left = nextLeft;
        right = nextRight;
    }
    list.add({.mesh = &*band, .material = &materialOfPart(0)});
}

} // namespace engine
