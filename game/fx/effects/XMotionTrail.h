#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Material;
class Mesh;
} // namespace engine

/// Where a trail's two edges were at one moment, in the world.
struct XTrailSection {
    /// On the smooth curve through four sections, from `p1` at `t` = 0 to `p2` at 1.
    static XTrailSection Catmull_Rom(const XTrailSection& p0, const XTrailSection& p1, const XTrailSection& p2,
                                     const XTrailSection& p3, float t);

    Vec3 pointS, pointE;
    double time = 0;
};

/// The ribbon that a moving blade leaves in the air. It notes where two points of its object have been in the last
/// moments, lays a smooth curve through each row of points, and spans a mesh between the curves, which a child "Trail"
/// shows. The ribbon stays where it was drawn, and fades and narrows with age. Disabling the component wipes it.
class XMotionTrail : public Component {
public:
    /// The ribbon's edges, in the object's own space: the blade's hilt and its tip.
    Vec3 m_refStartPoint, m_refEndPoint;
    /// Off, nothing new is noted and the ribbon runs out.
    bool m_turnOn = true;
    /// The seconds for which a sample is kept.
    float m_time = 2;
    /// An edge must move farther than this for a new sample.
    float m_minDistance = 0.1f;
    Color m_startColor, m_endColor{1, 1, 1, 0};
    /// The share of its width that it has lost at the tail.
    float m_trailScale = 1;
    /// The most samples, and the sections of the curve from one to the next.
    int m_MaxSections = 10, m_MaxSegments = 3;
    /// Its texture's u runs from the head to the tail.
    Ref<Material> m_material;

private:
    static const Type description;

    void whenCreated() override;
    void whenDisabled() override;
    void lateUpdate() override;

    void TakeSample(double now);
    void InterpolateTrailMesh();
    void GenerateTrailMesh(double now);

    List<XTrailSection> samples;  ///< the newest first
    List<XTrailSection> sections; ///< the same, smoothed
    Ref<SceneObject> ribbon;
    Ref<Mesh> mesh;
};
