#pragma once
#include "engine/display/Image.h"

namespace engine {

class Texture;

/// The one texture that holds the glyphs of all fonts and sizes, so that all labels can be drawn together. When it is
/// full it starts anew, and the labels on show put their glyphs back. Internal to the toolkit.
class GlyphSheet {
public:
    static Ref<Texture> texture();
    /// Counts the new starts: what was added under another number is gone.
    static int generation() noexcept;
    /// Answers the texture coordinates between the centres of the image's outermost pixels.
    static Rect add(const Image& image);
    /// A part that is white all over.
    static Rect solidUv();

    /// Glyphs are rendered for the screen's pixels, so that text is sharp at every resolution.
    static void setPixelsPerUnit(float pixels);
    static int pixelSizeFor(float fontSize);
    /// The nearest point on the grid of pixels.
    static Vec2 snapped(Vec2 point);
};

} // namespace engine
