#include "engine/widgets/text/GlyphSheet.h"

#include "engine/render/Texture.h"
#include "engine/scene/FrameLoop.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/pictures/ShelfPacker.h"

namespace engine {

namespace {

constexpr int firstSheetSide = 1024, largestSheetSide = 2048;
constexpr int largestGlyphPixels = 256;

struct SheetState {
    Ref<Texture> texture;
    ShelfPacker packer{0, 0};
    int side = firstSheetSide;
    Rect solidUv;
    float pixelsPerUnit = 1;
} glyphSheet;
int sheetGeneration = 0;

const FrameHook forgetGlyphs(FramePhase::shutdown, [] {
    glyphSheet = {};
    ++sheetGeneration;
});

void startSheet() {
    ++sheetGeneration;
    glyphSheet.packer = ShelfPacker(glyphSheet.side, glyphSheet.side);
    glyphSheet.texture = make<Texture>(glyphSheet.packer.blankSheet());
    glyphSheet.texture->name = "Glyphs";
    glyphSheet.solidUv = GlyphSheet::add(Image::filled(4, 4, Color::white));
}

} // namespace

Ref<Texture> GlyphSheet::texture() {
    if (!glyphSheet.texture) startSheet();
    return glyphSheet.texture;
}

int GlyphSheet::generation() noexcept { return sheetGeneration; }

Rect GlyphSheet::add(const Image& image) {
    texture();
    std::optional<ShelfPacker::Place> place = glyphSheet.packer.take(image.width, image.height);
    if (!place) {
        glyphSheet.side = largestSheetSide;
        startSheet();
        Widget::refreshAll();
        place = glyphSheet.packer.take(image.width, image.height);
    }
    if (!place) return {};
    glyphSheet.texture->paste(image, place->left, place->top);
    const float halfPixel = 0.5f / glyphSheet.side;
    return widened(glyphSheet.packer.innerUv(*place, image), {halfPixel, halfPixel});
}

Rect GlyphSheet::solidUv() {
    texture();
    return glyphSheet.solidUv;
}

void GlyphSheet::setPixelsPerUnit(float pixels) {
    if (pixels > 0 && std::exchange(glyphSheet.pixelsPerUnit, pixels) != pixels) Widget::refreshAll();
}

int GlyphSheet::pixelSizeFor(float fontSize) {
    return std::clamp(roundHalfAway(fontSize * glyphSheet.pixelsPerUnit), 1, largestGlyphPixels);
}

Vec2 GlyphSheet::snapped(Vec2 point) {
    const Vec2 pixels = point * glyphSheet.pixelsPerUnit;
    return Vec2{std::round(pixels.x), std::round(pixels.y)} / glyphSheet.pixelsPerUnit;
}

} // namespace engine
