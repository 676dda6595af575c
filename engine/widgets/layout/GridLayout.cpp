#include "engine/widgets/layout/GridLayout.h"

namespace engine {

DESCRIBE(GridLayout, cell)

void GridLayout::place(const List<Ref<SceneObject>>& items) {
    const Cell count = cellCount(items.size());
    const Vec2 first = pointOf(rectAround(pivot, cell * Vec2{count.column - 1.f, count.row - 1.f}), Pivot::topLeft);
    for (int i = 0; i < items.size(); ++i) {
        const auto [column, row] = cellOf(i);
        const Vec2 position = first + Vec2{column * cell.x, -row * cell.y};
        items[i]->setLocalPosition(withZ(position, items[i]->localPosition().z));
    }
}

} // namespace engine
