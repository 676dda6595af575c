#include "server/Ledger.h"
#include "server/Levels.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"

// Around the battles: plays that are bought, and the chapters' star boxes.
namespace server::stages {

namespace {

constexpr int levelsInCave = 10;

Sheet countersOf(Call& call, int levelId) { return todayOf(call, "stages").section(concat(levelId)); }

void renewPlays(Call& call, int levelId) {
    const Sheet counters = countersOf(call, levelId);
    counters["DailyClear"] = 0;
    counters.add("DailyReset", 1);
    if (stageTypeOf(levelId) != caveStage) reportProgress(call, QuestType::resetElite, 0);
}

Value buyElitePlays(Call& call) {
    const int levelId = call.integer("levelID"), purchase = call.integer("count");
    if (stageTypeOf(levelId) != eliteStage || !hasCleared(call, levelId)) refuse(notAllowed);
    expectPurchase(purchase, countersOf(call, levelId).number("DailyReset") + 1);
    checkPlayedOut(call, levelId);
    const TableRow price = tables().mBuyDailyResetTable.Row(purchase);
    if (!price || purchase > vipService(call, "EliteStageCount")) refuse(noPlaysLeft);
    take(call, ItemIds::gem, price.Get("Cost", 0));
    renewPlays(call, levelId);
    return withGems(call);
}

Value buyCavePlays(Call& call) {
    const int stageId = call.integer("stageID"), type = stageTypeOf(stageId * levelsPerStage);
    if (type != caveStage && type != festivalStage) refuse(notAllowed);
    checkPlayedOut(call, stageId * levelsPerStage + 1);
    bool hasPlayed = false;
    for (int levelId = stageId * levelsPerStage + 1; levelId <= stageId * levelsPerStage + levelsInCave; ++levelId) {
        if (!hasCleared(call, levelId)) continue;
        if (countersOf(call, levelId).number("DailyReset") >= setting("CaveResetTimes")) refuse(noPlaysLeft);
        renewPlays(call, levelId);
        hasPlayed = true;
    }
    if (!hasPlayed) refuse(notAllowed);
    take(call, ItemIds::gem, setting("CaveResetCost"));
    if (type == caveStage)
        for (const int cave : {0, stageId}) reportProgress(call, QuestType::ResetCaveTimes, cave);
    return withGems(call);
}

std::int64_t starsOfStage(Call& call, int stageId) {
    std::int64_t stars = 0;
    for (const auto& [levelId, record] : partOf(call, "stages").entries())
        if (parseInt(levelId).value_or(0) / levelsPerStage == stageId) stars += record["Rank"].toInteger().value_or(0);
    return stars;
}

/// The stars are counted in the ledger, whatever the client says that it has.
Value claimStarBox(Call& call) {
    const int stageId = call.integer("stageID"), box = call.integer("star");
    const TableRow row = tables().mStarRewardTable.Row(stageId);
    const int rewardId = row.GetOptional(concat("RewardID", box), 0);
    if (rewardId == 0 || starsOfStage(call, stageId) < row.Get(concat("Star", box), 0)) refuse(notAllowed);
    ValueList& claimed = partOf(call, "records").list("starBoxes");
    for (const Value& each : claimed)
        if (each["StageID"].integer() == stageId && each["Star"].integer() == box) refuse(notAllowed);
    claimed.add(ValueMap{{"StageID", stageId}, {"Star", box}});

    return ValueMap{{"rewardList", attachmentsOf(giveReward(call, rewardId))}};
}

const Routes routes{{"fighting/buydailytimes", buyElitePlays},
                    {"fighting/buycavetimes", buyCavePlays},
                    {"player/stagestarreward", claimStarBox}};

} // namespace

} // namespace server::stages
