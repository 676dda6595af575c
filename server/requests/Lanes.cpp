#include "engine/core/Sorting.h"
#include "game/rules/LaneLadder.h"
#include "server/GuildBattles.h"
#include "server/Guilds.h"
#include "server/Inhabitants.h"
#include "server/Leaderboards.h"
#include "server/Ledger.h"
#include "server/Locks.h"
#include "server/Mailbox.h"
#include "server/Players.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"

// The ranked lanes and the guilds'. The ledger's part "lanes" has a section for each, "ranked" and "guild", with the
// points, the log, the open fight and the last season that was paid. Points stay from season to season; a guild's are
// the sum of its members'. The heroes' rests last for the day at most.
namespace server::lanes {

namespace {

/// The number is the "State" of a rest.
enum Mode { ranked, guilds };

constexpr int seasonSeconds = 7 * 86400, podiumSize = 3;
constexpr int pointsForWin = 30, pointsForLoss = 10, medalsForWin = 200, coinsForWinPerLevel = 500;

std::string_view nameOf(Mode mode) { return mode == ranked ? "ranked" : "guild"; }
Sheet recordOf(Call& call, Mode mode) { return partOf(call, "lanes").section(nameOf(mode)); }
std::int64_t seasonOf(const Call& call) { return call.now() / seasonSeconds; }

// The ladders

std::int64_t ownPoints(const Value& ledger, Mode mode) {
    return ledger["lanes"][nameOf(mode)]["points"].toInteger().value_or(0);
}

std::int64_t pointsOf(const Call& call, const Guild& guild) {
    std::int64_t sum = 0;
    for (const std::int64_t memberId : guild.memberIds()) sum += ownPoints(call.readLedger(memberId), guilds);
    return sum;
}

/// The player's, or the guild's.
std::int64_t shownPoints(Call& call, Mode mode) {
    if (mode == ranked) return recordOf(call, ranked).number("points");
    const std::optional<Guild> guild = Guild::ofPlayer(call, call.accountId());
    return guild ? pointsOf(call, *guild) : 0;
}

int groupOf(Mode mode, std::int64_t points) {
    if (mode == guilds) return LaneLadder::guilds;
    int group = LaneLadder::diamond;
    while (group > LaneLadder::copper && points < setting(LaneLadder::ThresholdOf(group))) --group;
    return group;
}

/// All who have points in that group, the best first.
ValueList ladderOf(const Call& call, Mode mode, int group) {
    ValueList rows;
    if (mode == guilds) {
        for (const Guild& guild : Guild::all(call))
            rows.add(ValueMap{{"Name", guild.name()},
                              {"Score", pointsOf(call, guild)},
                              {"Icon", guild.record.get("Pic")},
                              {"Frame", guild.record.get("Rank")}});
    } else {
        for (const std::int64_t id : allPlayerIds(call))
            if (const PlayerView player(call, id); groupOf(ranked, ownPoints(player.ledger, ranked)) == group)
                rows.add(ValueMap{{"Name", player.name()},
                                  {"Score", ownPoints(player.ledger, ranked)},
                                  {"Icon", player.icon()},
                                  {"Level", player.level()}});
    }
    rows.removeIf([](const Value& row) { return row["Score"].integer() == 0; });
    sortStably(rows, [](const Value& a, const Value& b) { return a["Score"].integer() > b["Score"].integer(); });
    return rows;
}

struct Standing {
    Standing(Call& call, Mode mode)
        : points(shownPoints(call, mode)), group(groupOf(mode, points)), podium(ladderOf(call, mode, group)) {
        const auto isAhead = [this](const Value& row) { return row["Score"].integer() > points; };
        if (points > 0) rank = static_cast<int>(std::ranges::count_if(podium, isAhead)) + 1;
        podium.resize(std::min(podium.size(), podiumSize));
    }

    std::int64_t points;
    int group, rank = 0;
    ValueList podium;
};

/// Pays the season in which the player last fought, once it is over.
void settle(Call& call, Mode mode) {
    const Sheet record = recordOf(call, mode);
    if (!record.has("season") || record.number("season") == seasonOf(call)) return;
    record.erase("season");
    const Standing standing(call, mode);
    if (record.number("points") == 0 || standing.rank == 0) return;
    const ValueMap prize = rewardItems(LaneLadder::RewardID(tables(), standing.group, standing.rank));
    sendMail(call, call.ledger(), Letter::fromSample(samples()["laneMail"], prize, standing.rank));
}

// Fights

/// Books the open fight. Nobody falls below 0, and the opponent, who wasn't there, loses nothing.
void decide(Call& call, Mode mode, bool won) {
    const Sheet record = recordOf(call, mode);
    const int change =
        won ? pointsForWin : -static_cast<int>(std::min<std::int64_t>(pointsForLoss, record.number("points")));
    record.add("points", change);
    record["season"] = seasonOf(call);
    addToFightLog(call, record.list("log"), record.number("fight"), won, change);
    for (const char* finished : {"fight", "fightSince"}) record.erase(finished);
}

/// A loss pays for the time that the player has held out, and an early surrender nothing.
int medalsFor(bool won, std::int64_t seconds) {
    constexpr std::int64_t leastSeconds = 120, secondsPerMedal = 12, mostForLoss = 40;
    if (won) return medalsForWin;
    return seconds < leastSeconds ? 0 : static_cast<int>(std::min(seconds / secondsPerMedal, mostForLoss));
}

/// A fight that was never reported is lost.
void catchUp(Call& call, Mode mode) {
    settle(call, mode);
    if (recordOf(call, mode).has("fight")) decide(call, mode, false);
}

Sheet restOf(Call& call, Mode mode, int heroId) {
    const Sheet rest = todayOf(call, "laneRests").section(concat(static_cast<int>(mode), '-', heroId));
    rest["HeroID"] = heroId;
    rest["State"] = static_cast<int>(mode);
    return rest;
}

std::int64_t secondsLeftOf(const Call& call, const Sheet& rest) { return call.secondsUntil(rest.number("until")); }

/// Answers the hero's power.
int sendIn(Call& call, Mode mode, int heroId) {
    const Sheet rest = restOf(call, mode, heroId);
    if (secondsLeftOf(call, rest) > 0) refuseWithMessage("LaneHeroRests");
    rest["until"] = call.now() + rest.add("Count", 1) * setting("ARAMHeroCD");
    return PlayerView(call, call.accountId()).powerOfTeam({heroOf(call, heroId).value()});
}

/// One of the few players whose best heroes come closest to that mean power. A guild doesn't fight its own.
std::int64_t matchOpponent(Call& call, Mode mode, int meanPower, int teamSize) {
    constexpr int shortlist = 3;
    List<std::pair<int, std::int64_t>> candidates;
    List<std::int64_t> others = otherPlayerIds(call);
    if (const std::optional<Guild> own = Guild::ofPlayer(call, call.accountId()); own && mode == guilds)
        others.removeIf([&own](std::int64_t id) { return own->hasMember(id); });
    for (const std::int64_t id : others) {
        const PlayerView other(call, id);
        ValueList team = other.strongestTeam();
        if (team.size() < teamSize) continue;
        team.resize(teamSize);
        candidates.add({std::abs(other.powerOfTeam(team) / teamSize - meanPower), id});
    }
    if (candidates.empty()) refuseWithMessage("LaneNobody");
    std::ranges::sort(candidates);
    return candidates[Random::shared().range(0, std::min(candidates.size(), shortlist))].second;
}

ValueMap openFight(Call& call, Mode mode, int meanPower, int teamSize) {
    const PlayerView opponent(call, matchOpponent(call, mode, meanPower, teamSize));
    const std::optional<Guild> theirGuild = Guild::ofPlayer(call, opponent.id);
    ValueList team = opponent.strongestTeam();
    team.resize(teamSize);
    recordOf(call, mode)["fight"] = opponent.id;
    recordOf(call, mode)["fightSince"] = call.now();
    reportProgress(call, QuestType::ARAMCount, 0, 1);

    const std::int64_t points = shownPoints(call, mode);
    return {{"NowScore", points},
            {"WinScore", points + pointsForWin},
            {"LoseScore", points - std::min<std::int64_t>(pointsForLoss, recordOf(call, mode).number("points"))},
            {"Name", opponent.name()},
            {"Level", opponent.level()},
            {"Icon", opponent.icon()},
            {"GuildName", theirGuild ? theirGuild->name() : ""},
            {"GuildIcon", theirGuild ? theirGuild->record.text("Pic") : ""},
            {"GuildFrame", theirGuild ? theirGuild->record.text("Rank") : ""},
            {"Force", 100},
            {"Team", team},
            {"OthreAttr", opponent.extras()}};
}

std::int64_t cheerSeconds(const Call& call, const Guild& guild) {
    return call.secondsUntil(guild.document.number("inspiredUntil"));
}

// Requests

Value enterRanked(Call& call) {
    constexpr int teamSize = 2;
    requireOpen(call, "AramRank");
    catchUp(call, ranked);
    int power = sendIn(call, ranked, call.integer("hero1"));
    if (const int second = call.integer("hero2"); second != 0)
        power = (power + sendIn(call, ranked, second)) / teamSize;
    return openFight(call, ranked, power, teamSize);
}

Value enterForGuild(Call& call) {
    requireOpen(call, "AramGuild");
    const std::optional<Guild> guild = Guild::ofPlayer(call, call.accountId());
    if (!guild) refuse(notAllowed);
    catchUp(call, guilds);
    int power = sendIn(call, guilds, call.integer("hero1")), teamSize = 1;
    for (const auto& [owner, hero] : {std::pair("merency", "hero2"), std::pair("merency2", "hero3")}) {
        if (!call.has(owner) || call.wideInteger(owner) == 0) continue;
        const Value hired = hireForGuildLanes(call, call.wideInteger(owner), call.integer(hero));
        power += valueAs<int>(hired["power"]);
        ++teamSize;
    }
    ValueMap reply = openFight(call, guilds, power / teamSize, teamSize);
    if (cheerSeconds(call, *guild) > 0) reply["Force"] = 100 * 100 / (100 + setting("GuildInspireRate"));
    return reply;
}

template<Mode mode> Value clear(Call& call) {
    if (!recordOf(call, mode).has("fight")) refuse(notAllowed);
    const bool won = call.integer("win") == 1;
    const int medals = medalsFor(won, call.now() - recordOf(call, mode).number("fightSince"));
    settle(call, mode);
    decide(call, mode, won);
    const int revivalItem = static_cast<int>(setting("ResumeItemID"));
    const std::int64_t itemsUsed = std::int64_t{std::max(call.integer("reviveItem"), 0)} * setting("ResumeItemCost");
    take(call, revivalItem, std::min(itemsUsed, amountOf(call, revivalItem)));

    const std::int64_t points = shownPoints(call, mode);
    const int group = groupOf(mode, points);
    if (won) reportProgress(call, QuestType::ARAMCount, 1, 1);
    if (won && mode == ranked) reportProgress(call, QuestType::ARAMCount, 2, static_cast<int>(points));
    if (mode == ranked) reportProgress(call, QuestType::AramBestRank, 0, group + 1);
    ValueMap reward;
    if (won) reward[concat(ItemIds::coin)] = coinsForWinPerLevel * playerLevel(call);
    if (medals > 0) reward[concat(RuleOf(EMoney::eAram).itemID)] = medals;
    giveAll(call, reward);
    return ValueMap{{"NewScore", points}, {"Group", std::max(group, 0)}, {"Reward", reward}};
}

ValueMap statusOf(Call& call, Mode mode) {
    catchUp(call, mode);
    const Standing standing(call, mode);
    return {{"Rank", standing.rank},
            {"Group", std::max(standing.group, 0)},
            {"Score", standing.points},
            {"Time", (seasonOf(call) + 1) * seasonSeconds - call.now()},
            {"Log", Value(recordOf(call, mode).list("log")).deepCopy()},
            {"Ranking", standing.podium}};
}

Value status(Call& call) {
    constexpr int notInGuild = 1;
    ValueMap ofGuild{{"State", notInGuild}};
    if (const std::optional<Guild> guild = Guild::ofPlayer(call, call.accountId())) {
        ofGuild = statusOf(call, guilds);
        ofGuild["State"] = 0;
        ofGuild["CheerTime"] = cheerSeconds(call, *guild);
    }
    const ValueMap own = statusOf(call, ranked);
    reportProgress(call, QuestType::AramBestRank, 0, groupOf(ranked, shownPoints(call, ranked)) + 1);
    return ValueMap{{"Aram", own}, {"Guild", ofGuild}};
}

// At the login. The ladders come with `status`, before anything shows them.
Value listRests(Call& call) {
    ValueList heroes;
    for (const Value& entry : todayOf(call, "laneRests").entries().values())
        heroes.add(ValueMap{{"HeroID", entry["HeroID"]},
                            {"State", entry["State"]},
                            {"Value", 1},
                            {"Count", entry["Count"]},
                            {"UnLockTime", secondsLeftOf(call, Sheet(entry))}});
    return ValueMap{{"Hero", heroes}};
}

// The rest has gone on since the player saw the price, so it may cost less.
Value endRest(Call& call) {
    const Sheet rest = restOf(call, call.integer("state") == 0 ? ranked : guilds, call.integer("heroID"));
    const std::int64_t secondsPerGem = setting("ARAMHeroCostSceonds");
    const std::int64_t price = (secondsLeftOf(call, rest) + secondsPerGem - 1) / secondsPerGem;
    if (!rest.has("Count") || price > call.integer("cost")) refuse(notAllowed);
    take(call, ItemIds::gem, price);
    rest.erase("until");
    return withGems(call, {{"gem", amountOf(call, ItemIds::gem)}});
}

const Routes routes{{"arena/getAram", listRests},       {"arena/allAramInit", status},
                    {"arena/enterAram", enterRanked},   {"arena/enterGuildAram", enterForGuild},
                    {"arena/clearAram", clear<ranked>}, {"arena/clearGuildAram", clear<guilds>},
                    {"arena/clearAramCD", endRest}};

void giveInhabitantPoints(Call& inhabitant) {
    const int level = playerLevel(inhabitant);
    recordOf(inhabitant, ranked)["points"] = level * level - static_cast<int>(inhabitant.accountId() % 10);
    recordOf(inhabitant, guilds)["points"] = level;
}

const InhabitantShare inhabitantShare{giveInhabitantPoints};
const DueMail dueMail{[](Call& call) {
    for (const Mode mode : {ranked, guilds}) settle(call, mode);
}};

template<Mode mode> std::int64_t boardPoints(const Call&, const PlayerView& player) {
    return ownPoints(player.ledger, mode);
}

const BoardScore rankedBoard{"aramday", boardPoints<ranked>}, guildBoard{"aramguildday", boardPoints<guilds>};

} // namespace

} // namespace server::lanes
