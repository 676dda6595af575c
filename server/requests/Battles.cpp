#include "server/Formations.h"
#include "server/GuildBattles.h"
#include "server/Ledger.h"
#include "server/Levels.h"
#include "server/Mailbox.h"
#include "server/Notices.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/Trials.h"

// A battle is open in the ledger's part "battle" from the entry until it is reported as cleared or left. What it can
// drop is drawn at the entry, and a clear is paid no more than that. "guest" is the hero who was hired for it.
namespace server::battles {

namespace {

constexpr int mostStars = 3;

/// That share of a level's gold, in equal piles; none when there is too little for them.
ValueList goldPiles(int gold, int percent, int pileCount) {
    const int amount = gold * percent / 100 / pileCount;
    ValueList piles;
    for (int pile = 0; amount > 0 && pile < pileCount; ++pile)
        piles.add(ValueMap{{"itemID", goldDrop}, {"Amount", amount}});
    return piles;
}

/// How often a battle's chest is such a one, its gold in percent of the level's, and how many items lie on that.
struct ChestKind {
    int chancePercent, goldPercent, pileCount, itemCount;
};
/// As the plan lists them: golden, silver, copper and wooden.
constexpr std::array<ChestKind, 4> chestKinds{{{10, 25, 6, 2}, {20, 16, 4, 1}, {35, 12, 3, 1}, {35, 10, 1, 0}}};

/// One chest, since some dungeons have a place for no more. Where the monsters drop no items, it is wooden.
ValueList planChests(int levelId, int gold, int dropId) {
    constexpr int leastGold = 10;
    ValueList chests;
    for (int kind = 0; kind < std::ssize(chestKinds); ++kind) chests.add(ValueList());
    // What is picked up on an endless floor isn't paid.
    if (stageTypeOf(levelId) == endlessStage) return chests;

    int drawn = 0;
    for (int chance = Random::shared().range(0, 100); (chance -= chestKinds[drawn].chancePercent) >= 0;) ++drawn;
    if (tables().mDropTable.GetDataList(dropId).empty()) drawn = chests.size() - 1;
    const ChestKind& kind = chestKinds[drawn];
    ValueList& content = chests[drawn].list();
    content = goldPiles(std::max(gold, leastGold), kind.goldPercent, kind.pileCount);
    for (int item = 0; item < kind.itemCount; ++item) content.append(drawOneDrop(dropId));
    return chests;
}

/// Once the first lessons are over, a stage of the story has the great chest, and every third one the goblin. Its turn
/// moves on with each clear, so that leaving and entering again doesn't bring it.
void planTreasures(Call& call, int levelId, int gold, int dropId, ValueMap& plan) {
    constexpr int lastPlainLevel = 100102, goblinTurns = 3;
    const int type = stageTypeOf(levelId);
    if ((type != storyStage && type != eliteStage) || levelId <= lastPlainLevel) return;
    const auto hoard = [&](int percent, int pileCount) {
        ValueList drops = goldPiles(gold, percent, pileCount);
        drops.append(drawDrops(dropId));
        return drops;
    };
    plan["flopDrop"] = hoard(20, 6);
    const std::int64_t clears =
        hasCleared(call, levelId) ? partOf(call, "stages").section(concat(levelId)).number("Clear") : 0;
    // What it drops when it dies, as it flees, and when it is hit.
    if ((levelId % levelsPerStage + clears) % goblinTurns == 0)
        plan["intoMonsterDrop"] =
            ValueList{Value(hoard(20, 8)), Value(goldPiles(gold, 5, 4)), Value(goldPiles(gold, 10, 8))};
}

/// In a guild's level each round has a list of its own, and monsters drop from no other. The last has the boss.
void planGuildRounds(int gold, ValueMap& plan) {
    constexpr int mostRounds = 10, roundsPerDungeon = 100, pilesPerRound = 10;
    const std::int64_t firstRound = plan["dungeonID"].integer() * roundsPerDungeon + 1;
    int roundCount = 0;
    while (roundCount < mostRounds && tables().mRoundTable.HasKey(firstRound + roundCount)) ++roundCount;
    ValueList rounds;
    for (int round = 0; round < mostRounds; ++round)
        rounds.add(round < roundCount ? goldPiles(gold / roundCount, 100, pilesPerRound) : ValueList());
    if (roundCount > 0) rounds[roundCount - 1].list().append(plan["bossDrop"].list());
    plan["guildDrop"] = rounds;
    plan["money"] = 0;
    for (const char* unused : {"eliteDrop", "bossDrop"}) plan.erase(unused);
}

ValueMap planBattle(Call& call, int levelId) {
    const List<TableRow> dungeons = tables().mDungeonGroup.GetDataList(levelId);
    if (dungeons.empty()) refuse(notAllowed);
    const TableRow drops = tables().mLevelDrop.Row(levelId);
    // A third of the gold lies with the boss, and the rest with the monsters; the chests hold a little more, and so do
    // the elites and what can be broken.
    const int gold = coinsOfLevel(call, levelId), dropId = drops.Get("LevelDropID", 0);
    ValueMap plan{{"dungeonID", Random::shared().pick(dungeons).Get("Dungeon", 0)},
                  {"levelID", levelId},
                  {"money", gold},
                  {"levelDrop", drawDrops(dropId)},
                  {"bossDrop", drawDrops(drops.Get("BOSSDropID", 0))},
                  {"chestDrop", planChests(levelId, gold, dropId)},
                  {"eliteDrop", goldPiles(gold, 6, 3)},
                  {"objectDrop", goldPiles(gold, 4, 4)}};
    planTreasures(call, levelId, gold, dropId, plan);
    if (stageTypeOf(levelId) == guildStage) planGuildRounds(gold, plan);
    return plan;
}

/// Adds up all entries, however deep in lists they lie.
void addUpOffers(const Value& planned, Dictionary<std::string, std::int64_t>& offers) {
    if (planned.isList())
        for (const Value& element : planned.list()) addUpOffers(element, offers);
    else if (planned.isMap()) offers[planned["itemID"].text()] += planned["Amount"].integer();
}

/// What was picked up, as far as it was on offer, by the ids of the bag.
ValueMap acceptedDrops(const Value& plan, const Value& pickedUp) {
    Dictionary<std::string, std::int64_t> offers{{std::string(goldDrop), plan["money"].integer()}};
    for (const auto& [name, planned] : plan.map()) addUpOffers(planned, offers);
    const Sheet accepted(ValueMap{});
    if (pickedUp.isMap())
        for (const auto& [dropId, amount] : pickedUp.map())
            if (const std::int64_t due = std::min(amount.toInteger().value_or(0), offers.valueOr(dropId)); due > 0)
                accepted.add(bagIdOf(dropId), due);
    return accepted.entries();
}

Value enter(Call& call) {
    const int levelId = call.integer("levelID");
    const TableRow level = tables().mLevelTable.Row(levelId);
    if (stageTypeOf(levelId) == guildStage) enterGuildLevel(call, levelId);
    else checkPlays(call, levelId);
    if (stageTypeOf(levelId) == endlessStage) enterEndlessFloor(call, levelId);
    if (stageTypeOf(levelId) == laneStoryStage) reportProgress(call, QuestType::ARAMCount, 0);
    const bool isExpedition = stageTypeOf(levelId) == expeditionStage;
    ValueMap reply = isExpedition ? enterExpeditionStage(call, levelId) : ValueMap();
    call.ledger().erase("guest");
    if (!isExpedition && call.has("accountID") && call.wideInteger("accountID") != 0)
        call.ledger()["guest"] =
            hireMercenary(call, call.wideInteger("accountID"), call.integer("heroID"), stageTypeOf(levelId)).deepCopy();
    changeResource(call, Resource::stamina, -level.Get("StaminaCost", 0));
    ValueMap plan = planBattle(call, levelId);
    // Whoever has fallen on the expedition goes on in the same room, whose id begins with its dungeon's.
    constexpr int mostRooms = 100;
    if (reply.contains("RoomID")) plan["dungeonID"] = parseInt(reply["RoomID"].text()).value_or(0) / mostRooms;
    call.ledger()["battle"] = reply["instance"] = plan;
    return withStamina(call, reply);
}

void teachTeam(Call& call, const TableRow& level) {
    for (const Value& member : partOf(call, "teams").list(level.Get("Team", "")))
        if (const int heroId = static_cast<int>(member.integer());
            heroId != 0 && heroOf(call, heroId).number("level") < heroLevelCap(call))
            giveHeroExp(call, heroId, level.Get("HeroExp", 0));
}

/// Answers the id of the reward that is due for a first clear, or 0.
int recordClear(Call& call, int levelId, int stars) {
    const int firstReward = hasCleared(call, levelId) ? 0 : tables().mLevelDrop.GetValue(levelId, "FirstTimeReward", 0);
    const Sheet record = countClears(call, levelId);
    record["Rank"] = std::max<std::int64_t>(record.number("Rank"), std::clamp(stars, 0, mostStars));
    return firstReward;
}

Value clear(Call& call) {
    const Value plan = call.ledger().get("battle");
    if (!plan.isMap()) refuseWithMessage("No Battle");
    call.ledger().erase("battle");
    const int levelId = static_cast<int>(plan["levelID"].integer());
    const TableRow level = tables().mLevelTable.Row(levelId);

    ValueMap reply{{"exp", level.Get("PlayerExp", 0)}, {"heroexp", level.Get("HeroExp", 0)}};
    // Its chests pay for it: the client reads nothing of this reply.
    if (stageTypeOf(levelId) == endlessStage) {
        recordClear(call, levelId, 0);
        clearEndlessFloor(call);
        return ValueMap();
    }
    addGuildActivity(call, level.Get("StaminaCost", 0), reply);
    ValueMap drops = acceptedDrops(plan, call.body()["getDrop"]);
    int firstReward = 0;
    if (stageTypeOf(levelId) == guildStage) scoreGuildLevel(call, levelId, reply, drops);
    else if (stageTypeOf(levelId) == expeditionStage) clearExpeditionStage(call, levelId);
    else firstReward = recordClear(call, levelId, call.integer("getRank"));
    if (stageTypeOf(levelId) == laneStoryStage) {
        reportProgress(call, QuestType::ARAMCount, 1);
        reportProgress(call, QuestType::AramBreak, 0);
        // The client reads nothing of this reply either.
        if (firstReward != 0)
            sendMail(call, call.ledger(), Letter::fromSample(samples()["laneStoryMail"], rewardItems(firstReward)));
        return ValueMap();
    }

    giveAll(call, drops);
    announceFinds(call, NoticeKind::Battle, drops);
    teachTeam(call, level);
    give(call, ItemIds::playerExp, level.Get("PlayerExp", 0));
    reply["reward"] = drops;
    reply["coin"] = amountOf(call, ItemIds::coin);
    reply = withStamina(call, reply);
    // The client adds this reward to the balances above, so they must not hold it.
    if (firstReward != 0) reply["FirstTimeReward"] = giveReward(call, firstReward);
    return reply;
}

Value leave(Call& call) {
    const Value plan = call.ledger().get("battle");
    if (plan.isMap() && stageTypeOf(valueAs<int>(plan["levelID"])) == expeditionStage) leaveExpeditionStage(call);
    call.ledger().erase("battle");
    return ValueMap();
}

Value revive(Call& call) {
    // No request tells of the opening battle, so the ledger has nothing of it.
    constexpr int openingLevel = 100001;
    const bool isInBattle = call.ledger().has("battle") || call.integer("levelID") == openingLevel;
    const Sheet today = todayOf(call);
    const std::int64_t revivals = today.number("reviveCount");
    if (!isInBattle) refuse(notAllowed);
    expectPurchase(call.integer("count"), revivals + 1);
    take(call, ItemIds::gem, std::max(settingEntry("DailyRevivalCost", revivals), 0));
    today.add("reviveCount", 1);
    return withGems(call);
}

Value checkRestart(Call& call) {
    if (const std::optional<ValueMap> standing = forfeitFormationFight(call)) return *standing;
    constexpr int worldBossLevel = 1000001;
    if (isFightingWorldBoss(call)) return ValueMap{{"BossID", worldBossLevel}};
    const Value plan = call.ledger().get("battle");
    if (!plan.isMap()) return ValueMap();
    // The client doesn't resume these, and reports nothing.
    if (stageTypeOf(static_cast<int>(plan["levelID"].integer())) == laneStoryStage) call.ledger().erase("battle");
    ValueMap reply{{"dungeonID", plan["dungeonID"]}, {"levelID", plan["levelID"]}, {"instance", toJson(plan)}};
    if (call.ledger().has("guest")) reply["mercenary"] = call.ledger().get("guest");
    return reply;
}

const Routes routes{{"fighting/enterinstance", enter},
                    {"fighting/clearinstance", clear},
                    {"fighting/leaveinstance", leave},
                    {"fighting/revive", revive},
                    {"fighting/checkrestart", checkRestart}};

} // namespace

} // namespace server::battles
