#pragma once
#include "engine/core/Core.h"

namespace engine {

/// A picture in memory: four bytes a pixel (red, green, blue, opacity), the top row first.
struct Image {
    int width = 0;
    int height = 0;
    std::string pixels;
    /// Pixels for each unit of the interface: 2 for a picture that is drawn to stay sharp on large screens. A PNG file
    /// says so in its text "Density".
    int density = 1;

    static Image filled(int width, int height, Color color);
    /// Reads PNG or JPEG. Safe on worker threads.
    static Result<Image> decode(std::string_view bytes);
    /// The same without the pixels, from the file's header alone.
    static Result<Image> outline(std::string_view bytes);
    std::string encodePng() const;

    /// Counted from the upper left corner.
    Color at(int x, int y) const;
    void set(int x, int y, Color color);
    /// Copies `patch` in, with its upper left corner that many pixels from this one's. It must fit.
    void paste(const Image& patch, int left, int top);
    void flipRows();
    void makeOpaque();
};

} // namespace engine
