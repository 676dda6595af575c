#pragma once
#include "game/foundation/Engine.h"

class Item;

/// A short list whose entries each have an object of their own: copies of a pattern, made when they are first needed
/// and used again afterwards. A layout beside it lines them up. For long lists see `UIWrapContent`.
///
///     Rows->Show<QuestRow>(quests.size(), [&](QuestRow& row, int i) { row.Init(quests[i]); });
class RowPool : public Component {
public:
    /// Hides the copies that are left over.
    template<class Row, class Fill> void Show(int count, Fill fill) {
        SetCount(count);
        for (int i = 0; i < count; ++i) fill(*At<Row>(i), i);
    }
    /// For a pattern that is an `ItemSlot`: the items with their tips.
    void ShowItems(const List<Ref<Item>>& items);

    template<class Row> Ref<Row> At(int index) const { return m_rows[index]->get<Row>(); }

    /// A template, or an object of this one that is switched off. Copies are named after it: "Row0", "Row1" …
    Ref<SceneObject> pattern;

private:
    static const Type description;

    void SetCount(int count);

    List<Ref<SceneObject>> m_rows;
};
