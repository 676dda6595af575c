#include "game/model/shops/Shop.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/net/CJsonValue.h"
#include "game/rules/ShopRefresh.h"
#include "game/session/ServerClock.h"

namespace {

int MinuteOfDay(DateTime time) { return time.hour() * 60 + time.minute(); }

} // namespace

Shop::Shop(int shopID) : ShopID(shopID) { _Init(); }

void Shop::_Init() {
    auto& table = TheTables().mShopSettingTable;
    const TableRow row = table.Row(ShopID);
    if (!row) return;
    ShopName = Translations::text(row.Get("ShopName", ""));
    ShopHead = row.Get("ShopHead", "");
    CoinIcon = row.Get("Icon", "");
    CoinType = CurrencyType{CurrencyOfShop(ShopID)};
    for (const std::string& key : split(row.Get("ShopTalk", ""), ":")) ShopTalk.add(Translations::text(key));
    ShopSound = replaceAll(row.Get("UISound", ""), ".wav", "");
    ShopBackgroundSound = row.Get("UIBackgroundSound", "");
    ShopOpenSound = row.Get("ShopVoice", "");
    ShopBGM = row.Get("BGMVolume", 0.f);
    RequireLV = row.Get("RequireLV", 0);
    DesireVip = row.Get("DesireVip", 0);
    refresh_time = ShopRefreshMinutes(table, ShopID);
    for (int column = 1; column <= shopRefreshColumns; ++column)
        if (const int price = row.Get(concat(column), 0)) Refresh_Price.add(price);
}

void Shop::AddShopItem(int sortID, const std::string& itemID, int amount, int blackShopID) {
    shopitemlist.add(make<ShopBlock>(ShopID, sortID, itemID, amount))->m_isBlack = std::max(blackShopID, 0);
}

void Shop::ReadContent(const CJsonValue& content) {
    RefreshTimes = content.Get<int>("manualupdate");
    m_LastUpdateTime = content.Get<std::int64_t>("lastupdatetime");
    shopitemlist.clear();
    for (int slot = 1; slot <= shopSlots; ++slot)
        if (const int sortID = content.Get<int>(concat("uid", slot)); sortID > 0)
            AddShopItem(sortID, content[concat("itemID", slot)].text(), content.Get<int>(concat("amount", slot)));
}

bool Shop::IsDue() const {
    const auto secondsOf = [](DateTime time) { return time.ticks() / TimeSpan::ticksPerSecond; };
    return AreNewGoodsDue(refresh_time, secondsOf(ServerClock::ToServerTime(m_LastUpdateTime)),
                          secondsOf(ServerClock::ServerTime()));
}

std::optional<DateTime> Shop::NextRefresh() const {
    if (refresh_time.empty()) return {};
    const DateTime now = ServerClock::ServerTime();
    const int* laterToday = refresh_time.findIf([now](int minute) { return minute > MinuteOfDay(now); });
    return now.date() + (laterToday ? TimeSpan::fromMinutes(*laterToday)
                                    : TimeSpan::fromDays(1) + TimeSpan::fromMinutes(refresh_time.front()));
}

ShopRefreshPrice Shop::NextRefreshPrice() const {
    return PriceOfRefresh(TheTables().mShopSettingTable, ShopID, RefreshTimes);
}

std::string Shop::RandomTalk() const { return ShopTalk.empty() ? "" : Random::shared().pick(ShopTalk); }
