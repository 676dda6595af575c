#pragma once
#include "engine/assets/Resources.h"

namespace engine {

class Typeface;

/// How a character is rendered into the glyph sheet.
struct GlyphStyle {
    int pixelSize = 0;
    float outlinePixels = 0; ///< the glyph grown by that much, to be drawn behind the plain one
    bool bold = false;
};

/// A character in the glyph sheet.
struct Glyph {
    Rect place; ///< in pixels from the pen on the baseline; without area for a blank
    Rect uv;
};

/// Characters of any size from a chain of typefaces: each comes from the first that has it. One that none has is
/// logged once and leaves a gap.
///
/// It is read from a ".ttf" or ".otf" file, or from a ".font" file that names one such file a line: each lies beside
/// it, or among the device's fonts.
class Font : public Asset {
public:
    /// What a label without a font writes in.
    static Ref<Font> standard();
    static Result<Ref<Object>> read(const AssetFile& file);

    /// How far the pen moves, as a share of the font size.
    float advance(char32_t character);
    /// What is added to that between two characters.
    float kerning(char32_t left, char32_t right);

    /// Renders the character into the glyph sheet on first use.
    Glyph glyph(char32_t character, GlyphStyle style);
    /// Renders the characters ahead of their use, for a font size in interface units.
    void prepare(std::string_view text, float fontSize, bool bold = false);

    const Ref<Font>& replacement() const noexcept { return replacement_; }
    /// From now on every label in this font writes in the other. Nothing, or the font itself, ends that.
    void setReplacement(const Ref<Font>& other);

private:
    static const Type description;

    struct Character {
        Typeface* face = nullptr;
        unsigned index = 0;
        float advance = 0;
    };

    Character lookUp(char32_t character);

    List<Ref<Typeface>> faces_;
    Dictionary<std::uint32_t, Character> characters_;
    Ref<Font> replacement_;
};

} // namespace engine
