#pragma once
#include "engine/core/Core.h"

namespace engine {

/// A stretch of the developer GUI's text that has one look.
struct TextRun {
    std::string_view text;
    Color color;
    float fontSize;
    bool bold = false;
};

/// Splits a text at the tags `<color=NAME or #RRGGBBAA>`, `<size=N>`, `<b>` and `<i>`, and at their ends. Italics look
/// like the rest, and any other angle bracket is a character. The runs point into `text`.
List<TextRun> readRichText(std::string_view text, Color color, float fontSize);
std::string withoutTags(std::string_view text);

} // namespace engine
