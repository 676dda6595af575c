#include "game/ui/screens/inventory/enhance/ItemRankUpPage.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/ItemRankUpManager.h"
#include "game/model/player/Player.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/inventory/ItemLooks.h"
#include "game/ui/screens/inventory/bag/UIBackpackSetting.h"
#include "game/ui/screens/inventory/enhance/UIEnchanceAdd.h"

DESCRIBE(ItemRankUpPage, itemRankUpTargetItemSlot, itemRankUpMaterialItemSlot, TargetName,
         itemRankUpMaterialAmountLabel, itemRankUpAttrList1, itemRankUpAttrList2, itemRankUpBtn, ("private"), Workshop)

void ItemRankUpPage::whenCreated() { itemRankUpBtn->onClick += {this, &ItemRankUpPage::UseItemRankUp}; }

bool ItemRankUpPage::IsItemCanRankUp(const Item& piece) {
    return piece.item_RankUpItemID != 0 && !piece.GetItemRankUpItemID().empty();
}

void ItemRankUpPage::SetItemRankUpMenu() {
    const Item& piece = *Workshop->itemNow;
    const Ref<Item> target = make<Item>(piece.GetItemRankUpItemID());
    itemRankUpTargetItemSlot->SetItem(target, false, ItemSlotType::Info, false, true);
    TargetName->setText(target->ColorName());
    itemRankUpMaterialItemSlot->SetItem(make<Item>(piece.GetItemOnlyRank()), false, ItemSlotType::Info);
    itemRankUpMaterialAmountLabel->setText(concat("X ", piece.item_RankUpItemAmount));
    itemRankUpAttrList1->setText(ItemLooks::AttributeSheet(piece, "\n"));
    itemRankUpAttrList2->setText(ItemLooks::AttributeSheet(*target, "\n"));
}

void ItemRankUpPage::UseItemRankUp() {
    const Ref<SceneObject> window = TheWindows().ShowWindow(UIBackpackSetting::RankUpPath, true, true, true);
    if (!window) return;
    const Ref<Item> piece = Workshop->itemNow;
    ItemRankUpManager& rankUp = *ThePlayer().itemRankUpManager;
    rankUp.itemRankUpChooseList.clear();
    rankUp.maxChoose = piece->item_RankUpItemAmount;
    rankUp.itemID = piece->ID;
    rankUp.hero = piece->belongHero;
    rankUp.index = piece->PartType;

    UIBackpackSetting& picker = *window->get<UIBackpackSetting>();
    picker.partNum = piece->Part;
    picker.isItemRankUp = true;
    picker.afterRankUpAction = {this, [this] { Workshop->OnChangePage(UIEnchanceAdd::Page::enhancing); }};
    picker.Init(piece);
}
