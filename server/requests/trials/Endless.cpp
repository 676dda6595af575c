#include "game/rules/TrialRules.h"
#include "server/Calendar.h"
#include "server/Inhabitants.h"
#include "server/Leaderboards.h"
#include "server/Ledger.h"
#include "server/Levels.h"
#include "server/Locks.h"
#include "server/Mailbox.h"
#include "server/Players.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/Trials.h"
#include "server/requests/trials/Standings.h"

// The profile holds the last floor that is cleared, and the record. Reward floors score for the player's guild: the
// shared topic "endless" has this week's scores, and the first request of a new week pays the last.
namespace server::endless {

namespace {

using TrialRules::Chest, TrialRules::EndlessCount;
using enum EndlessCount;

constexpr int daysPerWeek = 7;

void count(Call& call, EndlessCount what, int amount = 1) {
    reportProgress(call, QuestType::endlessDungeon, what, amount);
}

int progress(Call& call) { return static_cast<int>(profileOf(call).number("EndlessLevel")); }
TableRow nextFloor(Call& call) { return tables().mEndlessLevelTable.Row(progress(call) + 1); }

void climb(Call& call) {
    const bool isRecord = nextFloor(call).Get("RecordLevel", 0) == 1;
    const std::int64_t floor = profileOf(call).add("EndlessLevel", 1);
    if (isRecord) profileOf(call)["BestEndlessLevel"] = floor;
    count(call, floorsCleared);
}

// The week's ranking

Sheet scoresOf(const Call& call) { return call.shared("endless").section("scores"); }

/// An inhabitant gets a floor deeper for every third of its levels.
void scoreAsInhabitant(Call& call) {
    const int score = TrialRules::ScoreOf(tables(), TrialRules::RewardFloorsUpTo(tables(), playerLevel(call) / 3));
    if (score > 0) scoresOf(call)[concat(call.accountId())] = score;
}

Sheet scoresOfThisWeek(Call& call) {
    const Sheet ranking = call.shared("endless");
    const std::int64_t week = call.today() / daysPerWeek;
    if (ranking.has("week") && ranking.number("week") != week) {
        standings::payGuilds(call, scoresOf(call), {tables().mEndlessRewardTable, "Reward_ID", "endless"});
        ranking.erase("scores");
        for (const std::int64_t id : inhabitantIds(call)) {
            Call inhabitant = callAs(call, id);
            scoreAsInhabitant(inhabitant);
        }
    }
    ranking["week"] = week;
    return scoresOf(call);
}

Value open(Call& call) {
    requireOpen(call, "Dungeon");
    scoresOfThisWeek(call);
    return ok();
}

Value ranking(Call& call) {
    constexpr int placesShown = 3;
    if (!Guild::ofPlayer(call, call.accountId())) refuseAs("No Guild");
    const Sheet scores = scoresOfThisWeek(call);
    const List<standings::GuildScore> guilds = standings::ofGuilds(call, scores);
    ValueList best;
    for (int i = 0; i < std::min(guilds.size(), placesShown); ++i) {
        const auto& [guild, score] = guilds[i];
        best.add(ValueMap{{"Rank", i + 1},
                          {"Name", guild.name()},
                          {"Score", score},
                          {"Icon", guild.record.text("Pic")},
                          {"Frame", guild.record.text("Rank")}});
    }
    const int place = standings::placeOfOwnGuild(call, guilds);
    return ValueMap{{"State", "OK"},
                    {"data", best},
                    {"my", scores.number(concat(call.accountId()))},
                    {"time", startOfDay((call.today() / daysPerWeek + 1) * daysPerWeek) - call.now()},
                    {"rank", place},
                    {"score", place > 0 ? guilds[place - 1].score : 0}};
}

// Resets

Value reset(Call& call) {
    requireOpen(call, "Dungeon");
    if (todayOf(call).add("EndlessCount", -1) < 0) refuseAs("Error");
    count(call, resets); // the quests keep what they see of the floors, so before these are gone
    profileOf(call)["EndlessLevel"] = 0;
    return ok();
}

void payGems(Call& call, int gems) {
    if (amountOf(call, ItemIds::gem) < gems) refuseAs("No Gem");
    take(call, ItemIds::gem, gems);
}

Value buyReset(Call& call) {
    const Sheet today = todayOf(call);
    const int purchase = static_cast<int>(today.add("EndlessBuyCount", 1));
    if (today.number("EndlessCount") > 0 || purchase > vipService(call, "EndlessLevelCount")) refuseAs("Error");
    payGems(call, tables().mEndlessBuyCountTable.GetValue(purchase, "Cost", 0));
    today["EndlessCount"] = 1;
    return ok(withGems(call));
}

// Chests

struct Haul {
    ValueMap items;
    ValueMap state;
};

/// Opens the request's kind of chest on each of the floors.
Haul openChests(Call& call, const List<int>& floors, int extraGems) {
    constexpr std::array columns{"NormalRewardID", "SliverRewardID", "GoldRewardID"};
    const int kind = call.integer("Type");
    if (kind < 0 || kind >= std::ssize(columns)) refuseAs("Error");
    const std::string_view price = TrialRules::PriceSettingOf(static_cast<Chest>(kind));
    payGems(call, (price.empty() ? 0 : setting(price) * floors.size()) + extraGems);

    const Sheet items(ValueMap{});
    for (const int floor : floors)
        for (const auto& [id, amount] : rewardItems(tables().mEndlessLevelTable.GetValue(floor, columns[kind], 0)))
            items.add(id, amount.integer());
    giveAll(call, items.entries());
    const int score = TrialRules::ScoreOf(tables(), floors);
    if (score > 0) scoresOfThisWeek(call).add(concat(call.accountId()), score);
    count(call, pointsScored, score);
    count(call, chestsOpened, floors.size());
    return {items.entries(), withGems(call, {{"State", "OK"}, {"Score", score}, {"chestCount", floors.size()}})};
}

Value takeChest(Call& call) {
    if (const TableRow floor = nextFloor(call); !floor || floor.Get("LevelID", 0) != 0) refuseAs("Error");
    const Haul haul = openChests(call, {progress(call) + 1}, 0);
    count(call, floorsEntered);
    climb(call);
    return ValueList{Value(haul.state), Value(attachmentsOf(haul.items))};
}

Value jumpToRecord(Call& call) {
    const int record = static_cast<int>(profileOf(call).number("BestEndlessLevel"));
    if (progress(call) != 0 || record == 0) refuseAs("Check Error");
    const Haul haul =
        openChests(call, TrialRules::RewardFloorsUpTo(tables(), record), setting("EndlessGotoRecordCost"));
    profileOf(call)["EndlessLevel"] = record;
    for (const EndlessCount what : {floorsEntered, floorsCleared}) count(call, what, record);
    return ValueList{Value(haul.state), Value(haul.items)};
}

const Routes routes{{"fighting/endlessinstanceinit", open},   {"fighting/getendlessrank", ranking},
                    {"fighting/resetendlessinstance", reset}, {"fighting/buyendlesscount", buyReset},
                    {"fighting/getendlessreward", takeChest}, {"fighting/gotoendlessrecord", jumpToRecord}};
const InhabitantShare inhabitantShare{scoreAsInhabitant};
const DueMail dueMail{[](Call& call) { scoresOfThisWeek(call); }};
const BoardScore boardScore{"endlessinstance", [](const Call& call, const PlayerView& player) {
                                return scoresOf(call).number(concat(player.id));
                            }};

} // namespace

} // namespace server::endless

void server::enterEndlessFloor(Call& call, int levelId) {
    if (const TableRow floor = endless::nextFloor(call); !floor || floor.Get("LevelID", 0) != levelId)
        refuse(notAllowed);
    reportUse(call, QuestSystem::EndlessPlay);
    endless::count(call, TrialRules::floorsEntered);
    reportProgress(call, QuestType::StageType, endlessStage);
}

void server::clearEndlessFloor(Call& call) { endless::climb(call); }
