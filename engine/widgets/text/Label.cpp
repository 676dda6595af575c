#include "engine/widgets/text/Label.h"

#include "engine/render/Texture.h"
#include "engine/widgets/text/GlyphSheet.h"
#include "engine/widgets/text/Translations.h"

namespace engine {

DESCRIBE_ENUM(TextAlign, byPivot, left, center, right)
DESCRIBE_ENUM(TextEffect, none, shadow, outline)
DESCRIBE(Label, ("text", &Self::text, &Self::setText), ("key", &Self::key, &Self::setKey), ("font", &Self::font_),
         ("fontSize", &Self::fontSize, &Self::setFontSize), ("spacing", &Self::spacing_), ("align", &Self::align_),
         ("wraps", &Self::wraps_), ("shrinks", &Self::shrinks_), ("markup", &Self::markup_), ("bold", &Self::bold_),
         ("effect", &Self::effect_), ("effectSize", &Self::effectSize_), ("effectColor", &Self::effectColor_),
         ("gradientTop", &Self::gradientTop_), ("gradientBottom", &Self::gradientBottom_), ("private"), text_, key_,
         fontSize_, isLaidOut_, layout_)

namespace {

constexpr float smallestFontSize = 8;
// As shares of the font size. The baseline centres capitals and Han characters in their line.
constexpr float baselineDrop = 0.86f, underlineDrop = 0.16f, underlineThickness = 0.07f;
constexpr float italicSlant = 0.2f;

TextLayout measuringLayout;

/// Draws the characters of one line after another.
struct GlyphPainter {
    WidgetGeometry& geometry;
    Font& font;
    float fontSize;
    float outline;

    void paint(const TextLayout::Character& character, bool bold, Vec2 pen, Color bottom, Color top) const {
        const int pixelSize = GlyphSheet::pixelSizeFor(fontSize);
        const float unitsPerPixel = fontSize / pixelSize;
        const Glyph glyph = font.glyph(character.code, {pixelSize, outline / unitsPerPixel, bold});
        if (glyph.place.width > 0) {
            const Rect place = Rect::between(glyph.place.min() * unitsPerPixel, glyph.place.max() * unitsPerPixel);
            const auto colorAt = [&](float y) { return mix(bottom, top, y / fontSize + 1 - baselineDrop); };
            geometry.addQuad(shifted(place, pen), glyph.uv, colorAt(place.y), colorAt(place.max().y));
            if (character.look.italic) slantLastQuad(pen.y);
        }
        if (character.look.underlined) {
            const Rect stroke{0, -underlineDrop * fontSize, character.width, underlineThickness * fontSize};
            geometry.addQuad(widened(shifted(stroke, pen), {outline + unitsPerPixel, outline}), GlyphSheet::solidUv(),
                             bottom);
        }
    }

    void slantLastQuad(float baseline) const {
        for (WidgetGeometry::Vertex& vertex : std::span(geometry.vertices).last(4))
            vertex.position.x += (vertex.position.y - baseline) * italicSlant;
    }
};

} // namespace

void Label::setText(std::string_view text) {
    key_.clear();
    reshape(text_, text);
}

void Label::setKey(std::string key) {
    key_ = std::move(key);
    if (!key_.empty()) reshape(text_, Translations::text(key_));
}

void Label::setGradient(Color top, Color bottom) {
    restyle(gradientTop_, top);
    restyle(gradientBottom_, bottom);
}

void Label::markReshaped() {
    Widget::markReshaped();
    isLaidOut_ = false;
}

TextStyle Label::wrappedStyle() const {
    const float width = givenSize().x;
    return {fontSize_, spacing_, wraps_ && width >= 0 ? std::optional(width) : std::nullopt, markup_};
}

void Label::fit(TextLayout& layout, std::string_view text) const {
    const Ref<Font> writing = text.empty() ? nullptr : font();
    if (!writing) return layout.clear();
    const Vec2 box = givenSize();
    const auto overflows = [&] {
        const Vec2 needed = layout.size();
        const bool tooWide = box.x >= 0 && needed.x > box.x + 0.5f;
        // A number or name that is too long for a one-line box reads better small than in two pieces.
        return tooWide || (box.y >= 0 && (needed.y > box.y || (layout.splitsWord() && box.y < 2 * fontSize_)));
    };

    TextStyle style = wrappedStyle();
    layout.arrange(text, *writing, style);
    while (shrinks_ && style.fontSize > smallestFontSize && overflows()) {
        style.fontSize = std::floor(std::min(style.fontSize - 1, style.fontSize * 0.97f));
        style.spacing = spacing_ * (style.fontSize / fontSize_);
        layout.arrange(text, *writing, style);
    }
    if (box.y >= 0) layout.cutOffAt(box.y);
}

const TextLayout& Label::layout() const {
    if (!std::exchange(isLaidOut_, true)) fit(layout_, text_);
    return layout_;
}

Vec2 Label::size() const {
    const Vec2 given = givenSize();
    if (given.x >= 0 && given.y >= 0) return given;
    const Vec2 printed = printedSize();
    return {given.x >= 0 ? given.x : std::ceil(printed.x), given.y >= 0 ? given.y : std::ceil(printed.y)};
}

Vec2 Label::measure(std::string_view text) const {
    if (!font()) return {};
    measuringLayout.arrange(text, *font(), {fontSize_, spacing_, std::nullopt, markup_});
    return measuringLayout.size();
}

Vec2 Label::measureWrapped(std::string_view text) const {
    if (!font()) return {};
    measuringLayout.arrange(text, *font(), wrappedStyle());
    return measuringLayout.size();
}

float Label::fittingFontSize(std::string_view text) const {
    fit(measuringLayout, text);
    return measuringLayout.lines.empty() ? fontSize_ : measuringLayout.fontSize();
}

Vec2 Label::lineOrigin(int line) const {
    const TextLayout& text = layout();
    const bool isEmpty = text.lines.empty();
    const Vec2 used = isEmpty ? Vec2{0, fontSize_} : Vec2{text.lines[line].width, text.size().y};
    Vec2 share = shareOf(pivot());
    if (align_ != TextAlign::byPivot) share.x = align_ == TextAlign::left ? 0 : align_ == TextAlign::center ? 0.5f : 1;
    return pointOf(localRect(), share) - used * share + Vec2{0, used.y - line * text.linePitch()};
}

Rect Label::caretAt(int offset) const {
    const TextLayout& text = layout();
    if (text.lines.empty()) return shifted({0, -fontSize_, 0, fontSize_}, lineOrigin(0));
    const Rect caret{0, -text.fontSize(), 0, text.fontSize()};
    for (int line = 0; line < text.lines.size(); ++line)
        for (int i = text.lines[line].first; i < text.lines[line].end; ++i)
            if (text.characters[i].offset >= offset)
                return shifted(caret, lineOrigin(line) + Vec2{text.characters[i].x, 0});
    return shifted(caret, lineOrigin(text.lines.size() - 1) + Vec2{text.lines.back().width, 0});
}

int Label::offsetNearest(Vec2 point) const {
    const TextLayout& text = layout();
    if (text.lines.empty()) return 0;
    const int line = std::clamp(floorToInt((lineOrigin(0).y - point.y) / text.linePitch()), 0, text.lines.size() - 1);
    const float x = point.x - lineOrigin(line).x;
    const bool isLastLine = line == text.lines.size() - 1;
    for (int i = text.lines[line].first; i < text.lines[line].end; ++i) {
        const TextLayout::Character& character = text.characters[i];
        const bool endsLine = !isLastLine && i == text.lines[line].end - 1;
        if (x < character.x + character.width / 2 || endsLine) return character.offset;
    }
    return static_cast<int>(text_.size());
}

void Label::build(WidgetGeometry& geometry) {
    if (layout().lines.empty()) return;
    geometry.texture = GlyphSheet::texture();
    geometry.snapsToPixels = true;
    if (effect_ == TextEffect::shadow) addText(geometry, {effectSize_, -effectSize_}, 0, effectColor_);
    if (effect_ == TextEffect::outline) addText(geometry, {}, effectSize_, effectColor_);
    addText(geometry, {}, 0, std::nullopt);
}

void Label::addText(WidgetGeometry& geometry, Vec2 shift, float outline, std::optional<Color> flatColor) const {
    const TextLayout& text = layout();
    const GlyphPainter painter{geometry, *font(), text.fontSize(), outline};
    for (int line = 0; line < text.lines.size(); ++line) {
        const Vec2 start = lineOrigin(line) + shift - Vec2{0, text.fontSize() * baselineDrop};
        for (int i = text.lines[line].first; i < text.lines[line].end; ++i) {
            const TextLayout::Character& character = text.characters[i];
            if (character.code == U'\n') continue;
            const Color color = character.look.color ? *character.look.color * tint() : drawnColor();
            painter.paint(character, bold_ || character.look.bold, GlyphSheet::snapped(start + Vec2{character.x, 0}),
                          flatColor.value_or(color * gradientBottom_), flatColor.value_or(color * gradientTop_));
        }
    }
}

} // namespace engine
