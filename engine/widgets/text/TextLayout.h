#pragma once
#include "engine/widgets/text/Font.h"

namespace engine {

struct TextStyle {
    float fontSize = 0;
    Vec2 spacing;                  ///< added between characters, and between lines
    std::optional<float> maxWidth; ///< where lines wrap
    bool markup = true;
};

/// Breaks a text into lines and places its characters. A line is as high as the font size.
///
/// Lines wrap after blanks and between East Asian characters, and inside a word only when it is longer than a line.
/// Markup: "[RRGGBB]" or "[RRGGBBAA]" starts a colour and "[-]" ends it; "[b]", "[i]" and "[u]" last until "[/b]",
/// "[/i]" and "[/u]". Other brackets are text. NULs are ignored.
class TextLayout {
public:
    struct Look {
        std::optional<Color> color;
        bool bold = false, italic = false, underlined = false;
    };
    struct Character {
        char32_t code;
        int offset; ///< in the text, in bytes
        Look look;
        float x = 0, width = 0; ///< within its line
    };
    struct Line {
        int first, end; ///< its characters
        float width;    ///< without the blanks at which it was wrapped
    };

    /// Keeps its room, so that laying out anew allocates nothing.
    void arrange(std::string_view text, Font& font, const TextStyle& style);
    /// Drops the lines that reach below that height, but never the first.
    void cutOffAt(float height);
    void clear();

    Vec2 size() const;
    float fontSize() const noexcept { return style.fontSize; }
    /// From one line to the next.
    float linePitch() const noexcept { return style.fontSize + style.spacing.y; }
    /// Whether a word had to be torn apart.
    bool splitsWord() const noexcept { return wordIsSplit; }

    List<Character> characters;
    List<Line> lines;

private:
    void parse(std::string_view text);
    bool takeTag(std::string_view rest, std::size_t& position, Look& look);
    int fillLine(int first, Font& font);

    TextStyle style;
    List<Color> openColors;
    bool wordIsSplit = false;
};

} // namespace engine
