/*
 * Opens a font with FreeType, measures its glyphs and renders them into the shared glyph sheet
 * when they are first asked for. The index found for a character is what the measuring and
 * rendering methods take. Measures are shares of the em and hold for any size, whereas a rendered
 * glyph belongs to one size, outline and weight and is remembered under these until the sheet's
 * generation changes.
 */
#include "engine/widgets/text/Typeface.h"

#include "engine/widgets/FlatPose.h"
#include "engine/widgets/text/GlyphSheet.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace engine {

// Closing the library also closes the face, so the face needs no call of its own. FreeType doesn't
// copy a font opened from memory, so the bytes must outlive the face; as a member they are
// destroyed only after the destructor's body has run.
struct Typeface::Opened {
    Opened() { FT_Init_FreeType(&library); }
    ~Opened() { FT_Done_FreeType(library); }

    FT_Library library = nullptr;
    FT_Face face = nullptr;
    std::string bytes;
};

namespace {

/// FreeType counts in 64ths of a pixel.
constexpr int subpixels = 64;
/// How much bold widens a stroke, as a share of the font size.
constexpr float boldGrowth = 0.035f;

/// White, with the coverage as its opacity, and a clear pixel on every side.
Image imageOf(const FT_Bitmap& bitmap) {
    const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
    Image image = Image::filled(width + 2, height + 2, Color::white.withAlpha(0));
    // Writes only the opacity, the fourth byte of a pixel. Rows are stepped by the pitch, which
    // can be more than the width. In a bitmap 3 wide the image is 5 wide, so the first coverage
    // value goes to pixel 6, byte 27.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            image.pixels[4 * ((y + 1) * image.width + x + 1) + 3] =
                static_cast<char>(bitmap.buffer[y * bitmap.pitch + x]);
    return image;
}

void growOutline(FT_Library library, FT_Glyph& shape, float pixels) {
    FT_Stroker stroker = nullptr;
    if (FT_Stroker_New(library, &stroker)) return;
    FT_Stroker_Set(stroker, roundHalfAway(pixels * subpixels), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // Takes the outer border and replaces the shape by it, freeing the former one. When no stroker
    // could be made, the shape stays as it was.
    FT_Glyph_StrokeBorder(&shape, stroker, false, true);
    FT_Stroker_Done(stroker);
}

} // namespace

Typeface::Typeface() : opened(std::make_unique<Opened>()) {}
// Defined here because the unique_ptr can delete Opened only where that type is complete.
Typeface::~Typeface() = default;

Result<Ref<Typeface>> Typeface::fromBytes(std::string bytes) {
    const Ref<Typeface> typeface = make<Typeface>();
    auto& [library, face, kept] = *typeface->opened;
    // The bytes must reach their final place before the face is given a pointer to them.
    kept = std::move(bytes);
    const auto* start = reinterpret_cast<const FT_Byte*>(kept.data());
    if (FT_New_Memory_Face(library, start, std::ssize(kept), 0, &face) || !FT_IS_SCALABLE(face))
        return Failure{"it is no scalable font"};
    return typeface;
}

Result<Ref<Typeface>> Typeface::fromFile(const std::string& path) {
    const Ref<Typeface> typeface = make<Typeface>();
    Opened& file = *typeface->opened;
    if (FT_New_Face(file.library, path.c_str(), 0, &file.face) || !FT_IS_SCALABLE(file.face))
        return Failure{concat(path, " is no scalable font")};
    return typeface;
}

unsigned Typeface::indexOf(char32_t character) const { return FT_Get_Char_Index(opened->face, character); }

// Unscaled advances are in font units: 1024 units of a 2048-unit em give 0.5.
float Typeface::advance(unsigned index) const {
    FT_Fixed units = 0;
    FT_Get_Advance(opened->face, index, FT_LOAD_NO_SCALE, &units);
    return static_cast<float>(units) / opened->face->units_per_EM;
}

float Typeface::kerning(unsigned left, unsigned right) const {
    FT_Vector units{};
    FT_Get_Kerning(opened->face, left, right, FT_KERNING_UNSCALED, &units);
    return static_cast<float>(units.x) / opened->face->units_per_EM;
}

Glyph Typeface::glyph(unsigned index, GlyphStyle style) {
    // Outlines are rounded to quarter pixels, so that nearly equal ones share a glyph: 0.3 becomes
    // 1 quarter, or 0.25. The upper limit of 255, or 63.75 pixels, keeps the number within its
    // eight bits of the key.
    const std::uint64_t quarterPixels = std::clamp(roundHalfAway(style.outlinePixels * 4), 0, 255);
    // From the top: the index in 32 bits, the size in 16, the outline in 8 and the weight in the
    // lowest bit.
    const std::uint64_t key = std::uint64_t{index} << 32 | style.pixelSize << 16 | quarterPixels << 8 | style.bold;
    const Glyph* known = glyphsGeneration == GlyphSheet::generation() ? glyphs.find(key) : nullptr;
    if (known) return *known;

    // Rendered with the rounded outline, so that the result fits its key whichever request came
    // first.
    const Glyph rendered = render(index, {style.pixelSize, quarterPixels / 4.f, style.bold});
    // Compared after rendering, so that a new generation begun while the glyph was added is
    // noticed too. Glyphs of an older generation go before the new one is stored.
    if (std::exchange(glyphsGeneration, GlyphSheet::generation()) != GlyphSheet::generation()) glyphs.clear();
    return glyphs[key] = rendered;
}

Glyph Typeface::render(unsigned index, GlyphStyle style) const {
    const FT_Face face = opened->face;
    // One face serves every size, so the size is set before each load.
    FT_Set_Pixel_Sizes(face, 0, style.pixelSize);
    if (FT_Load_Glyph(face, index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return {};
    // Done before FT_Get_Glyph copies the outline. At 40 pixels the growth is 40 * 0.035 * 64 =
    // 89.6, rounded to 90 64ths, or about 1.4 pixels.
    if (style.bold) FT_Outline_Embolden(&face->glyph->outline, roundHalfAway(style.pixelSize * boldGrowth * subpixels));
    FT_Glyph shape = nullptr;
    if (FT_Get_Glyph(face->glyph, &shape)) return {};
    if (style.outlinePixels > 0) growOutline(opened->library, shape, style.outlinePixels);

    Glyph rendered;
    // On success the bitmap replaces the shape, which is freed; on failure the shape stays. Either
    // way one glyph is left for FT_Done_Glyph.
    if (!FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true)) {
        const auto& pixels = *reinterpret_cast<FT_BitmapGlyph>(shape);
        const Vec2 size(pixels.bitmap.width, pixels.bitmap.rows);
        // The quad takes in the clear pixels, or text between two pixel columns would lose its soft edge.
        const Rect inked{static_cast<float>(pixels.left), pixels.top - size.y, size.x, size.y};
        // A blank has no pixels, so it takes no room in the sheet and gives an empty glyph.
        if (size.x > 0) rendered = {widened(inked, {0.5f, 0.5f}), GlyphSheet::add(imageOf(pixels.bitmap))};
    }
    FT_Done_Glyph(shape);
    return rendered;
}

} // namespace engine
