#include "game/ui/screens/shops/ShopPrompts.h"

#include "engine/widgets/text/Translations.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/foundation/time/ClockText.h"
#include "game/model/player/Player.h"
#include "game/model/shops/Shop.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"

namespace ShopPrompts {

namespace {

constexpr int highestVIP = 15;

/// The column of the table "vip" that limits a day's purchases of the currency.
std::string LimitOf(CurrencyType currency) { return concat("CoinRecoveryTime", static_cast<int>(currency)); }

} // namespace

void ConfirmRefresh(const Shop& shop, const Action& send) {
    // The currencies' names are numbered by their shops, and gems are the lottery shop's.
    constexpr int firstUnitText = 610000;
    const ShopRefreshPrice price = shop.NextRefreshPrice();
    const int unit = firstUnitText + (price.currency == ItemIds::gem ? ShopIds::lottery : shop.ShopID);
    const auto pay = [price, send] {
        GameSoundManager::Instance()->PlaySoundUI("UI_ShopRefresh");
        if (CUIManager::CheckPrice(CurrencyType{price.currency}, price.amount)) send();
    };
    TheWindows().ShowSpendCoinDialog("", "", Translations::text("UI60030"),
                                     FillText("UI60031", {{"%amount", price.amount}, {"%unit", NumberedText(unit)}}),
                                     {nullptr, pay}, {}, 0, 0);
}

bool CanEverBuy(CurrencyType currency) { return Player::GetVIPService(highestVIP, LimitOf(currency)) > 0; }

void OfferCurrency(CurrencyType currency, int times) {
    const int limit = ThePlayer().GetVIPService(LimitOf(currency));
    if (times < limit) {
        CUIManager::ShowBuyCoinDialog(times, currency, {});
    } else if (limit > 0 && limit < Player::GetVIPService(highestVIP, LimitOf(currency))) {
        TheWindows().ShowDialog(Translations::text("UI10006"), Translations::text("UI20678"), "",
                                Translations::text("UI10005"),
                                [] { ScreenLinks::GemStore.Open(ShowWindowParam::ePage); });
    } else {
        CUIManager::ShowVIPDialog(LimitOf(currency), "", true);
    }
}

std::string FreeDrawsText(int used, int perDay, int secondsToWait, std::string_view dueKey) {
    if (used >= perDay) return CUIManager::redlb + Translations::text("UI90005");
    if (secondsToWait > 0) return FillText("UI90006", {{"%time", ClockText(secondsToWait)}});
    return CUIManager::greenlb + FillText(dueKey, {{"%playercount", perDay - used}, {"%maxcount", perDay}});
}

} // namespace ShopPrompts
