#include "game/ui/screens/relic/runes/UIRuneOnCompare.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/screens/relic/RelicSlot.h"

DESCRIBE(UIRuneOnCompare, m_LeftSlot, m_RightSlot, Left_ItemName, Left_data, Right_ItemName, Right_data, Sp_UpDown,
         Btn_OnClick, Btn_Close2)

void UIRuneOnCompare::SetItem(const Ref<Item>& left, const Ref<Item>& right, int position, int slot) {
    SetSlot(position, slot);
    ShowSide(left, *m_LeftSlot, *Left_ItemName, *Left_data);
    ShowSide(right, *m_RightSlot, *Right_ItemName, *Right_data);
    ShowArrows(left ? left->GetAttr(0) : AttributeMap(), right->GetAttr(0));
    Btn_OnClick->onClick.set({this, [this, right] { Fit(*right); }});
    Btn_Close2->onClick.set({this, &UIRuneOnCompare::Leave});
}

void UIRuneOnCompare::ShowSide(const Ref<Item>& rune, RelicSlot& cell, Label& name, Label& attributes) {
    cell.Init(rune);
    if (rune) cell.setRuneKind(rune->Item_SubType);
    name.setText(rune ? rune->Name : Translations::text("UI290044"));
    attributes.setText(rune ? AttributesOf(*rune) : "");
}

void UIRuneOnCompare::ShowArrows(const AttributeMap& left, const AttributeMap& right) {
    const List<ItemAttribute> attributes = right.keys();
    for (int i = 0; i < Sp_UpDown.size(); ++i) {
        const int difference = attributes.hasIndex(i) ? right.at(attributes[i]) - left.valueOr(attributes[i]) : 0;
        Sp_UpDown[i]->setSprite(difference > 0 ? "arrow_better" : difference < 0 ? "arrow_worse" : "");
    }
}
