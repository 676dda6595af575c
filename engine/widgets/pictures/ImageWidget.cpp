#include "engine/widgets/pictures/ImageWidget.h"

namespace engine {

DESCRIBE_ENUM(FillShape, none, bar, column, circle)
DESCRIBE_ENUM(ImageFlip, none, horizontal, vertical, both)
DESCRIBE(ImageWidget, ("fill", &Self::fill, &Self::setFill), ("fillShape", &Self::fillShape_),
         ("invertFill", &Self::invertFill_), ("flip", &Self::flip_), ("tiled", &Self::tiled_), ("private"), fill_)

namespace {

/// More tiles than this along one side are stretched instead.
constexpr int maxTiles = 128;

/// A stretch along one axis: where it lies, and which shares of the image its ends show.
struct Span {
    float from, to;
    float imageFrom, imageTo;
};

/// The slices or tiles of an image along one axis.
class Spans {
public:
    void slice(float from, float length, float imageLength, float lowBorder, float highBorder) {
        const float squeeze = lowBorder + highBorder > length ? length / (lowBorder + highBorder) : 1;
        const float places[] = {from, from + lowBorder * squeeze, from + length - highBorder * squeeze, from + length};
        const float shares[] = {0, lowBorder / imageLength, 1 - highBorder / imageLength, 1};
        for (int i = 0; i < 3; ++i) spans[count++] = {places[i], places[i + 1], shares[i], shares[i + 1]};
    }
    void tile(float from, float length, float imageLength) {
        const float step = std::max(imageLength, length / maxTiles);
        for (; count < maxTiles && count * step < length; ++count)
            spans[count] = {from + count * step, from + (count + 1) * step, 0, 1};
        cut(from, from + length);
    }
    void mirror(float center) {
        for (Span& span : *this) span = {2 * center - span.to, 2 * center - span.from, span.imageTo, span.imageFrom};
    }
    /// Keeps what lies between the two places.
    void cut(float low, float high) {
        int kept = 0;
        for (const Span span : *this) {
            const float from = std::max(span.from, low), to = std::min(span.to, high);
            const auto image = [&](float at) {
                return mix(span.imageFrom, span.imageTo, shareOf(span.from, span.to, at));
            };
            if (from < to) spans[kept++] = {from, to, image(from), image(to)};
        }
        count = kept;
    }

    Span* begin() { return spans; }
    Span* end() { return spans + count; }

private:
    Span spans[maxTiles];
    int count = 0;
};

/// A fan from the centre to the edge, an eighth of a turn for each triangle. The turn is clockwise from the top.
void addSector(WidgetGeometry& geometry, const Rect& place, const Rect& uv, float turns, bool counterClockwise,
               Color color) {
    const auto addCorner = [&](Vec2 share) { geometry.addVertex(pointOf(place, share), pointOf(uv, share), color); };
    const auto edgeAt = [&](float turn) {
        const Vec2 ray{std::sin(turn * 2 * pi) * (counterClockwise ? -1 : 1), std::cos(turn * 2 * pi)};
        return Vec2{0.5f, 0.5f} + ray / (2 * std::max(std::abs(ray.x), std::abs(ray.y)));
    };
    for (float quarter = 0; quarter < turns; quarter += 0.25f) {
        addCorner({0.5f, 0.5f});
        for (const float eighths : {0, 1, 2}) addCorner(edgeAt(std::min(quarter + eighths / 8, turns)));
    }
}

} // namespace

Vec2 ImageWidget::size() const {
    const Vec2 given = givenSize();
    if (given.x >= 0 && given.y >= 0) return given;
    const Vec2 image = imageSize();
    if (image.x <= 0 || image.y <= 0) return Widget::size();
    if (given.x >= 0) return {given.x, tiled_ ? image.y : image.y * given.x / image.x};
    if (given.y >= 0) return {tiled_ ? image.x : image.x * given.y / image.y, given.y};
    return image;
}

Rect ImageWidget::filledPart(const Rect& whole) const {
    const Vec2 size = whole.size() * (fillShape_ == FillShape::column ? Vec2{1, fill_} : Vec2{fill_, 1});
    return invertFill_ ? Rect::between(whole.max() - size, whole.max()) : Rect{whole.x, whole.y, size.x, size.y};
}

void ImageWidget::addImage(WidgetGeometry& geometry, const Rect& uv, Vec2 image, SliceBorder border) const {
    const Rect place = localRect();
    if (place.width <= 0 || place.height <= 0 || image.x <= 0 || image.y <= 0) return;
    const bool flipsX = flip_ == ImageFlip::horizontal || flip_ == ImageFlip::both;
    const bool flipsY = flip_ == ImageFlip::vertical || flip_ == ImageFlip::both;
    if (fillShape_ == FillShape::circle) {
        const Vec2 first{flipsX ? 1.f : 0.f, flipsY ? 1.f : 0.f};
        const Rect flipped = Rect::between(pointOf(uv, first), pointOf(uv, Vec2{1, 1} - first));
        return addSector(geometry, place, flipped, fill_, invertFill_, drawnColor());
    }

    Spans columns, rows;
    if (tiled_) {
        columns.tile(place.x, place.width, image.x);
        rows.tile(place.y, place.height, image.y);
    } else {
        columns.slice(place.x, place.width, image.x, border.left, border.right);
        rows.slice(place.y, place.height, image.y, border.bottom, border.top);
    }
    if (flipsX) columns.mirror(place.center().x);
    if (flipsY) rows.mirror(place.center().y);
    const Rect shown = filledPart(place);
    columns.cut(shown.x, shown.max().x);
    rows.cut(shown.y, shown.max().y);

    for (const Span& row : rows)
        for (const Span& column : columns)
            geometry.addQuad(Rect::between({column.from, row.from}, {column.to, row.to}),
                             Rect::between(pointOf(uv, Vec2{column.imageFrom, row.imageFrom}),
                                           pointOf(uv, Vec2{column.imageTo, row.imageTo})),
                             drawnColor());
}

} // namespace engine
