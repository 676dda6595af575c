#include "game/model/player/bag/PlayerItemActions.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/activities/RuvoCardLog.h"
#include "game/model/items/Item.h"
#include "game/model/player/MainPlayer.h"
#include "game/session/ServerClock.h"

void PlayerItemActions::LockItem(const std::string& oldItemID, const std::string& newItemID, const Completion& done) {
    ModelRequest("item/lockItem", ValueMap{{"itemid_old", oldItemID}, {"itemid_new", newItemID}}).Send(done);
}

void PlayerItemActions::LockItemHero(int heroID, int slot, const std::string& itemID, const Completion& done) {
    ModelRequest("hero/changepart", ValueMap{{"id", heroID}, {"part", slot}, {"item", itemID}}).Send(done);
}

Dictionary<int, Ref<Item>> PlayerItemActions::GetSelfChooseTreasureBox(int boxTableID) {
    CommonData& data = TheTables();
    Dictionary<int, Ref<Item>> choices;
    for (const TableRow& row :
         data.mTreasureListTable.GetDataList(data.mItemTable.GetValue(boxTableID, "Item_ExtentionValue", 0))) {
        if (row.Get("Drop_ItemID", 0) <= 0) continue;
        const Ref<Item> choice = make<Item>(row.Get("Drop_ItemID", 0), row.Get("Drop_MaxCount", 0));
        // Only equipment carries its rank in its id: any other item would no longer join its stack.
        if (const int rank = row.Get("DropMaxQuality", 0); rank > 0 && choice->Type == ItemType::NewEquip) {
            choice->iRank = rank;
            choice->ID = choice->GetItemIDByAttr();
            choice->RefreshItem();
        }
        choices.tryAdd(choices.size(), choice);
    }
    return choices;
}

void PlayerItemActions::RefreshSortItem() {
    for (const auto& [id, stack] : Owner().itembag) stack->SetSortIDForEquiping("3");
}

void PlayerItemActions::RefreshHeroSortItem() {
    for (const Ref<Item>& worn : Owner().AllHeroEquipItem()) worn->SetSortIDForEquiping("2");
}

void PlayerItemActions::GetRuvoCard() { RuvocardItemIDList = TheTables().GetSettingList("RuvocardItemIDs"); }

void PlayerItemActions::ChangeRuvoCard(const Completion& done) {
    ModelRequest("player/changeRuvoCard").Send(this, &PlayerItemActions::ReadRuvoCard, done);
}

Result<> PlayerItemActions::ReadRuvoCard(const CJsonValue& reply) {
    const std::string error = reply.Get("errorID", "");
    if (error == "1" || error == "2") {
        Alert(Translations::text(error == "1" ? "UI410007" : "UI410008"));
        return {};
    }
    if (!reply.ContainsAll({"RuvoCardCode", "RuvoCardPassword", "RuvoCardTime"}))
        return ModelRequest::RefusedWithAlert(Translations::text("UI410008"));

    const std::string number = reply.Get("RuvoCardCode", ""), code = reply.Get("RuvoCardPassword", "");
    const int money = reply.Get<int>("RuvoCardMoney");
    for (const int itemID : RuvocardItemIDList) Owner().DeleteItem(itemID, 1, true);
    Owner().RuvoCardLogData->AddCardCodeToFirst(number, code, money,
                                                ServerClock::ToUtcTime(reply.Get<double>("RuvoCardTime")).toLocal());
    Present::PrepaidCard(money, number, code);
    return {};
}
