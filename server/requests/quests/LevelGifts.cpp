#include "server/requests/quests/LevelGifts.h"

#include "server/Calendar.h"
#include "server/Ledger.h"
#include "server/Notices.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/requests/quests/Charges.h"

// The ledger's part "levelGifts" holds by pack the progress "value", the purchases "Amount", and "BuyTimer": the moment
// at which it appeared.
namespace server::levelGifts {

namespace {

enum PriceType { storeProduct, gems, coins };
constexpr int dailyPackDays = 30;

/// What a row of the calendar may leave out.
Sheet completed(const Value& row) {
    ValueMap pack{{"Sequence", row["ID"]}, {"Amount", 1}, {"LimitTime", -1}, {"Page", 1}};
    for (const char* number :
         {"AppearParam", "RewardID", "TablePrice", "AddVip", "AddGem", "IsQuery", "Price_Real", "Discount"})
        pack[number] = 0;
    for (const char* text : {"GoogleID", "AppleID", "TipID"}) pack[text] = "";
    for (const char* picture : {"Big_Icon", "Big_Icon_CN", "Big_Icon_US", "Big_Icon_JP", "Big_Icon_KR"})
        pack[picture] = row["InventoryIcon"];
    for (const auto& [member, value] : row.map()) pack[member] = value;
    return Sheet(pack);
}

QuestCondition conditionOf(const Sheet& pack) {
    return {truncateToInt(pack.number("AppearType")), truncateToInt(pack.number("AppearParam")),
            truncateToInt(pack.number("AppearValue"))};
}

Sheet recordOf(Call& call, const Sheet& pack) { return partOf(call, "levelGifts").section(pack.text("ID")); }

int progressTowards(Call& call, const Sheet& pack) {
    return std::max<int>(recordOf(call, pack).number("value"), presentValue(call, conditionOf(pack)));
}

/// Starts the pack's time, when it has appeared and that hasn't begun.
void noteAppearance(Call& call, const Sheet& pack) {
    if (!recordOf(call, pack).has("BuyTimer") && progressTowards(call, pack) >= pack.number("AppearValue"))
        recordOf(call, pack)["BuyTimer"] = call.now();
}

void countForPacks(Call& call, const ProgressReport& report) {
    for (const Value& row : calendarOf(call, "levelGifts")) {
        const Sheet pack(row);
        if (!QuestRules::IsOfKind(conditionOf(pack), report.type)) continue;
        if (const int progress = progressTowards(call, pack); progress < pack.number("AppearValue"))
            recordOf(call, pack)["value"] = progressAfter(call, conditionOf(pack), progress, report);
    }
}

Value getCatalogue(Call& call) {
    ValueMap packs;
    for (const Value& row : calendarOf(call, "levelGifts")) packs[row["ID"].text()] = completed(row).value();
    return ValueMap{{"LevelGift", packs}};
}

// The client doesn't announce a pack that has appeared by the time of this reply, so its time starts here.
Value getPlayersPacks(Call& call) {
    ValueMap progress;
    ValueList appeared;
    for (const Value& row : calendarOf(call, "levelGifts")) {
        const Sheet pack(row), record = recordOf(call, pack);
        noteAppearance(call, pack);
        progress[pack.text("ID")] = ValueMap{{"_questID", row["ID"]}, {"_value", progressTowards(call, pack)}};
        if (record.has("BuyTimer"))
            appeared.add(ValueMap{
                {"GiftIndex", row["ID"]}, {"Amount", record.number("Amount")}, {"BuyTimer", record.get("BuyTimer")}});
    }
    return ValueMap{{"GiftQuest", ValueMap{{"record", progress}}}, {"Record", appeared}, {"TimerRecord", ValueList()}};
}

Value announcePack(Call& call) {
    noteAppearance(call, packOf(call, call.integer("index")));
    return ValueMap();
}

/// It has appeared, and its time hasn't run out.
bool isRunning(Call& call, const Sheet& pack) {
    noteAppearance(call, pack);
    const Sheet record = recordOf(call, pack);
    return record.has("BuyTimer") &&
           (pack.number("LimitTime") < 0 || call.now() <= record.number("BuyTimer") + pack.number("LimitTime"));
}

bool waitsItsTurn(Call& call, const Sheet& pack) {
    constexpr int seriesPage = 3;
    const auto place = [](const Sheet& each) { return std::pair(each.number("Sequence"), each.number("ID")); };
    const auto comesFirst = [&](const Value& row) {
        const Sheet other = completed(row);
        return other.number("Page") == seriesPage && place(other) < place(pack) && isRunning(call, other) &&
               recordOf(call, other).number("Amount") == 0;
    };
    return pack.number("Page") == seriesPage && std::ranges::any_of(calendarOf(call, "levelGifts"), comesFirst);
}

bool isOnOffer(Call& call, const Sheet& pack) {
    return isRunning(call, pack) && recordOf(call, pack).number("Amount") < pack.number("Amount") &&
           !waitsItsTurn(call, pack);
}

Value buyPack(Call& call) {
    const Sheet pack = packOf(call, call.integer("index"));
    if (pack.number("PriceType") == storeProduct || !isOnOffer(call, pack)) refuse(notAllowed);
    take(call, pack.number("PriceType") == gems ? ItemIds::gem : ItemIds::coin, pack.number("TablePrice"));
    // The client adds the items to these balances.
    ValueMap reply = withGems(call);
    reply["ItemDic"] = handOver(call, pack);
    charges::countPurchase(call, pack.number("AddVip"));
    return reply;
}

const ProgressListener packListener{countForPacks};

const Routes packRoutes{{"quest/getlevelgiftdata", getCatalogue},
                        {"quest/getgiftquestlist", getPlayersPacks},
                        {"quest/addLevelGiftRecord", announcePack},
                        {"player/buy_player_level_gift", buyPack}};

} // namespace

Sheet packOf(Call& call, int packId) {
    for (const Value& row : calendarOf(call, "levelGifts"))
        if (row["ID"] == packId) return completed(row);
    refuse(notAllowed);
}

ValueMap handOver(Call& call, const Sheet& pack) {
    recordOf(call, pack).add("Amount", 1);
    const ValueMap items = pack.has("RewardList") ? pack.get("RewardList").map() : rewardItems(pack.number("RewardID"));
    giveAll(call, items);
    give(call, ItemIds::vipExp, pack.number("AddVip"));
    profileOf(call).add("chargeMoney", pack.number("AddGem"));
    if (pack.number("DailyReward") > 0) extendDailyPack(call, pack.number("DailyReward"));
    announce(call, {.kind = NoticeKind::GiftPack, .number = pack.get("ID").integer()});
    return items;
}

void extendDailyPack(Call& call, int dailyPackId) {
    const Sheet lastDays = partOf(call, "vipPacks");
    const std::string id = concat(dailyPackId);
    lastDays[id] = std::max(lastDays.number(id), call.today() - 1) + dailyPackDays;
}

} // namespace server::levelGifts
