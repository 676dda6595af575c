#include "game/ui/screens/inventory/melting/UIMeltingSelect.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/model/items/Melting.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/lists/ShowGrid.h"
#include "game/ui/framework/lists/UIInfiniteScrollBar.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/screens/inventory/UIEquipment.h"

DESCRIBE(UIMeltingSelect, m_Icons, m_Wrap, scrollBar, m_BlackPanel, Nothing, m_ConfirmButton, ("private"), m_EquipList,
         m_SelectList)

void UIMeltingSelect::Init(const Pieces& items, const Callback<void(const Pieces&)>& onConfirm) {
    m_SelectList = items;
    m_EquipList = Melting::Candidates();
    Nothing->setActive(m_EquipList.empty());
    ShowGrid(*m_Wrap, m_EquipList.size(),
             {this, [this](SceneObject& cell, int index) { SetEquipListIcon(index, *cell.get<UIEquipment>()); }});
    scrollBar->Reposition();
    ShowChosen();

    m_ConfirmButton->onClick.set({this, [this, onConfirm] {
                                      onConfirm(m_SelectList);
                                      OnClose();
                                  }});
}

void UIMeltingSelect::SetSelectItem(int index, const Ref<Item>& item) {
    if (!m_SelectList.hasIndex(index)) return;
    m_SelectList[index] = item;
    ShowChosen();
    m_Wrap->ResetAll();
}

void UIMeltingSelect::ShowChosen() {
    for (int i = 0; i < m_Icons.size(); ++i) {
        const Ref<Item>& piece = m_SelectList[i];
        m_Icons[i]->SetEquipment(piece, piece ? piece->UseLevel : 0, {this, [this, i] { SetSelectItem(i, nullptr); }});
        m_Icons[i]->SetType(piece ? UIEquipment::EType::eNormal : UIEquipment::EType::eEmpty);
    }
    m_BlackPanel->setActive(FindEmptyIndex() < 0);
}

void UIMeltingSelect::SetEquipListIcon(int index, UIEquipment& cell) {
    const Ref<Item> stack = m_EquipList[index];
    const auto pick = [this, stack] {
        if (UnitsLeft(stack) > 0) SetSelectItem(FindEmptyIndex(), stack);
    };
    cell.SetEquipment(stack, stack->UseLevel, {this, pick});
    cell.SetType(UnitsLeft(stack) > 0 ? UIEquipment::EType::eNormal : UIEquipment::EType::eSelect);
    cell.Count->setText(concat("x", UnitsLeft(stack)));
}

int UIMeltingSelect::UnitsLeft(const Ref<Item>& stack) const {
    return stack->Amount - static_cast<int>(std::ranges::count(m_SelectList, stack));
}
