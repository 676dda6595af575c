#include "game/rules/SweepRules.h"
#include "server/Ledger.h"
#include "server/Levels.h"
#include "server/Notices.h"
#include "server/Routes.h"
#include "server/Tables.h"

// A sweep pays what a battle's monsters and boss would drop. The heroes don't fight, so their experience comes as
// potions.
namespace server::sweeps {

namespace {

void pay(Call& call, int levelId, const TableRow& level, int runs) {
    const int tickets = level.Get("TicketCost", 0) * runs;
    if (stageTypeOf(levelId) == caveStage) {
        const List<int> prices = valueAs<List<int>>(*parseJson(settingText("CaveRaidsCost")));
        const int sweptToday = countedToday(call, levelId / levelsPerStage, "DailyRaids");
        take(call, ItemIds::gem, SweepRules::CavePrice(prices, sweptToday, runs));
    } else if (call.integer("usemoney") == 1) {
        if (vipService(call, "GemCost") == 0) refuse(notAllowed);
        take(call, ItemIds::gem, setting("GemRaidsCost") * tickets);
    } else {
        take(call, settingText("RaidsTicket"), tickets);
    }
    changeResource(call, Resource::stamina, -level.Get("StaminaCost", 0) * runs);
}

ValueMap potionsFor(int heroExp) {
    const int potion = setting("RaidsExpItem"), expEach = itemRow(potion).Get("Item_ExtentionValue", 1);
    return {{concat(potion), std::max(heroExp / expEach, 1)}};
}

Value sweep(Call& call) {
    const int levelId = call.integer("levelID"), runs = call.amount("Count");
    const TableRow level = tables().mLevelTable.Row(levelId);
    const bool isSweepable = List<int>{storyStage, eliteStage, caveStage}.contains(stageTypeOf(levelId)) &&
                             hasCleared(call, levelId) &&
                             partOf(call, "stages").section(concat(levelId)).number("Rank") >= SweepRules::neededStars;
    if (!isSweepable || runs > (vipService(call, "RaidsCount") != 0 ? SweepRules::mostRuns : 1)) refuse(notAllowed);
    checkPlays(call, levelId, runs);
    pay(call, levelId, level, runs);

    countClears(call, levelId, runs);
    todayOf(call, "stages").section(concat(levelId)).add("DailyRaids", runs);
    const auto activityRate = static_cast<float>(parseNumber(settingText("GuildAddActive")).value_or(0));
    todayOf(call).add("active", SweepRules::GuildActivity(activityRate, level.Get("StaminaCost", 0), runs));

    ValueList loot;
    for (int run = 0; run < runs; ++run) {
        const ValueMap drops = drawSweptLoot(call, levelId);
        giveAll(call, drops);
        announceFinds(call, NoticeKind::Battle, drops);
        loot.add(drops);
    }
    const ValueMap extras = potionsFor(level.Get("HeroExp", 0) * runs);
    giveAll(call, extras);
    const int exp = level.Get("PlayerExp", 0) * runs;
    give(call, ItemIds::playerExp, exp);
    return withStamina(call, withGems(call, {{"Farming", loot},
                                             {"RaidsAddReward", extras},
                                             {"exp", exp},
                                             {"coin", amountOf(call, ItemIds::coin)},
                                             {"tricket", amountOf(call, settingText("RaidsTicket"))}}));
}

const Routes routes{{"fighting/getraids", sweep}};

} // namespace

} // namespace server::sweeps
