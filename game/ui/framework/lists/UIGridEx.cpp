/*
 * Lays out the children in lines of equal cells, filtered and sorted as configured, and then lets
 * a scroll view above refresh its bars. The layout runs once at the start and later on a direct
 * call or when `repositionNow` is set.
 */
#include "game/ui/framework/lists/UIGridEx.h"

#include "engine/core/Sorting.h"
#include "engine/widgets/controls/ScrollView.h"

DESCRIBE_ENUM(GridDatumPoint, Left, Center, Right)
DESCRIBE_ENUM(UIGridEx::Arrangement, Horizontal, Vertical)
DESCRIBE(UIGridEx, arrangement, maxPerLine, cellWidth, cellHeight, repositionNow, sorted, hideInactive, gridDatumPoint,
         Reposition, ("private"), mStarted)

void UIGridEx::whenStarted() {
    mStarted = true;
    Reposition();
}

void UIGridEx::update() {
    if (repositionNow) Reposition();
}

bool UIGridEx::SortByName(const Ref<SceneObject>& a, const Ref<SceneObject>& b) {
    return toLower(a->name) < toLower(b->name);
}

float UIGridEx::DatumOffset() const {
    const int children = object().children().size();
    // Counts steps between cells: 5 children at 3 per line give 2, so `Center` shifts by 1 and the
    // columns stand at -1, 0 and 1.
    const float last = (maxPerLine > 0 ? std::min(maxPerLine, children) : children) - 1.f;
    if (gridDatumPoint == GridDatumPoint::Left) return 0;
    return gridDatumPoint == GridDatumPoint::Right ? last : last / 2;
}

void UIGridEx::Reposition() {
    // A call before the start leaves the request standing; a later one clears it.
    repositionNow = !mStarted;
    if (!mStarted) return;
    List<Ref<SceneObject>> cells = object().children();
    if (hideInactive) cells.removeIf([](const Ref<SceneObject>& cell) { return !cell->isSwitchedOn(); });
    if (sorted) sortStably(cells, SortByName);

    // This is 0 without cells, but then the loop doesn't divide by it.
    const int perLine = maxPerLine > 0 ? maxPerLine : cells.size();
    for (int i = 0; i < cells.size(); ++i) {
        const float inLine = i % perLine - DatumOffset(), line = static_cast<float>(i / perLine);
        const Vec2 place = arrangement == Arrangement::Horizontal ? Vec2{inLine, line} : Vec2{line, inLine};
        cells[i]->setLocalPosition({place.x * cellWidth, -place.y * cellHeight, cells[i]->localPosition().z});
    }
    if (const Ref<ScrollView> view = object().getAbove<ScrollView>()) view->updateScrollBars();
}
