#include "game/model/store/Gift.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/ModelRequest.h"
#include "game/model/items/Item.h"
#include "game/model/items/SentItems.h"
#include "game/model/player/Player.h"
#include "game/model/store/Banners.h"
#include "game/model/store/GiftsManager.h"
#include "game/session/ServerClock.h"

Gift::Gift(const CJsonValue& entry)
    : Index(entry.Get<int>("Index")), Name(entry.Get("Name", "")), Url(entry.Get("Url", "")),
      IconUrl(entry.Get("Icon", "")), Price(entry.Get<int>("Price")),
      ADStart(ServerClock::ServerTimeIn(entry.Get<int>("ADStart"))),
      ADTime(ServerClock::ServerTimeIn(entry.Get<int>("ADTimer"))),
      EndTime(ServerClock::ServerTimeIn(entry.Get<int>("ItemTimer"))), Amount(entry.Get<int>("Amount")),
      VipRequest(entry.Get<int>("VipRequest")), ItemList(SentItems::FromAttachments(entry.Child("Item"))) {}

bool Gift::IsComplete(const CJsonValue& entry) {
    return entry.ContainsAll({"Index", "Name", "Url", "Price", "ADStart", "ADTimer", "ItemTimer", "TotalTimer",
                              "Amount", "VipRequest", "Icon", "Item"}) &&
           (entry["Item"].isList() || entry["Item"].isNone());
}

Ref<Gift> Gift::ForVip(int rowID) {
    const TableRow row = TheTables().mVIPGiftPackTable.Row(rowID);
    const Ref<Gift> pack = make<Gift>();
    pack->Index = row.Get("GiftID", rowID);
    pack->Name = row.Get("Name", "");
    pack->IconUrl = row.Get("Icon", "");
    pack->Price = row.Get("Price", 0);
    pack->OriginPrice = row.Get("OriginPrice", 0);
    pack->Amount = row.Get("Amount", 0);
    pack->VipRequest = row.Get("VIPRequest", 0);
    pack->ItemList = TheTables().GetRewardList(row.Get("GiftContent", 0));
    return pack;
}

Ref<Gift> Gift::ForNewcomer() {
    const Ref<Gift> pack = make<Gift>();
    pack->NewGuide = true;
    pack->Index = newcomerIndex;
    pack->Name = Translations::text("NewcomerPack");
    pack->IconUrl = "item_gift";
    pack->Price = TheTables().GetSettingInt("NewGuideGiftCost");
    pack->Amount = 1;
    pack->ItemList.add(make<Item>(TheTables().GetSetting("NewGuideGiftReward"), 1));
    return pack;
}

int Gift::SecondsUntil(DateTime time) { return truncateToInt((time - ServerClock::ServerTime()).totalSeconds()); }

int Gift::FakeAmount() const {
    if (NewGuide || Amount < 0) return Amount;
    return std::max(Amount - ThePlayer().giftManager->Gift_record.valueOr(Index), 0);
}

void Gift::BuyGift(const Completion& OnFinish, bool isLocal) {
    ModelRequest(isLocal ? "gifts/buygiftLocal" : "gifts/buygift", ValueMap{{"index", concat(Index)}})
        .Send(this, &Gift::ReadPurchase, OnFinish);
}

void Gift::ReadPurchase(const CJsonValue& reply) {
    buyItemList = SentItems::FromAmounts(reply["ItemDic"]);
    ThePlayer().ReadGems(reply);
    ++ThePlayer().giftManager->Gift_record[Index];
    if (NewGuide) Amount = 0;
}

void Gift::CheckTexture(const Callback<void(Ref<Texture>)>& OnFinish) const {
    if (NewGuide) OnFinish(LoadBanner("NewGuideGiftTexture"));
    else CommonData::LoadWebTexture(Url, EndTime, OnFinish);
}
