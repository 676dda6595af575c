#include "game/ui/framework/lists/EntryList.h"

#include "engine/widgets/Widgets.h"
#include "game/ui/framework/lists/UIInfiniteScrollBar.h"
#include "game/ui/framework/lists/UIWrapContent.h"

DESCRIBE(EntryList, View, Rows, Bar, Empty)

void EntryList::ShowEntries(int count, FillEntry fill) {
    Rows->ShowEntries(count, std::move(fill));
    View->setEnabled(View->overflows());
    Bar->Reposition();
    Empty->setActive(count == 0);
}

void EntryList::ShowCells(int count, FillEntry fill) {
    const int perRow = Rows->object().children().front()->children().size();
    const auto fillRow = [count, perRow, fill](SceneObject& row, int line) {
        int entry = line * perRow;
        for (const Ref<SceneObject>& cell : row.children()) {
            cell->setActive(entry < count);
            if (entry < count) fill(*cell, entry);
            ++entry;
        }
    };
    ShowEntries((count + perRow - 1) / perRow, {this, fillRow});
}

void EntryList::Refill() { Rows->ResetAll(); }

int EntryList::RowCount() const { return Rows->object().children().size(); }
