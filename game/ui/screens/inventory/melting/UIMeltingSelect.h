#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;
class UIEquipment;
class UIInfiniteScrollBar;
class UIWrapContent;

/// Lets the player fill the furnace's cells by hand. Nothing changes for the furnace until the choice is confirmed.
class UIMeltingSelect : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIMeltingSelect";
    using Pieces = List<Ref<Item>>;

    /// Both lists have an entry for each cell: a stack of the bag, of which it takes one unit, or nothing.
    void Init(const Pieces& items, const Callback<void(const Pieces&)>& onConfirm);
    /// No item frees the cell.
    void SetSelectItem(int index, const Ref<Item>& item);

    List<Ref<UIEquipment>> m_Icons;
    Ref<UIWrapContent> m_Wrap;
    Ref<UIInfiniteScrollBar> scrollBar;
    /// Covers the list while no cell is free.
    Ref<SceneObject> m_BlackPanel, Nothing;
    Ref<Button> m_ConfirmButton;

private:
    static const Type description;

    void ShowChosen();
    void SetEquipListIcon(int index, UIEquipment& cell);
    int UnitsLeft(const Ref<Item>& stack) const;
    int FindEmptyIndex() const { return m_SelectList.indexOf(nullptr); }

    Pieces m_EquipList, m_SelectList;
};
