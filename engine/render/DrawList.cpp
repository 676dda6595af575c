/*
 * Collects the draws of the renderers in view, then sorts them and joins neighbouring batch
 * pieces. The calls must run in the order begin, gather for each renderer, finish. While a
 * renderer submits, a shared current entry holds its bounds and distance, and add() completes and
 * copies that entry for each draw.
 */
#include "engine/render/DrawList.h"

#include "engine/render/Frustum.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

#include <tuple>

namespace engine {

namespace {

using Entry = DrawList::Entry;

// Opaque things go from near to far, so that what they hide is never shaded. Batches are scenery and come last, in
// the order of their indices, which puts the pieces that can be joined side by side.
auto sortKey(const Entry& entry) {
    const bool batched = entry.isOpaque() && entry.draw.isBatched;
    const float distance = batched ? 0 : entry.isOpaque() ? entry.distance : -entry.distance;
    // False sorts before true, so opaque entries lead. Negated distances put far before near: 9
    // and 5 become -9 and -5. The serial settles the last ties, since std::sort alone would not
    // keep their order.
    return std::tuple(!entry.isOpaque(), entry.draw.sortingOrder.value_or(entry.renderer->sortingOrder), entry.queue,
                      batched ? entry.draw.mesh : nullptr, distance,
                      batched ? entry.draw.range->first : entry.renderer->instanceId(), entry.serial);
}

auto lightingOf(const Renderer& renderer) {
    return std::tuple(renderer.object().layer(), renderer.receivesShadows, renderer.lightMapIndex,
                      renderer.lightMapArea);
}

bool continues(const Entry& first, const Entry& next) {
    const Draw &a = first.draw, &b = next.draw;
    // Pieces join only when one range ends where the next begins, such as 0 with 36 indices and
    // then 36. A batched draw must therefore give its range.
    return a.isBatched && b.isBatched && a.mesh == b.mesh && a.material == b.material &&
           a.range->first + a.range->count == b.range->first &&
           lightingOf(*first.renderer) == lightingOf(*next.renderer);
}

} // namespace

void DrawList::begin(Vec3 eyePosition, Quat eyeRotation, bool orthographic, const Camera* camera) {
    viewer = camera;
    eye = eyePosition;
    rotation = eyeRotation;
    isOrthographic = orthographic;
    gathered.clear();
    ordered.clear();
}

void DrawList::gather(Renderer& renderer, const Frustum& view) {
    const std::optional<Bounds> bounds = renderer.worldBounds();
    // A renderer without bounds is never culled, and is sorted by its object's position.
    if (bounds && !view.touches(*bounds)) return;
    current.renderer = &renderer;
    current.bounds = bounds ? *bounds : Bounds::around(renderer.object().position());
    const float distance = dot(current.bounds.center() - eye, rotation * Vec3::forward);
    // NaN compares false with everything, which would break the ordering that std::sort requires.
    current.distance = std::isnan(distance) ? 0 : distance;
    try {
        renderer.submit(*this);
    } catch (const std::exception& fault) {
        logErrorOnce(renderer.object().path(), " can't be drawn: ", fault.what());
    }
}

void DrawList::add(const Draw& draw) {
    if (draw.mesh->indices.empty()) return;
    current.draw = draw;
    current.queue = draw.queue ? *draw.queue : draw.material->queue();
    current.serial = gathered.size();
    gathered.add(current);
}

void DrawList::finish() {
    // Pointers are taken only now, because adding to the list may move its entries.
    for (Entry& entry : gathered) ordered.add(&entry);
    std::sort(ordered.begin(), ordered.end(), [](const Entry* a, const Entry* b) { return sortKey(*a) < sortKey(*b); });

    int kept = 0;
    // Compacts in place: the last kept entry grows and is compared again with the next, so a whole
    // run collapses into one draw.
    for (Entry* next : ordered) {
        if (kept == 0 || !continues(*ordered[kept - 1], *next)) {
            ordered[kept++] = next;
            continue;
        }
        Entry& joined = *ordered[kept - 1];
        joined.draw.range->count += next->draw.range->count;
        joined.bounds.include(next->bounds.min);
        joined.bounds.include(next->bounds.max);
    }
    ordered.resize(kept);
}

} // namespace engine
