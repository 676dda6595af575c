/*
 * Answers questions by asking the running colliders on the wanted layers in turn, without the
 * solver, and decides from a table of layers whether two of them collide. The table is read once,
 * at the first need, from a text resource with one line for a layer: its name, then the names of
 * those it meets.
 */
#include "engine/physics/Physics.h"

#include "engine/assets/Resources.h"

namespace engine {

namespace {

using MetLayers = std::array<LayerMask, LayerMask::layerCount>;

MetLayers readCollisions() {
    // A layer without a line keeps the default mask, which layersMeet() takes as meeting
    // everything.
    MetLayers met;
    const auto file = Resources::load<TextAsset>("Collisions");
    for (const std::string& line : split(file ? file->text : "", "\n")) {
        if (trim(line).empty() || line.starts_with('#')) continue;
        List<std::string> names = split(trim(line), " ");
        const int layer = layerNumber(names.removeAt(0));
        if (layer < 0) logError("Collisions.txt: no such layer in: ", line);
        else guarded("Collisions.txt", [&] { met[layer] = LayerMask::of(names); });
    }
    return met;
}

} // namespace

bool Physics::layersMeet(int first, int second) {
    static const MetLayers met = readCollisions();
    const auto accepts = [](int layer, int other) {
        return layer < 0 || layer >= LayerMask::layerCount || met[layer] == LayerMask() || met[layer].has(other);
    };
    // Both must accept: if layer 2 lists only 3, it doesn't meet 5, even when 5 has no line.
    return accepts(first, second) && accepts(second, first);
}

std::optional<CastHit> Physics::cast(const Ray& ray, float maxDistance, LayerMask layers, float radius) {
    std::optional<CastHit> nearest;
    for (Collider* collider : Collider::running()) {
        if (!layers.has(collider->object().layer())) continue;
        // Later colliders are asked only as far as the nearest hit so far, so any hit they give
        // replaces it.
        if (auto hit = collider->cast(ray, nearest ? nearest->distance : maxDistance, radius)) nearest = std::move(hit);
    }
    return nearest;
}

List<CastHit> Physics::castAll(const Ray& ray, float maxDistance, LayerMask layers, float radius) {
    List<CastHit> hits;
    for (Collider* collider : Collider::running()) {
        if (!layers.has(collider->object().layer())) continue;
        if (auto hit = collider->cast(ray, maxDistance, radius)) hits.add(std::move(*hit));
    }
    std::ranges::sort(hits, {}, &CastHit::distance);
    return hits;
}

List<Ref<Collider>> Physics::overlap(Vec3 center, float radius, LayerMask layers) {
    List<Ref<Collider>> touching;
    for (Collider* collider : Collider::running())
        if (layers.has(collider->object().layer()) && collider->touchesSphere(center, radius)) touching.add(collider);
    return touching;
}

} // namespace engine
