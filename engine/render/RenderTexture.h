#pragma once
#include "engine/render/Texture.h"

namespace engine {

class Material;

/// A texture that cameras draw into. It starts transparent, and stays so without a display.
class RenderTexture final : public Texture {
public:
    /// At least one pixel each way.
    RenderTexture(int width, int height);

    /// Fills it with `source`, stretched; with a material, `source` takes the place of its main texture.
    void drawFrom(const Texture& source, const Material* through = nullptr);
    /// Reads the pixels back, which waits for the driver.
    Image capture() const;

    /// Makes it the place that the driver draws to. For the painter.
    void bindAsTarget() const;

private:
    static const Type description;

    mutable GpuHandle framebuffer{GpuHandle::Kind::framebuffer};
    mutable GpuHandle depthBuffer{GpuHandle::Kind::renderbuffer};
};

} // namespace engine
