#include "server/requests/quests/Quests.h"

#include "server/Calendar.h"
#include "server/Ledger.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"

// A quest is in the ledger from the moment that it counts something or is loaded, in the form in which it is sent. The
// daily ones lie in the part "today", which each new day empties.
namespace server::quests {

namespace {

struct QuestRow {
    int id;
    int family;
    List<QuestCondition> appear, targets;
};

const Dictionary<int, QuestRow>& questRows() {
    static const Dictionary<int, QuestRow> rows = [] {
        Dictionary<int, QuestRow> read;
        for (const int id : tables().mQuestTable.GetIDList()) {
            const TableRow row = tables().mQuestTable.Row(id);
            read[id] = {id, row.Get("ResetType", 0), QuestRules::ConditionsOf(row, "Appear"),
                        QuestRules::ConditionsOf(row, "Target")};
        }
        return read;
    }();
    return rows;
}

Sheet shelfOf(Call& call, const QuestRow& row) {
    return row.family == QuestRules::daily ? todayOf(call, "quests") : partOf(call, "quests");
}

List<int> keptProgress(const Value& quest, const QuestRow& row) {
    List<int> progress;
    const Value entries = quest.isMap() ? *parseJson(quest["progress"].text()) : Value(ValueList());
    for (const Value& entry : entries.list()) progress.add(valueAs<int>(entry));
    progress.resize(std::max(progress.size(), row.targets.size()));
    return progress;
}

/// The progress by target, raised to what the ledger shows now. None for a quest that hasn't appeared.
std::optional<List<int>> progressOf(Call& call, const QuestRow& row) {
    const Value kept = shelfOf(call, row).get(concat(row.id));
    const auto isTrue = [&call](const QuestCondition& condition) { return holds(call, condition); };
    if (!kept.isMap() && !std::ranges::all_of(row.appear, isTrue)) return std::nullopt;

    List<int> progress = keptProgress(kept, row);
    if (!progress.contains(QuestRules::closed))
        for (int i = 0; i < row.targets.size(); ++i)
            progress[i] = QuestRules::Raised(row.targets[i], progress[i], presentValue(call, row.targets[i]));
    return progress;
}

Sheet keep(Call& call, const QuestRow& row, const List<int>& progress) {
    const Sheet quest = shelfOf(call, row).section(concat(row.id));
    quest["id"] = row.id;
    quest["progress"] = toJson(Value::listOf(progress));
    return quest;
}

void countForQuests(Call& call, const ProgressReport& report) {
    const auto isConcerned = [&](const QuestCondition& target) { return QuestRules::IsOfKind(target, report.type); };
    for (const auto& [id, row] : questRows()) {
        if (std::ranges::none_of(row.targets, isConcerned)) continue;
        std::optional<List<int>> progress = progressOf(call, row);
        if (!progress || progress->contains(QuestRules::closed)) continue;
        for (int i = 0; i < row.targets.size(); ++i)
            (*progress)[i] = progressAfter(call, row.targets[i], (*progress)[i], report);
        // What the ledger shows now may not last: a reset leads back to the top of the dungeon.
        if (*progress != keptProgress(shelfOf(call, row).get(concat(id)), row)) keep(call, row, *progress);
    }
}

ValueMap questList(Call& call) {
    ValueMap list;
    for (const auto& [id, row] : questRows())
        if (const std::optional<List<int>> progress = progressOf(call, row))
            list[concat(id)] = keep(call, row, *progress).value();
    return list;
}

bool isDone(Call& call, int questId) {
    const QuestRow* row = questRows().find(questId);
    const std::optional<List<int>> progress = row ? progressOf(call, *row) : std::nullopt;
    if (!progress || progress->contains(QuestRules::closed)) return false;
    for (int i = 0; i < row->targets.size(); ++i)
        if (!isMet(row->targets[i], (*progress)[i])) return false;
    return true;
}

/// Closes the quest, books its points, and adds its reward to `items`.
void earn(Call& call, int questId, const Sheet& items) {
    closeQuest(call, questId);
    const TableRow row = tables().mQuestTable.Row(questId);
    const int family = row.Get("ResetType", 0);
    if (family == QuestRules::skin) refuse(notAllowed);
    todayOf(call).add(family == QuestRules::pvp ? "PVPValue" : "activiteValue", row.Get("Points", 0));

    const Value guildQuests = *parseJson(settingText("GuildCoinQuest"));
    for (const auto& [itemId, amount] : rewardItems(row.Get("RewardID", 0))) {
        const bool isScaled =
            tableIdOf(itemId) == RuleOf(EMoney::eGuild).itemID && guildQuests.list().contains(Value(questId));
        items.add(itemId, isScaled ? QuestRules::GuildCoinPay(valueAs<int>(amount), guildCoinRate(call),
                                                              vipService(call, "GuildEarn"))
                                   : amount.integer());
    }
}

Value finishQuest(Call& call) {
    const Sheet items(ValueMap{});
    int paid = 0;
    // One that only the client takes for done doesn't cost the others their rewards.
    for (const std::string& id : split(call.text("id"), ":")) {
        if (!isDone(call, valueAs<int>(id))) continue;
        earn(call, valueAs<int>(id), items);
        ++paid;
    }
    if (paid == 0) refuse(notAllowed);
    const int oldLevel = playerLevel(call), oldStamina = resourceOf(call, Resource::stamina).amount;

    ValueMap reply = payReward(call, items.entries());
    reply["oldLevel"] = oldLevel;
    reply["newLevel"] = playerLevel(call);
    reply["oldStamina"] = oldStamina;
    for (const char* points : {"activiteValue", "PVPValue"}) reply[points] = todayOf(call).number(points);
    reply["nextRecord"] = ValueMap{{"record", questList(call)}};
    return reply;
}

/// A meal: stamina that is served once a day between two hours.
Value takeMeal(Call& call) {
    constexpr int hoursPerDay = 24;
    const int offerId = call.integer("id"), hour = call.now() / secondsPerHour % hoursPerDay;
    const TableRow offer = tables().mFreeStaminaTable.Row(offerId);
    ValueList& taken = todayOf(call, "freeStamina").list("taken");
    if (hour < offer.Get("StartHour", 0) || hour >= offer.Get("EndHour", 0) || taken.contains(Value(offerId)))
        refuse(notAllowed);
    taken.add(offerId);

    giveWholeStamina(call, truncateToInt(offer.Get("Stamina", 0) * freeStaminaRate(call)));
    return withResource(call, Resource::stamina);
}

/// Today's gift of every daily pack that still runs.
Value takeDailyPacks(Call& call) {
    const Sheet items(ValueMap{}), taken = todayOf(call, "vipPacks");
    for (const auto& [pack, lastDay] : partOf(call, "vipPacks").entries()) {
        if (lastDay.integer() < call.today() || taken.number(pack) != 0) continue;
        taken[pack] = 1;
        for (const TableRow& row : tables().mVIPGiftTable.GetDataList(valueAs<int>(pack)))
            items.add(row.Get("ItemID", "0"), row.Get("Amount", 0));
    }
    if (items.empty()) refuse(notAllowed);
    giveAll(call, items.entries());
    return ValueMap{{"code", true}, {"itemList", toJson(items.value())}};
}

const ProgressListener questListener{countForQuests};

const Routes questRoutes{
    {"quest/getquestlist", [](Call& call) -> Value { return ValueMap{{"record", questList(call)}}; }},
    {"quest/finishquest", finishQuest},
    {"quest/freestaminarecord", [](Call& call) -> Value { return todayOf(call, "freeStamina").list("taken"); }},
    {"quest/freestamina", takeMeal},
    {"player/vipReward", takeDailyPacks},
};

} // namespace

void closeQuest(Call& call, int questId) {
    if (!isDone(call, questId)) refuse(notAllowed);
    const QuestRow& row = *questRows().find(questId);
    for (const QuestCondition& target : row.targets)
        if (QuestRules::IsOfKind(target, QuestType::UseItem) && row.family != QuestRules::skin)
            take(call, target.m_iParam, target.m_iValue);
    waiveQuest(call, questId);
}

void waiveQuest(Call& call, int questId) {
    const QuestRow& row = *questRows().find(questId);
    const Sheet quest = keep(call, row, List<int>(row.targets.size(), QuestRules::closed));
    quest.add("finishTimes", 1);
    quest.add("dailyFinish", 1);
}

ValueMap payReward(Call& call, ValueMap items) {
    const std::string staminaId = concat(ItemIds::stamina);
    ValueMap reply{{"reward", attachmentsOf(items)}};
    const std::int64_t staminaGift = items.valueOr(staminaId).toInteger().value_or(0);
    items.erase(staminaId);
    giveAll(call, items);

    reply = withResource(call, Resource::stamina, {"newStamina", "staminaTimer"}, std::move(reply));
    give(call, staminaId, staminaGift);
    return reply;
}

} // namespace server::quests
