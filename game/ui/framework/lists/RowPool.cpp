/*
 * Keeps one copy of the pattern per entry and never destroys any; a smaller count merely switches
 * the rest off.
 */
#include "game/ui/framework/lists/RowPool.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(RowPool, pattern, ("private"), m_rows)

void RowPool::ShowItems(const List<Ref<Item>>& items) {
    Show<ItemSlot>(items.size(),
                   [&](ItemSlot& cell, int i) { cell.SetItem(items[i], true, ItemSlotType::None, true); });
}

void RowPool::SetCount(int count) {
    // After counts of 5 and 2, five copies exist and 2 to 4 are off; a later 4 creates nothing.
    while (m_rows.size() < count) {
        const Ref<SceneObject> row = instantiate(pattern, &object());
        row->name = concat(pattern->name, m_rows.size());
        m_rows.add(row);
    }
    for (int i = 0; i < m_rows.size(); ++i) m_rows[i]->setActive(i < count);
    if (const Ref<ChildLayout> layout = object().get<ChildLayout>()) layout->arrange();
}
