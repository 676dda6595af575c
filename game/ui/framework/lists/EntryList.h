#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class UIInfiniteScrollBar;
class UIWrapContent;

/// A whole list: recycled rows in a scroll view, its bar, and a note for when it is empty. Start from
/// "UI/Kit/EntryList", and put the rows below "View/Rows".
///
///     list->Show<MemberRow>(members, [](MemberRow& row, const Member& member) { row.Fill(member); });
class EntryList : public Component {
public:
    using FillEntry = Callback<void(SceneObject& row, int entry)>;

    /// From the first entry on.
    void ShowEntries(int count, FillEntry fill);
    /// The same for rows whose children are cells: `fill` gets a cell, and those that are left over are hidden.
    void ShowCells(int count, FillEntry fill);
    /// Keeps a copy of the entries, and hands each to the `Row` component of its row.
    template<class Row, class Entry, class Fill> void Show(const List<Entry>& entries, Fill fill) {
        ShowEntries(entries.size(), Filler<Row>(entries, fill));
    }
    template<class Cell, class Entry, class Fill> void ShowCells(const List<Entry>& entries, Fill fill) {
        ShowCells(entries.size(), Filler<Cell>(entries, fill));
    }
    /// Fills the rows again where they stand.
    void Refill();
    int RowCount() const;

    Ref<ScrollView> View;
    Ref<UIWrapContent> Rows;
    Ref<UIInfiniteScrollBar> Bar;
    Ref<SceneObject> Empty;

private:
    static const Type description;

    /// Lets the view scroll only if it has to, and shows the note for no entries.
    void FitTo(int count);
    template<class Part, class Entry, class Fill> FillEntry Filler(const List<Entry>& entries, Fill fill) {
        return {this, [entries, fill](SceneObject& place, int i) { fill(*place.get<Part>(), entries[i]); }};
    }
};
