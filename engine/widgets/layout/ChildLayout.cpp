#include "engine/widgets/layout/ChildLayout.h"

#include "engine/core/Sorting.h"
#include "engine/widgets/controls/ScrollView.h"

namespace engine {

DESCRIBE_ENUM(LayoutFlow, horizontal, vertical)
DESCRIBE(ChildLayout, flow, perLine, pivot, skipsInactive, sortsByName, onArranged, arrange)

List<Ref<SceneObject>> ChildLayout::items() const {
    List<Ref<SceneObject>> placed = object().children();
    if (skipsInactive) placed.removeIf([](const Ref<SceneObject>& child) { return !child->isSwitchedOn(); });
    if (sortsByName) sortStably(placed, [](const auto& a, const auto& b) { return a->name < b->name; });
    return placed;
}

void ChildLayout::arrange() {
    // How large a child is may depend on a layout of its own.
    for (const Ref<ChildLayout>& inner : object().allBelow<ChildLayout>())
        if (&inner->object() != &object() && inner->isEnabled()) inner->lateUpdate();
    if (const List<Ref<SceneObject>> placed = items(); !placed.empty()) place(placed);
    if (const Ref<ScrollView> view = object().getAbove<ScrollView>()) view->updateScrollBars();
    onArranged();
}

ChildLayout::Cell ChildLayout::cellOf(int index) const {
    const int along = perLine > 0 ? index % perLine : index, line = perLine > 0 ? index / perLine : 0;
    return flow == LayoutFlow::horizontal ? Cell{along, line} : Cell{line, along};
}

ChildLayout::Cell ChildLayout::cellCount(int itemCount) const {
    const Cell last = cellOf(itemCount - 1);
    const Cell lastOfFirstLine = cellOf((perLine > 0 ? std::min(perLine, itemCount) : itemCount) - 1);
    return {std::max(last.column, lastOfFirstLine.column) + 1, std::max(last.row, lastOfFirstLine.row) + 1};
}

void ChildLayout::lateUpdate() {
    setEnabled(false);
    arrange();
}

} // namespace engine
