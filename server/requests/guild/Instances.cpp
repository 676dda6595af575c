#include "game/rules/GuildRules.h"
#include "server/Calendar.h"
#include "server/GuildBattles.h"
#include "server/Levels.h"
#include "server/Progress.h"
#include "server/requests/guild/GuildRequests.h"

// A guild keeps each instance that it has opened under "instances": what replies tell of it, and under "fighters" each
// member's best score, total and today's plays.
namespace server::guild {

namespace {

/// Each of that many equal stretches of an instance's progress brings the guild one drop.
constexpr int dropsPerInstance = 4;

TableRow instanceRow(int levelId) { return tables().mGuildLevelTable.Row(levelId); }
bool isOpen(const Guild& guild, int levelId) { return guild.part("instances").has(concat(levelId)); }
Sheet instanceOf(const Guild& guild, int levelId) { return guild.part("instances").section(concat(levelId)); }

int playsToday(const Call& call, const Value& instance) {
    const Value& fighter = instance["fighters"][concat(call.accountId())];
    return fighter["day"] == call.today() ? valueAs<int>(fighter["plays"]) : 0;
}

ValueList instanceList(const Guild& guild) {
    ValueList instances;
    for (const auto& [levelId, instance] : guild.part("instances").entries())
        instances.add(instance.map()).map().erase("fighters");
    return instances;
}

// The lobby asks on behalf of every player, with a guild or without.
Value checkInstances(Call& call) {
    const std::optional<Guild> guild = visitGuild(call);
    if (!guild) return okList(ValueMap(), ValueMap());
    ValueMap plays, progress;
    for (const auto& [levelId, instance] : guild->part("instances").entries()) {
        plays[levelId] = playsToday(call, instance);
        progress[levelId] = instance["InstancePoint"];
    }
    return okList(plays, progress);
}

Value listInstances(Call& call) {
    const Guild guild = guildOf(call);
    ValueList plays;
    for (const auto& [levelId, instance] : guild.part("instances").entries())
        plays.add(ValueMap{{"LevelID", valueAs<int>(levelId)}, {"Count", playsToday(call, instance)}});
    return okList(instanceList(guild), plays);
}

Value payForInstance(const Guild& guild, int price) {
    if (guild.record.add("Stamina", -price) < 0) refuseState("Not Enough Stamina");
    return okListWith({{"Stamina", guild.record.get("Stamina")}}, instanceList(guild));
}

Value buyInstance(Call& call) {
    const Guild guild = guildAs(call, GuildPost::officer, "Power Fail");
    const int levelId = call.integer("levelID"), before = instanceRow(levelId).Get("PreOpenLevel", 0);
    const bool isUnlocked = before == 0 || partOf(call, "stages").has(concat(before)) ||
                            (isOpen(guild, before) && instanceOf(guild, before).number("FirstEndTime") != 0);
    if (instanceRow(levelId).Get("Version", 0) == 0 || isOpen(guild, levelId) || !isUnlocked) refuse(notAllowed);
    openInstance(call, guild, levelId);
    return payForInstance(guild, instanceRow(levelId).Get("OpenNeedActive", 0));
}

Value resetInstance(Call& call) {
    const Guild guild = guildAs(call, GuildPost::officer, "Power Fail");
    const int levelId = call.integer("levelID");
    if (!isBroken(guild, levelId)) refuse(notAllowed);
    openInstance(call, guild, levelId);
    return payForInstance(guild, instanceRow(levelId).Get("ResetNeedActive", 0));
}

Value rankFighters(Call& call) {
    const Guild guild = guildOf(call);
    ValueList scores;
    if (const Value& fighters = guild.part("instances").get(call.text("levelID"))["fighters"]; fighters.isMap())
        for (const auto& [id, fighter] : fighters.map())
            if (!fighter["best"].isNone())
                scores.add(ValueMap{{"AccountID", Value(id).integer()},
                                    {"Maxpoint", fighter["best"]},
                                    {"FinishTime", fighter["bestTime"]}});
    return okList(scores);
}

void noteScore(const Call& call, const Sheet& instance, int score) {
    const Sheet fighter = instance.section("fighters").section(concat(call.accountId()));
    fighter.add("total", score);
    if (fighter.has("best") && score <= fighter.number("best")) return;
    fighter["best"] = score;
    fighter["bestTime"] = call.now();
}

/// Answers the table ids of the drops that the score has won.
ValueList advance(const Call& call, const Guild& guild, int levelId, int score) {
    const Sheet instance = instanceOf(guild, levelId);
    const std::int64_t goal = instanceRow(levelId).Get("BrokenNeedGrade", 1), before = instance.number("InstancePoint"),
                       after = std::min(before + score, goal);
    instance["InstancePoint"] = after;
    if (after == goal && instance.number("FirstEndTime") == 0) instance["FirstEndTime"] = call.now();
    ValueList drops;
    for (auto stretch = before * dropsPerInstance / goal; stretch < after * dropsPerInstance / goal; ++stretch)
        drops.add(tableIdOf(stockDrop(guild, levelId)));
    return drops;
}

const Routes instanceRoutes{
    {"guild/checkguildinstance", checkInstances}, {"guild/getguildinstancelist", listInstances},
    {"guild/buyguildinstance", buyInstance},      {"guild/resetguildinstance", resetInstance},
    {"guild/instancerank", rankFighters},
};

} // namespace

void openInstance(const Call& call, const Guild& guild, int levelId) {
    const Sheet instance = instanceOf(guild, levelId);
    instance["InstanceID"] = levelId;
    instance["StartTime"] = call.now();
    instance["InstancePoint"] = 0;
    instance.add("FirstEndTime", 0);
}

bool isBroken(const Guild& guild, int levelId) {
    return isOpen(guild, levelId) &&
           instanceOf(guild, levelId).number("InstancePoint") >= instanceRow(levelId).Get("BrokenNeedGrade", 0);
}

} // namespace server::guild

namespace server {

void enterGuildLevel(Call& call, int levelId) {
    constexpr int guildError = 5;
    const std::optional<Guild> own = guild::visitGuild(call);
    if (!own) refuseWithMessage("Not Join", guildError);
    if (!guild::isOpen(*own, levelId) || guild::isBroken(*own, levelId) ||
        playerLevel(call) < guild::instanceRow(levelId).Get("EnterLevel", 0))
        refuseWithMessage("Can Not Play", guildError);
    const Sheet instance = guild::instanceOf(*own, levelId);
    const int plays = guild::playsToday(call, instance.value());
    if (plays >= tables().mLevelTable.GetValue(levelId, "LevelTime", 0)) refuse(noPlaysLeft);

    const Sheet fighter = instance.section("fighters").section(concat(call.accountId()));
    fighter["day"] = call.today();
    fighter["plays"] = plays + 1;
    own->member(call.accountId()).add("battles", 1);
    reportProgress(call, QuestType::StageType, guildStage);
}

void scoreGuildLevel(Call& call, int levelId, ValueMap& reply, ValueMap& drops) {
    constexpr int pointsPerMark = 10;
    reportProgress(call, QuestType::Stage, levelId);
    rewardMilestone(call, ActivityKinds::PassStage, levelId);
    const std::optional<Guild> own = Guild::ofPlayer(call, call.accountId());
    if (!own || !guild::isOpen(*own, levelId)) {
        reply["guildstate"] = "Not Join";
        return;
    }
    const int score = call.has("Guild") ? std::clamp(call.integer("Guild"), 0, GuildRules::fullScore) : 0;
    reply["guildpoint"] = guild::instanceOf(*own, levelId).number("InstancePoint");
    if (guild::isBroken(*own, levelId)) reply["guildinstanceAlreadyEnd"] = true;
    guild::noteScore(call, guild::instanceOf(*own, levelId), score);
    reply["guildinstancegift"] = guild::advance(call, *own, levelId, score);
    if (score >= pointsPerMark) drops[concat(ItemIds::guildMoney)] = score / pointsPerMark;
    for (const int param : {0, 1}) reportProgress(call, QuestType::GainGuildPoint, param, score);
}

void addGuildActivity(Call& call, int staminaCost, ValueMap& reply) {
    if (staminaCost == 0) return;
    if (!Guild::ofPlayer(call, call.accountId())) {
        reply["guildstate"] = "Not Join";
        return;
    }
    const float rate = parseFloat(settingText("GuildAddActive")).value_or(0);
    todayOf(call).add("active", truncateToInt(rate * static_cast<float>(staminaCost - 1)));
}

} // namespace server
