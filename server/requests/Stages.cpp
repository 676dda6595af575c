#include "server/Ledger.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"

// Around the battles: plays that are bought, and the chapters' star boxes.
namespace server::stages {

namespace {

constexpr int idsPerStage = 100, levelsInCave = 10, eliteType = 11, caveType = 20, festivalType = 90;

int typeOfStage(int stageId) { return tables().mLevelGroupTable.GetValue(stageId, "Type", 0); }
bool hasRecord(Call& call, int levelId) { return partOf(call, "stages").has(concat(levelId)); }
Sheet countersOf(Call& call, int levelId) { return todayOf(call, "stages").section(concat(levelId)); }

void renewPlays(Call& call, int levelId) {
    const Sheet counters = countersOf(call, levelId);
    counters["DailyClear"] = 0;
    counters.add("DailyReset", 1);
}

Value buyElitePlays(Call& call) {
    const int levelId = call.integer("levelID"), purchase = call.integer("count");
    if (typeOfStage(levelId / idsPerStage) != eliteType || !hasRecord(call, levelId) ||
        purchase != countersOf(call, levelId).number("DailyReset") + 1)
        refuse(notAllowed);
    const TableRow price = tables().mBuyDailyResetTable.Row(purchase);
    if (!price || purchase > vipService(call, "EliteStageCount")) refuse(noPlaysLeft);
    take(call, ItemIds::gem, price.Get("Cost", 0));
    renewPlays(call, levelId);
    reportProgress(call, QuestType::resetElite, 0);
    return withGems(call);
}

Value buyCavePlays(Call& call) {
    const int stageId = call.integer("stageID"), type = typeOfStage(stageId);
    if (type != caveType && type != festivalType) refuse(notAllowed);
    bool hasPlayed = false;
    for (int levelId = stageId * idsPerStage + 1; levelId <= stageId * idsPerStage + levelsInCave; ++levelId) {
        if (!hasRecord(call, levelId)) continue;
        if (countersOf(call, levelId).number("DailyReset") >= setting("CaveResetTimes")) refuse(noPlaysLeft);
        renewPlays(call, levelId);
        hasPlayed = true;
    }
    if (!hasPlayed) refuse(notAllowed);
    take(call, ItemIds::gem, setting("CaveResetCost"));
    for (const int cave : {0, stageId}) reportProgress(call, QuestType::ResetCaveTimes, cave);
    return withGems(call);
}

std::int64_t starsOfStage(Call& call, int stageId) {
    std::int64_t stars = 0;
    for (const auto& [levelId, record] : partOf(call, "stages").entries())
        if (parseInt(levelId).value_or(0) / idsPerStage == stageId) stars += record["Rank"].toInteger().value_or(0);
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
