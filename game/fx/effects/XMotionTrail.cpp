#include "game/fx/effects/XMotionTrail.h"

#include "engine/render/MeshRenderer.h"

DESCRIBE(XMotionTrail, m_refStartPoint, m_refEndPoint, m_turnOn, m_time, m_minDistance, m_startColor, m_endColor,
         m_trailScale, m_MaxSections, m_MaxSegments, m_material, ("private"), samples, sections, ribbon, mesh)

namespace {

constexpr int fewestTrailSamples = 4;

} // namespace

// The four weights add up to 1. The outer two are slightly negative: they bend the stretch between p1 and p2 so that it
// meets its neighbours without a corner.
XTrailSection XTrailSection::Catmull_Rom(const XTrailSection& p0, const XTrailSection& p1, const XTrailSection& p2,
                                         const XTrailSection& p3, float t) {
    const float t2 = t * t, t3 = t2 * t;
    const float w0 = (-t3 + 2 * t2 - t) / 2, w1 = (3 * t3 - 5 * t2 + 2) / 2;
    const float w2 = (-3 * t3 + 4 * t2 + t) / 2, w3 = (t3 - t2) / 2;
    // Times are blended as differences, since the weights' rounding would show in a clock that has run for hours.
    return {p0.pointS * w0 + p1.pointS * w1 + p2.pointS * w2 + p3.pointS * w3,
            p0.pointE * w0 + p1.pointE * w1 + p2.pointE * w2 + p3.pointE * w3,
            p1.time + (p0.time - p1.time) * w0 + (p2.time - p1.time) * w2 + (p3.time - p1.time) * w3};
}

void XMotionTrail::whenCreated() {
    // The copy of a living object brings its child along.
    ribbon = object().find("Trail");
    if (!ribbon) ribbon = SceneObject::create("Trail", &object());
    const Ref<MeshRenderer> renderer = ribbon->getOrAdd<MeshRenderer>();
    renderer->mesh = mesh = make<Mesh>();
    renderer->setMaterial(m_material);
    renderer->castsShadows = false;

    const int mostSections = std::max(m_MaxSections * m_MaxSegments, 1);
    samples.reserve(m_MaxSections + 1);
    sections.reserve(mostSections);
    mesh->vertices.reserve(2 * mostSections);
    mesh->indices.reserve(6 * mostSections);
}

void XMotionTrail::whenDisabled() {
    samples.clear();
    mesh->clear();
}

void XMotionTrail::lateUpdate() {
    const double now = Clocks::scaled.now();
    if (m_turnOn) TakeSample(now);
    while (!samples.empty() && (samples.back().time + m_time < now || samples.size() > m_MaxSections))
        samples.removeLast();

    if (!mesh->vertices.empty()) mesh->clear();
    if (samples.size() < fewestTrailSamples) return;
    InterpolateTrailMesh();
    GenerateTrailMesh(now);
}

void XMotionTrail::TakeSample(double now) {
    const XTrailSection here{ribbon->toWorld(m_refStartPoint), ribbon->toWorld(m_refEndPoint), now};
    const auto isFar = [this](Vec3 from, Vec3 to) {
        return (to - from).lengthSquared() > m_minDistance * m_minDistance;
    };
    if (samples.empty() || isFar(samples[0].pointS, here.pointS) || isFar(samples[0].pointE, here.pointE))
        samples.insert(0, here);
}

void XMotionTrail::InterpolateTrailMesh() {
    const int steps = std::max(m_MaxSegments, 1), oldest = samples.size() - 1;
    sections.clear();
    for (int from = 0; from < oldest; ++from) {
        // The oldest sample steers no stretch but its own, so the ribbon doesn't twitch when it is dropped.
        const int before = std::max(from - 1, 0), after = from + 2 < oldest ? from + 2 : from + 1;
        for (int step = 0; step < steps; ++step)
            sections.add(XTrailSection::Catmull_Rom(samples[before], samples[from], samples[from + 1], samples[after],
                                                    static_cast<float>(step) / steps));
    }
}

void XMotionTrail::GenerateTrailMesh(double now) {
    const Mat4 toLocal = ribbon->localToWorld().inverse();
    const int last = sections.size() - 1;
    for (int i = 0; i <= last; ++i) {
        const XTrailSection& section = sections[i];
        const float age = i == 0 ? 0 : clamp01(static_cast<float>(now - section.time) / m_time);
        const Color color = mix(m_startColor, m_endColor, age);
        // Each edge gives up half of the width that is lost.
        const Vec3 inwards = (section.pointS - section.pointE) * (m_trailScale * i / last / 2);
        mesh->vertices.add({toLocal.point(section.pointS - inwards), {age, 0}, color});
        mesh->vertices.add({toLocal.point(section.pointE + inwards), {age, 1}, color});
        if (i == last) break;
        for (const int corner : {0, 1, 2, 2, 1, 3}) mesh->indices.add(2 * i + corner);
    }
    mesh->markChanged();
}
