#include "engine/widgets/WidgetGeometry.h"

namespace engine {

namespace {

/// A tint may brighten a picture this much, as that of a button under the mouse does.
constexpr float brightestTint = 1.2f;

Color saturated(Color color) {
    const auto limited = [](float part) { return std::clamp(part, 0.f, brightestTint); };
    return {limited(color.r), limited(color.g), limited(color.b), clamp01(color.a)};
}

} // namespace

void WidgetGeometry::addQuad(const Rect& place, const Rect& uv, Color bottom, Color top) {
    const Color low = saturated(bottom), high = saturated(top);
    vertices.add({place.min(), uv.min(), low});
    vertices.add({{place.x, place.max().y}, {uv.x, uv.max().y}, high});
    vertices.add({place.max(), uv.max(), high});
    vertices.add({{place.max().x, place.y}, {uv.max().x, uv.y}, low});
}

void WidgetGeometry::addVertex(Vec2 position, Vec2 uv, Color color) { vertices.add({position, uv, saturated(color)}); }

Rect WidgetGeometry::bounds() const {
    if (vertices.empty()) return {};
    Vec2 min = vertices.front().position, max = min;
    for (const Vertex& vertex : vertices) {
        min = {std::min(min.x, vertex.position.x), std::min(min.y, vertex.position.y)};
        max = {std::max(max.x, vertex.position.x), std::max(max.y, vertex.position.y)};
    }
    return Rect::between(min, max);
}

} // namespace engine
