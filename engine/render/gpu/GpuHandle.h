#pragma once

namespace engine {

/// Owns one object of the graphics driver, which is made on first use and lost with the display.
/// A copy starts empty, so what holds a handle can be copied and uploads itself anew.
class GpuHandle {
public:
    enum class Kind { texture, buffer, vertexArray, framebuffer, renderbuffer, program };

    explicit GpuHandle(Kind kind) noexcept : kind(kind) {}
    GpuHandle(const GpuHandle& other) noexcept : kind(other.kind) {}
    GpuHandle& operator=(const GpuHandle&) = delete;
    ~GpuHandle() { release(); }

    /// Makes the object unless it exists. True when it is new, and so has to be filled. Needs a display.
    bool ensure();
    bool exists() const noexcept;
    void release() noexcept;
    unsigned id() const noexcept { return driverId; }

private:
    Kind kind;
    unsigned driverId = 0;
    int context = 0;
};

} // namespace engine
