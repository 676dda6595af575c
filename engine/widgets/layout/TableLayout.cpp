#include "engine/widgets/layout/TableLayout.h"

#include "engine/widgets/InterfaceElement.h"

namespace engine {

DESCRIBE(TableLayout, gap, cellPivot)

namespace {

/// Where each length begins when they follow one another; the last entry is where one more would.
List<float> startsOf(const List<float>& lengths, float gap) {
    List<float> starts{0};
    for (const float length : lengths) starts.add(starts.back() + length + gap);
    return starts;
}

} // namespace

void TableLayout::place(const List<Ref<SceneObject>>& items) {
    const Cell count = cellCount(items.size());
    List<float> widths(count.column), heights(count.row);
    List<Rect> bounds;
    for (int i = 0; i < items.size(); ++i) {
        const Rect nothing = shifted({}, items[i]->localPosition().xy());
        const Rect& rect = bounds.add(widgetBounds(*items[i], object()).value_or(nothing));
        const auto [column, row] = cellOf(i);
        widths[column] = std::max(widths[column], rect.width);
        heights[row] = std::max(heights[row], rect.height);
    }

    const List<float> lefts = startsOf(widths, gap.x), tops = startsOf(heights, gap.y);
    const Vec2 corner = pointOf(rectAround(pivot, Vec2{lefts.back(), tops.back()} - gap), Pivot::topLeft);
    for (int i = 0; i < items.size(); ++i) {
        const auto [column, row] = cellOf(i);
        const Rect cell{corner.x + lefts[column], corner.y - tops[row] - heights[row], widths[column], heights[row]};
        const Vec2 shift = pointOf(cell, cellPivot) - pointOf(bounds[i], cellPivot);
        items[i]->setLocalPosition(items[i]->localPosition() + withZ(shift));
    }
}

} // namespace engine
