#include "game/ui/screens/quests/signin/UILoginGiftTip.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(UILoginGiftTip, _item_Father, _signin_Count, _item_Infor, _item_Count, _item_Level, _coin, _main_Infor,
         SellPrice)

void UILoginGiftTip::Open(int itemID, int date, int count) {
    using enum ShowWindowParam;
    if (const auto tip = TheWindows().ShowWindow<UILoginGiftTip>(eFramedPage)) tip->SetUI(itemID, date, count);
}

void UILoginGiftTip::SetUI(int itemID, int date, int count) {
    const auto item = make<Item>(itemID);
    _item_Father->SetItem(item, false, ItemSlotType::Info, true);
    _signin_Count->setText(FillText("UI110015", {{"%count", concat(CUIManager::redlb, date, "[-]")}}));
    _item_Infor->setText(item->ColorName());
    _item_Count->setText(concat('X', count));
    _item_Level->setText(item->UseLevel > 0 ? FillText("UI110014", {{"%level", item->UseLevel}}) : "");
    SellPrice->setActive(item->Price > 0);
    _coin->setText(concat(item->Price));
    // An id that is longer than a row's is a piece of equipment, whose effect is its attributes.
    _main_Infor->setText(itemID == item->tableID ? item->EffectInfo : item->Descript);
}
