#include "game/ui/screens/inventory/popups/UIUseItemAmount.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/model/items/ItemUse.h"
#include "game/model/player/Player.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(UIUseItemAmount, useBtn, reduceBtn, addBtn, maxBtn, itemSlot, itemSlotNameLabel, itemSlotAmountLabel,
         itemAmountLabel, ("private"), itemNow, isUseStamina, useAmount)

void UIUseItemAmount::Init() {
    if (!itemNow) return Leave();
    useBtn->onClick.set({this, &UIUseItemAmount::UseItem});
    addBtn->onClick.set({this, [this] { ChangeAmount(1, false); }});
    reduceBtn->onClick.set({this, [this] { ChangeAmount(-1, false); }});
    maxBtn->onClick.set({this, [this] { ChangeAmount(0, true); }});

    itemSlot->SetItem(itemNow, false, ItemSlotType::Info);
    itemSlotNameLabel->setText(itemNow->Name);
    itemSlotAmountLabel->setText(FillText("UI50005", {{"%amount", itemNow->Amount}}));
    useAmount = 1;
    itemAmountLabel->setText(concat(useAmount));
}

void UIUseItemAmount::ChangeAmount(int changeNum, bool isMax) {
    const Ref<Item> held = ThePlayer().GetItemByID(itemNow->ID);
    if (!held) return;
    const int limit = std::min(TheTables().GetSettingInt("UseItemMaxAmount"), held->Amount);
    useAmount = std::max(isMax ? limit : std::min(useAmount + changeNum, limit), 0);
    itemAmountLabel->setText(concat(useAmount));
}

void UIUseItemAmount::UseItem() {
    if (useAmount < 1 || Connecting) return;
    if (isUseStamina) return EatForStamina();
    ItemUse::OpenBoxes(itemNow, useAmount, {this, &UIUseItemAmount::ShowDrops}, WhileConnecting());
}

void UIUseItemAmount::EatForStamina() {
    PlayerResources& resources = The<PlayerResources>();
    const int each = itemNow->ExtentionValue;
    if (!resources.CheckStamina(each, true)) return;
    const int amount = resources.CheckConSumeStamina(each, useAmount);
    const auto tellGain = [this, gain = each * amount] {
        Leave();
        TheWindows().ShowMessage(Translations::text("UI10002"), "", FillText("UI10004", {{"%stamina", gain}}));
    };
    ItemUse::RestoreStamina(itemNow, amount, WhileConnecting({this, tellGain}));
}

void UIUseItemAmount::ShowDrops(const List<Ref<Item>>& drops) {
    TheWindows().ShowRewardDialog("", Translations::text("UI3010"), drops, true, {this, &UIUseItemAmount::Leave});
}
