/*
 * Turns a list of cells into a list of rows, taking the column count from the first row, which
 * must therefore exist and have cells.
 */
#include "game/ui/framework/lists/ShowGrid.h"

#include "game/ui/framework/lists/UIWrapContent.h"

void ShowGrid(UIWrapContent& rows, int count, const Callback<void(SceneObject&, int)>& fill) {
    const int columns = rows.object().children().front()->children().size();
    const auto fillRow = [=](SceneObject& row, int rowIndex) {
        int entry = rowIndex * columns;
        for (const Ref<SceneObject>& cell : row.children()) {
            cell->setActive(entry < count);
            if (entry < count) fill(*cell, entry);
            ++entry;
        }
    };
    // Seven entries in 3 columns give 3 rows; the last fills one cell and hides two.
    rows.ShowEntries((count + columns - 1) / columns, {&rows, fillRow});
}
