#include "game/ui/screens/inventory/enhance/EnchantingPage.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/items/Enhancement.h"
#include "game/model/items/Item.h"
#include "game/model/items/ItemUse.h"
#include "game/model/player/Player.h"
#include "game/model/player/bag/EnchantingManager.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/inventory/ItemLooks.h"
#include "game/ui/screens/inventory/enhance/UIEnchanceAdd.h"
#include "game/ui/screens/inventory/enhance/UIEnchantingF1.h"

DESCRIBE(EnchantingPage, enchantingNowAbilityLabel, enchantingAfterAbilityLabel, enchantingAmountLabelA, Materials,
         useEnchantingBtn, keepEnchantingBtn, changeEnchantingBtn, enchantingF1Btn, ("private"), Workshop, discount)

namespace {

EnchantingManager& theEnchanter() { return *ThePlayer().enchantingManager; }

std::string enchantmentsText(const Item& piece) {
    const List<std::string> lines = ItemLooks::EnchantmentsOf(piece);
    return lines.empty() ? Translations::text("UI810000") : join(lines, "\n");
}

float PresentDiscount() { return Main::Instance()->ActivityManager->GetEnchanceDiscount(rollDiscount); }

void askWithKeys(std::string_view textKey, std::string_view okKey, std::string_view cancelKey, const Action& onOK) {
    TheWindows().ShowDialog(Translations::text(okKey), Translations::text(cancelKey), "", Translations::text(textKey),
                            onOK);
}

} // namespace

void EnchantingPage::whenCreated() {
    useEnchantingBtn->onClick += {this, &EnchantingPage::UseEnchanting};
    keepEnchantingBtn->onClick += {this, &EnchantingPage::KeepEnchanting};
    changeEnchantingBtn->onClick += {this, &EnchantingPage::ChangeEnchanting};
    enchantingF1Btn->onClick += {this, &EnchantingPage::EnchantingF1};
}

void EnchantingPage::update() {
    if (!Workshop->Connecting && discount != PresentDiscount()) SetEnchantingData();
}

void EnchantingPage::DropRoll() {
    theEnchanter().isEnchanting = false;
    theEnchanter().enchantingString.clear();
}

List<Ref<Item>> EnchantingPage::RollPrice() const {
    List<Ref<Item>> price;
    for (const auto& [id, amount] : PriceOfRoll(TheTables(), Workshop->itemNow->iRank, discount))
        price.add(make<Item>(id, amount));
    return price;
}

void EnchantingPage::SetEnchantingData() {
    discount = PresentDiscount();
    List<Ref<Item>> price = RollPrice();
    enchantingAmountLabelA->setText(price.empty() ? "0" : concat(price.removeAt(0)->Amount));
    FillRowOf(Materials, price, [](ItemSlot& cell, const Ref<Item>& material) { cell.SetItem(material, true); });

    const std::string& rolledID = theEnchanter().enchantingString;
    const bool rollWaits = !rolledID.empty();
    enchantingNowAbilityLabel->setText(enchantmentsText(*Workshop->itemNow));
    enchantingAfterAbilityLabel->setText(rollWaits ? enchantmentsText(Item(rolledID)) : "");
    SetShown(useEnchantingBtn, !rollWaits);
    SetShown(keepEnchantingBtn, rollWaits);
    SetShown(changeEnchantingBtn, rollWaits);
}

void EnchantingPage::UseEnchanting() {
    if (Workshop->Connecting) return;
    if (!The<PlayerBag>().checkItemList(RollPrice())) return TheWindows().ShowAlertKey("UI1016");
    const Item& piece = *Workshop->itemNow;
    theEnchanter().UseEnchanting(piece.ID, piece.belongHero, piece.PartType,
                                 Workshop->WhileConnecting({this, &EnchantingPage::OnRolled}));
}

void EnchantingPage::OnRolled() {
    // The reply carries no prices, and one without a roll has cost nothing.
    if (theEnchanter().enchantingString.empty()) DropRoll();
    else The<PlayerBag>().DeleteItems(RollPrice());
    SetEnchantingData();
}

void EnchantingPage::KeepEnchanting() {
    askWithKeys("UI460021", "UI20045", "UI460003", {this, &EnchantingPage::UseEnchanting});
}

void EnchantingPage::ChangeEnchanting() {
    askWithKeys("UI460004", "UI460005", "UI460006", {this, &EnchantingPage::TakeRoll});
}

void EnchantingPage::TakeRoll() {
    const Item& piece = *Workshop->itemNow;
    theEnchanter().ConfirmEnchanting(piece.ID, piece.belongHero, concat(piece.PartType),
                                     Workshop->WhileConnecting({this, &EnchantingPage::OnRollTaken}));
}

void EnchantingPage::OnRollTaken() {
    ItemUse::ChangePieceID(*Workshop->itemNow, theEnchanter().enchantingString);
    RefreshWearerOf(*Workshop->itemNow);
    DropRoll();
    Workshop->Refresh();
}

void EnchantingPage::EnchantingF1() {
    using enum ShowWindowParam;
    if (const Ref<UIEnchantingF1> table = TheWindows().ShowWindow<UIEnchantingF1>(eFramedPage))
        table->Init(Workshop->itemNow->PartType, *Workshop->itemNow);
}
