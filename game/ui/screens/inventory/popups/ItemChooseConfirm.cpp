#include "game/ui/screens/inventory/popups/ItemChooseConfirm.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/model/items/ItemUse.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(ItemChooseConfirm, OK_Btn, NO_Btn, itemSlot, ItemName, ("private"), action)

void ItemChooseConfirm::Init(const Ref<Item>& _Item, const Action& ac, const Ref<Item>& treasure) {
    action = ac;
    itemSlot->SetItem(_Item, true);
    ItemName->setText(_Item->ColorName());
    OK_Btn->onClick.set({this, [=, this] { OKBtn(_Item, treasure); }});
    NO_Btn->onClick.set({this, &CUIWindow::OnClose});
}

void ItemChooseConfirm::OKBtn(const Ref<Item>& _Item, const Ref<Item>& treasure) {
    const auto receive = [this, _Item] {
        TheWindows().ShowRewardDialog("", "", List<Ref<Item>>{_Item}, true, {this, &ItemChooseConfirm::Close});
    };
    ItemUse::PickFromBox(treasure, *_Item, WhileConnecting({this, receive}));
}

void ItemChooseConfirm::Close() {
    OnClose();
    action.callIfSet();
}
