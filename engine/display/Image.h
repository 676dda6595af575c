#pragma once
#include "engine/core/Core.h"

namespace engine {

/// A picture in memory: four bytes a pixel (red, green, blue, opacity), the top row first.
struct Image {
    int width = 0;
    int height = 0;
    std::string pixels;

    static Image filled(int width, int height, Color color);
    /// Reads PNG or JPEG. Safe on worker threads.
    static Result<Image> decode(std::string_view bytes);
    std::string encodePng() const;

    /// Counted from the upper left corner.
    Color at(int x, int y) const;
    void set(int x, int y, Color color);
    void flipRows();
    void makeOpaque();
};

} // namespace engine
