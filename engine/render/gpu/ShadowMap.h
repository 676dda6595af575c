#pragma once
#include "engine/render/DrawList.h"

namespace engine {

class Camera;
class Light;

/// How far the casters of a directional light's shadows are from that light, in the region that a camera looks at.
class ShadowMap {
public:
    /// Draws the casters among what the camera could see. False when there are none, or the quality level has no
    /// real shadows.
    bool draw(const Light& light, const Camera& camera);
    /// Makes it the driver's current texture.
    void bind() const;

    const Light* light = nullptr; ///< of the last drawing
    /// From the world to the map's texture coordinates and depth.
    Mat4 worldToMap;
    /// The width of one of its pixels in the world.
    float pixelSize = 0;

private:
    void bindAsTarget(int size);

    DrawList casters;
    int allocatedSize = 0;
    GpuHandle depthTexture{GpuHandle::Kind::texture};
    GpuHandle framebuffer{GpuHandle::Kind::framebuffer};
};

} // namespace engine
