#include "game/ui/screens/store/gifts/BuyGiftDialog.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/model/quests/LevelGift.h"
#include "game/model/store/VipDailyInfo.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/screens/store/OfferPicture.h"
#include "game/ui/screens/store/gifts/LevelGiftOffer.h"

DESCRIBE(BuyGiftDialog, Rewards)
DESCRIBE(DailyGiftCtrl, Item0, Lb_First, Lb_Daily)
DESCRIBE(BuyGiftDialog2_2)

void BuyGiftDialog::SetItem(const LevelGift& pack, Action buy) {
    callback = std::move(buy);
    m_Texture->Show(pack.InventoryIcon);
    Lb_Title->setText(FillText("UI261041", {{"%name", Translations::text(pack.TitleID)}}));
    Lb_Content->setKey(pack.ContentID);
    ShowRewards(pack);
}

void BuyGiftDialog::ShowRewards(const LevelGift& pack) { Rewards->ShowItems(LevelGiftOffer::Rewards(pack)); }

void BuyGiftDialog2_2::ShowRewards(const LevelGift& pack) {
    struct Amounts {
        int First = 0, Daily = 0;
    };
    Dictionary<std::string, Amounts> amounts;
    for (const Ref<Item>& item : LevelGiftOffer::Rewards(pack)) amounts[item->ID].First += item->Amount;
    for (const auto& [itemID, amount] : VipDailyInfo::RewardList(pack.DailyReward))
        amounts[concat(itemID)].Daily += amount;

    constexpr int mostRows = 4;
    const List<std::string> itemIDs = amounts.keys();
    Rewards->Show<DailyGiftCtrl>(std::min(itemIDs.size(), mostRows), [&](DailyGiftCtrl& row, int i) {
        row.Item0->SetItem(make<Item>(itemIDs[i], 0), true, ItemSlotType::Info);
        row.Lb_First->setText(concat("[33FFFF]", amounts[itemIDs[i]].First, "[-]"));
        row.Lb_Daily->setText(concat(amounts[itemIDs[i]].Daily));
    });
}
