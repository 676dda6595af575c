#pragma once
#include "engine/core/Core.h"
#include "engine/render/gpu/GpuHandle.h"

namespace engine {

/// A stand-in for the window with several samples for each pixel, so that the edges of models come out smooth. A
/// camera draws into it, and `resolve` averages the samples into the window. The interface needs none of this.
class SmoothCanvas {
public:
    /// Gives it the window's size. False when the driver can't provide that.
    bool prepare(int samples);
    /// Makes it the place that the driver draws to.
    void bind() const;
    /// Copies that part into the window, with its depth for whatever is drawn afterwards.
    void resolve(const Rect& pixels) const;

private:
    GpuHandle framebuffer{GpuHandle::Kind::framebuffer};
    GpuHandle colors{GpuHandle::Kind::renderbuffer}, depths{GpuHandle::Kind::renderbuffer};
    Vec2 size;
    int sampleCount = 0;
    bool isComplete = false;
};

} // namespace engine
