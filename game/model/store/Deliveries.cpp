#include "game/model/store/Deliveries.h"

#include "engine/widgets/text/Translations.h"
#include "game/audio/GameSoundManager.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/items/Item.h"
#include "game/model/items/SentItems.h"
#include "game/model/messages/MailBadges.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerVip.h"
#include "game/model/player/money/PlayerStore.h"
#include "game/model/player/money/PlayerWallet.h"
#include "game/model/quests/PlayerLevelGift.h"
#include "game/model/store/Store.h"
#include "game/model/store/VipDailyInfo.h"
#include "game/net/CJsonValue.h"
#include "game/platform/Analytics.h"
#include "game/session/Main.h"

namespace {

void ExtendMonthCard(int dailyPack) {
    constexpr int days = 30;
    Ref<VipDailyInfo>& card = The<PlayerVip>().VipDailyGift[dailyPack];
    if (!card) card = make<VipDailyInfo>(dailyPack, 0, 0);
    card->m_icanRewardtime += days;
    The<PlayerVip>().VIPDays += days;
}

/// `worth` is what the quests and the activities count.
void CountPayment(int gems, int vipExp, int worth) {
    Player& player = ThePlayer();
    PlayerVip& vip = The<PlayerVip>();
    vip.SetChargeMoney(player.ChargeMoney() + gems);
    vip.SetVIPExp(vip.VIPExp() + vipExp);
    player.QuestAddRecord(QuestType::ChargeMoney, 1, worth);
    Main::Instance()->UpdateChargeActivity(worth);
    Notify::PurchaseMade();
    // A new VIP level and the bonuses for purchases come by mail.
    ReloadMailBadges();
}

void CountProduct(const Store& product, const std::string& orderID) {
    if (product.VipID > 0) ExtendMonthCard(product.VipID);
    CountPayment(product.Amount, product.m_iAddVip, product.Amount);
    GameSoundManager::Instance()->PlaySoundUI("UI_GetDiamond");

    std::string digits = product.Price_Real;
    std::erase_if(digits, [](unsigned char c) { return !std::isdigit(c); });
    Analytics::SendRevenue(Analytics::GemPurchaseToken, parseFloat(digits).value_or(0), product.Price, orderID);
}

void CountGift(int giftID, const std::string& orderID) {
    const Ref<LevelGiftData> row = TheTables().mLevelGiftTable.valueOr(giftID);
    if (!row) return;
    CountPayment(row->AddGem, row->AddVip, row->AddVip);
    Analytics::SendRevenue(Analytics::GiftPurchaseToken, row->TablePrice, "KRW", orderID);

    PlayerLevelGift& gifts = *ThePlayer().PlayerLevelGiftData;
    if (const Ref<LevelGift> pack = gifts.LevelGiftRecord.valueOr(giftID)) ++pack->ServerAmount;
    gifts.isBuying = true;
    if (row->DailyReward > 0) The<PlayerVip>().GetStoreVipInfo({});
}

// Gems among the rewards are credited as free ones, which the balances of the reply then put right.
void CreditRewards(const CJsonValue& reply, const Action& onSeen) {
    Player& player = ThePlayer();
    PlayerWallet& wallet = The<PlayerWallet>();
    ++The<PlayerStore>().Storehistory[reply.Get("productID", "")];
    const List<Ref<Item>> rewards = SentItems::FromAmounts(CJsonValue(reply.Get("rewardList", "")).Root());
    if (rewards.findIf([](const Ref<Item>& item) { return item->Amount > 0; })) Present::Rewards(rewards, onSeen);
    else Tell(Translations::text("UI61050"), onSeen);

    wallet.isDontAddGemUseSystem = true;
    player.ReadGems(reply);
    wallet.isDontAddGemUseSystem = false;
    player.fnUpdateUI();
}

} // namespace

void Deliveries::OfProduct(int itemID, const CJsonValue& reply) {
    PlayerStore& store = The<PlayerStore>();
    const std::string productID = reply.Get("productID", ""), orderID = reply.Get("orderId", "");
    constexpr int marksGift = -1;
    if (reply.Get<int>("number") == marksGift) {
        CountGift(reply.Get<int>("itemid"), orderID);
    } else {
        if (const Store product(itemID); product.m_ProductID == productID) CountProduct(product, orderID);
        store.AddStoreHistory(itemID);
        if (!store.Storecontent.contains(productID)) store.Storecontent.add(productID);
    }
    CreditRewards(reply, {});
}

void Deliveries::OfGift(const CJsonValue& reply, const Action& onSeen) {
    CountGift(reply.Get<int>("itemid"), reply.Get("orderId", ""));
    CreditRewards(reply, onSeen);
}
