#pragma once
#include "engine/core/Core.h"

namespace engine {

/// A picture in memory: four bytes a pixel (red, green, blue, opacity), the top row first.
struct Image {
    int width = 0;
    int height = 0;
    std::string pixels;
    /// Pixels for each unit of the interface: 2 for a picture that is drawn to stay sharp on large screens.
    int density = 1;

    static Image filled(int width, int height, Color color);
    /// Reads PNG or JPEG. Safe on worker threads.
    static Result<Image> decode(std::string_view bytes);
    /// What a PNG file's text "Density" says, from 1 to 4; 1 without it. It needs no decoding.
    static int densityOfPng(std::string_view bytes);
    std::string encodePng() const;

    /// Counted from the upper left corner.
    Color at(int x, int y) const;
    void set(int x, int y, Color color);
    void flipRows();
    void makeOpaque();
};

} // namespace engine
