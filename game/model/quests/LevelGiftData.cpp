#include "game/model/quests/LevelGiftData.h"

#include "game/model/items/Item.h"
#include "game/model/items/SentItems.h"
#include "game/net/CJsonValue.h"
#include "game/session/ServerClock.h"

LevelGiftData::LevelGiftData(const CJsonValue& row)
    : ID(row.Get<int>("ID")), Sequence(row.Get<int>("Sequence")), AppearType(row.Get<int>("AppearType")),
      AppearParam(row.Get<int>("AppearParam")), AppearValue(row.Get<int>("AppearValue")),
      RewardID(row.Get<int>("RewardID")), PriceType(row.Get<int>("PriceType")), TablePrice(row.Get<int>("TablePrice")),
      Amount(row.Get<int>("Amount")), LimitTime(row.Get<int>("LimitTime")), TitleID(row.Get("TitleID", "")),
      ContentID(row.Get("ContentID", "")), TipID(row.Get("TipID", "")), Price_Real(row.Get<double>("Price_Real")),
      Discount(row.Get<double>("Discount")), InventoryIcon(row.Get("InventoryIcon", "")),
      GoogleID(row.Get("GoogleID", "")), AppleID(row.Get("AppleID", "")), Big_Icon(row.Get("Big_Icon", "")),
      Big_Icon_CN(row.Get("Big_Icon_CN", "")), Big_Icon_US(row.Get("Big_Icon_US", "")),
      Big_Icon_JP(row.Get("Big_Icon_JP", "")), Big_Icon_KR(row.Get("Big_Icon_KR", "")), AddVip(row.Get<int>("AddVip")),
      AddGem(row.Get<int>("AddGem")), IsQuery(row.Get<int>("IsQuery")), Page(row.Get<int>("Page")),
      DailyReward(row.Get<int>("DailyReward")), m_RewardList(SentItems::FromAmounts(row["RewardList"])) {
    const std::optional<std::int64_t> start = row["StartTime"].toInteger(), end = row["EndTime"].toInteger();
    StartTime = start && end ? ServerClock::ToServerTime(*start) : ServerClock::ServerTime();
    EndTime = start && end ? ServerClock::ToServerTime(*end) : StartTime;
}
