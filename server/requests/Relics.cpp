#include "game/data/DataTypes.h"
#include "server/Ledger.h"
#include "server/Locks.h"
#include "server/Notices.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"

namespace server::relics {

namespace {

constexpr int mostTries = 10;
constexpr int dustPerRank = 20;

// The refusals that the client has a text for
constexpr const char* breakError = "Break Error";
constexpr int anyRelic = 10; ///< the parameter under which steps are reported
constexpr const char* relicError = "Relic Error";
constexpr const char* moneyError = "Money Error";
constexpr const char* itemError = "Item Error";
constexpr const char* materialError = "HasMaterial Error";

/// Levels and stars grow by the same rules, each with its own table and members of the relic.
struct Ladder {
    GUtTableKey1List<int> GameTables::* table;
    const char* step;
    const char* isClear; ///< false while a break is due
    const char* breaksMade;
    QuestType quest;

    /// The row of the step that the relic stands on, or of a later one; none beyond the top.
    TableRow rowOf(const Sheet& relic, int ahead = 0) const {
        const int listId = itemRow(relic.text("itemID")).Get("Item_ExtentionValue", 0);
        return (tables().*table).Row(tables().mRelic.GetValue(listId, "RelicAttr", 0), relic.number(step) - 1 + ahead);
    }
};
constexpr Ladder levels{&GameTables::mRelicLvAttr, "level", "levelBreak", "levelBreakLv", QuestType::relicLevel};
constexpr Ladder stars{&GameTables::mRelicStarAttr, "star", "starBreak", "starBreakLv", QuestType::relicStar};

Sheet askedRelic(Call& call) {
    requireOpen(call, "Relic");
    const std::string position = concat(call.integer("RelicID"));
    if (!partOf(call, "relics").has(position)) refuseWithMessage(relicError);
    return partOf(call, "relics").section(position);
}

void takeMaterial(Call& call, int itemId, std::int64_t amount) {
    if (amountOf(call, itemId) < amount) refuseWithMessage(itemId == ItemIds::coin ? moneyError : materialError);
    take(call, itemId, amount);
}

/// Why the relic can't try for its next step; nullptr when it can.
const char* obstacle(Call& call, const Sheet& relic, const Ladder& ladder) {
    const TableRow row = ladder.rowOf(relic);
    if (!ladder.rowOf(relic, 1)) return relicError;
    if (!relic.get(ladder.isClear).flag()) return breakError;
    const bool canPay = balance(call, EMoney::eDust) >= row.Get("LvUPCost", 0) &&
                        balance(call, EMoney::eCoin) >= row.Get("LvUPCoinCost", 0);
    return canPay ? nullptr : moneyError;
}

/// A try is paid for whether it succeeds or not.
void tryStep(Call& call, const Sheet& relic, const Ladder& ladder) {
    const TableRow row = ladder.rowOf(relic);
    changeBalance(call, EMoney::eDust, -row.Get("LvUPCost", 0));
    changeBalance(call, EMoney::eCoin, -row.Get("LvUPCoinCost", 0));
    if (Random::shared().range(0, 100) >= row.Get("LvUPRate", 0)) return;
    relic.add(ladder.step, 1);
    relic[ladder.isClear] = ladder.rowOf(relic).Get("BreakMat", 0) == 0;
}

template<const Ladder& ladder> Value upgrade(Call& call) {
    const Sheet relic = askedRelic(call);
    if (call.amount("Count") > mostTries) refuseWithMessage(relicError);
    if (const char* error = obstacle(call, relic, ladder)) refuseWithMessage(error);

    const std::int64_t before = relic.number(ladder.step);
    for (int left = call.amount("Count"); left > 0 && !obstacle(call, relic, ladder); --left)
        tryStep(call, relic, ladder);
    reportProgress(call, ladder.quest, anyRelic, relic.number(ladder.step) - before);
    return ValueMap{{"level", relic.number(ladder.step)},
                    {"dust", balance(call, EMoney::eDust)},
                    {"coin", balance(call, EMoney::eCoin)},
                    {"needBreak", !relic.get(ladder.isClear).flag()},
                    {"icount", relic.number(ladder.step) - before}};
}

template<const Ladder& ladder> Value breakThrough(Call& call) {
    const Sheet relic = askedRelic(call);
    if (relic.get(ladder.isClear).flag()) refuseWithMessage(breakError);
    for (const TableRow& material : tables().mRelicBreakMat.GetDataList(ladder.rowOf(relic).Get("BreakMat", 0)))
        takeMaterial(call, material.Get("Mat", 0), material.Get("MatCount", 0));
    relic[ladder.isClear] = true;
    relic.add(ladder.breaksMade, 1);
    return ValueMap();
}

Value rankUp(Call& call) {
    const Sheet relic = askedRelic(call);
    const TableRow item = itemRow(relic.text("itemID"));
    const int nextId = item.Get("Item_SubType", 0);
    if (!itemRow(nextId)) refuseWithMessage(relicError);
    for (const auto& [materialId, amount] : combinePrice(item)) takeMaterial(call, materialId, amount);
    relic["itemID"] = nextId;
    announce(call, {.kind = NoticeKind::Relic, .itemId = concat(nextId)});
    return ValueMap{{"newItem", nextId}};
}

bool isRelic(const TableRow& item) { return item.Get("Item_Type", ItemType::None) == ItemType::Relic; }

void takeRelics(Call& call, int itemId, std::int64_t count) {
    requireOpen(call, "Relic");
    if (!isRelic(itemRow(itemId)) || amountOf(call, itemId) < count) refuseWithMessage(itemError);
    take(call, itemId, count);
}

void putIn(Call& call, int position, int itemId) {
    if (itemRow(itemId).Get("EquipType", 0) != position) refuseWithMessage(itemError);
    takeRelics(call, itemId, 1);
    const Sheet relic = partOf(call, "relics").section(concat(position));
    if (relic.empty())
        relic.entries() = {{"relicID", position}, {"level", 1}, {"star", 1}, {"levelBreak", true}, {"starBreak", true}};
    else addToBag(call, relic.text("itemID"), 1);
    relic["itemID"] = itemId;
}

Value change(Call& call) {
    putIn(call, call.integer("RelicID"), call.integer("ItemID"));
    return ValueMap();
}

Value equipAll(Call& call) {
    const Value equips = call.json("equips");
    for (const auto& [position, itemId] : equips.map()) putIn(call, valueAs<int>(position), valueAs<int>(itemId));
    return ValueMap();
}

void grind(Call& call, int itemId, std::int64_t count) {
    takeRelics(call, itemId, count);
    changeBalance(call, EMoney::eDust, count * dustPerRank * itemRow(itemId).Get("Item_Rank", 1));
}

Value grindOne(Call& call) {
    grind(call, call.integer("ItemID"), 1);
    return ValueMap{{"dust", balance(call, EMoney::eDust)}};
}

Value grindAll(Call& call) {
    const Value ranks = call.json("Types");
    const ValueMap stacks = partOf(call, "bag").entries();
    for (const auto& [itemId, count] : stacks)
        if (isRelic(itemRow(itemId)) && ranks.list().contains(Value(itemRow(itemId).Get("Item_Rank", 1))))
            grind(call, tableIdOf(itemId), count.integer());
    return ValueMap{{"dust", balance(call, EMoney::eDust)}};
}

const Routes routes{
    {"relic/upgradeRelicLevel", upgrade<levels>},
    {"relic/upgradeRelicStar", upgrade<stars>},
    {"relic/relicLvBreak", breakThrough<levels>},
    {"relic/relicStarBreak", breakThrough<stars>},
    {"relic/upgradeRelicRank", rankUp},
    {"relic/changeRelic", change},
    {"relic/equipAllRelic", equipAll},
    {"relic/breakRelic", grindOne},
    {"relic/breakAllRelic", grindAll},
};

} // namespace

} // namespace server::relics
