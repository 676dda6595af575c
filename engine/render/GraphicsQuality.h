#pragma once

namespace engine {

/// How much the picture may cost. The engine's part is shadows and edges; the game chooses its shaders, its blob
/// shadows and its particle limits by the same level.
struct GraphicsQuality {
    static constexpr int lowest = 0, highest = 3;

    static inline int level = 2;
    /// Shadows are drawn in a region of about this radius in front of the camera.
    static inline float shadowDistance = 20;
    /// How often the pictures within models are halved as they are read, to save memory.
    static inline int textureHalvings = 0;

    /// Pixels along a side of the shadow map; 0 at the lowest level, which has no real shadows.
    static int shadowMapSize() noexcept { return level <= lowest ? 0 : level == 1 ? 512 : level == 2 ? 1024 : 2048; }
    /// Samples for each pixel of the 3D view, which smooth its edges. They nearly triple a software driver's work.
    static int edgeSamples(bool inSoftware) noexcept { return !inSoftware && level >= 2 ? 4 : 0; }
    /// That driver smooths the finished picture instead, at the highest level.
    static bool filtersEdges(bool inSoftware) noexcept { return inSoftware && level >= highest; }
};

} // namespace engine
