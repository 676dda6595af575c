#include "game/ui/screens/store/gifts/LevelGiftOffer.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/items/Item.h"
#include "game/model/messages/MailBadges.h"
#include "game/model/player/Player.h"
#include "game/model/quests/PlayerLevelGift.h"
#include "game/model/store/Purchases.h"
#include "game/platform/billing/AppStoreManager.h"
#include "game/session/ServerClock.h"

List<Ref<Item>> LevelGiftOffer::Rewards(const LevelGift& pack) {
    return pack.m_RewardList.empty() ? TheTables().GetRewardList(pack.RewardID) : pack.m_RewardList;
}

std::string LevelGiftOffer::PriceText(const LevelGift& pack) {
    if (pack.priceType == LevelGift::gems) return concat(pack.tablePrice, Translations::text("UI420002"));
    if (pack.priceType == LevelGift::coins) return concat(pack.tablePrice, Translations::text("UI420001"));
    const std::optional<AppStore::Product> product = AppStoreManager::GetProductByProductID(pack.GoogleID);
    if (product && product->Price > 0) return product->PriceString;
    return Translations::text("UI61056") + (product ? product->PriceString : pack.Price_String);
}

TimeSpan LevelGiftOffer::TimeLeft(const LevelGift& pack) { return pack.EndTime - ServerClock::ServerTime(); }

void LevelGiftOffer::Buy(const Ref<LevelGift>& pack, const Action& onSeen) {
    if (pack->HasEnded()) return Alert(Translations::text("UI20835"));
    if (pack->IsBoughtUp()) return Alert(Translations::text("UI61055"));
    if (pack->isAIPProduct) return Purchases::Instance()->Buy(*pack);

    const bool costsCoins = pack->priceType == LevelGift::coins;
    if (!costsCoins && pack->priceType != LevelGift::gems) return;
    if (std::cmp_less(costsCoins ? ThePlayer().Coin() : ThePlayer().Gem(), pack->tablePrice))
        return Alert(Translations::text("UI20312"));
    const auto credit = [pack, costsCoins, onSeen] {
        Player& player = ThePlayer();
        if (costsCoins) player.SetCoin(player.Coin() - pack->tablePrice);
        Present::Rewards(player.PlayerLevelGiftData->buyItemList, onSeen);
        player.fnUpdateUI();
        ReloadMailBadges();
    };
    LevelGift::BuyGift(Action{nullptr, credit}, pack->ID);
}
