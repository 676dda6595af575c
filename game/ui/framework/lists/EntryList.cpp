/*
 * Hands the count and fill callback to the recycled rows, directly or through the grid helper, and
 * only then fits view, bar and empty note, since these depend on the rows as laid out.
 */
#include "game/ui/framework/lists/EntryList.h"

#include "engine/widgets/Widgets.h"
#include "game/ui/framework/lists/ShowGrid.h"
#include "game/ui/framework/lists/UIInfiniteScrollBar.h"
#include "game/ui/framework/lists/UIWrapContent.h"

DESCRIBE(EntryList, View, Rows, Bar, Empty)

void EntryList::ShowEntries(int count, FillEntry fill) {
    Rows->ShowEntries(count, std::move(fill));
    FitTo(count);
}

void EntryList::FitTo(int count) {
    View->setEnabled(View->overflows());
    Bar->Reposition();
    Empty->setActive(count == 0);
}

void EntryList::ShowCells(int count, FillEntry fill) {
    ShowGrid(*Rows, count, fill);
    // This is the number of cells, not rows; it only matters whether it is zero.
    FitTo(count);
}

void EntryList::Refill() { Rows->ResetAll(); }

int EntryList::RowCount() const { return Rows->object().children().size(); }
