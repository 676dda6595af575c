#pragma once
#include "engine/display/Image.h"
#include "engine/widgets/text/Font.h"

namespace engine {

/// One font file, opened. Lengths are shares of the font size. Internal to the toolkit.
class Typeface final : public Object {
public:
    static Result<Ref<Typeface>> fromBytes(std::string bytes);
    /// Reads only what is used of the file, which suits a large one.
    static Result<Ref<Typeface>> fromFile(const std::string& path);

    Typeface();
    ~Typeface() override;

    /// 0 when it lacks the character.
    unsigned indexOf(char32_t character) const;
    float advance(unsigned index) const;
    float kerning(unsigned left, unsigned right) const;
    /// Renders the glyph into the glyph sheet unless it is there already.
    Glyph glyph(unsigned index, GlyphStyle style);

private:
    struct Opened;

    Glyph render(unsigned index, GlyphStyle style) const;

    std::unique_ptr<Opened> opened;
    Dictionary<std::uint64_t, Glyph> glyphs;
    int glyphsGeneration = 0;
};

} // namespace engine
