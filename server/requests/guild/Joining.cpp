#include "server/Locks.h"
#include "server/requests/guild/GuildRequests.h"

// Finding, founding, joining and leaving a guild. The ledger's part "guild" keeps the waits that leaving starts.
namespace server::guild {

namespace {

constexpr int longestName = 14;
enum JoinMode { everybody, onApplication, nobody };

/// These two requests tell a refusal in the place of the guild's number.
[[noreturn]] void refuseJoining(std::string reason, ValueMap head = {}) {
    head["GuildID"] = std::move(reason);
    throw Refusal{ValueList{head}};
}

ValueMap listedGuild(Call& call, const Guild& guild) {
    ValueMap record = guildRecord(call, guild);
    record["State"] = guild.part("applicants").has(concat(call.accountId())) ? 1 : 0;
    return record;
}

ValueList guildWithMembers(Call& call, const Guild& guild) {
    ValueList reply = memberRecords(call, guild);
    reply.insert(0, guildRecord(call, guild));
    return reply;
}

Value load(Call& call) {
    const std::optional<Guild> guild = visitGuild(call);
    if (!guild) return ValueList{ValueMap{{"State", "Not Join"}}, joinTimes(call)};
    guild->member(call.accountId())["lastSeen"] = call.now();
    return okList(guildRecord(call, *guild), memberRecords(call, *guild));
}

Value list(Call& call) {
    if (visitGuild(call)) return ValueList{ValueMap{{"State", "Have Join"}}};
    ValueList guilds;
    for (const Guild& guild : Guild::all(call)) guilds.add(listedGuild(call, guild));
    guilds.add(joinTimes(call));
    return guilds;
}

Value search(Call& call) {
    const std::optional<Guild> guild = Guild::find(call, call.wideInteger("guild"));
    return guild ? listedGuild(call, *guild) : ValueMap();
}

void checkNewcomer(Call& call, std::int64_t guildId) {
    if (Guild::ofPlayer(call, call.accountId())) refuseJoining("Have In");
    if (!isFeatureOpen(call, "Guild")) refuseJoining("Level Limit");
    const Sheet times(joinTimes(call));
    const bool returns = guildId != 0 && guildId == partOf(call, "guild").number("oldId");
    const std::int64_t wait = std::max({times.number("JoinTime"), returns ? times.number("OldJoinTime") : 0,
                                        times.number("WeekCount") < 1 ? times.number("WeekTime") : 0});
    if (wait > 0) refuseJoining("Time Limit", {{"Time", wait}});
}

bool isFreeIcon(const std::string& name) {
    auto& icons = tables().mGuildIconTable;
    return icons.GetIDList().findIf(
        [&](int id) { return icons.GetValue(id, "IconName", "") == name && icons.GetValue(id, "Condition1", 0) == 0; });
}

void withdrawApplications(const Call& call) {
    for (const Guild& guild : Guild::all(call)) guild.part("applicants").erase(concat(call.accountId()));
}

Value create(Call& call) {
    const std::string name = call.text("name");
    checkNewcomer(call, 0);
    if (isBannedName(name) || unitCount(name) > longestName) refuseJoining("Name Error");
    if (Guild::all(call).findIf([&](const Guild& other) { return equalsIgnoringCase(other.name(), name); }))
        refuseJoining("Name Same");
    if (!isFreeIcon(call.text("icon"))) refuseJoining("Error");
    if (amountOf(call, ItemIds::gem) < setting("GuildCreateCost")) refuseJoining("Not Money");

    take(call, ItemIds::gem, setting("GuildCreateCost"));
    withdrawApplications(call);
    const Guild guild = Guild::found(call, name);
    guild.record["Pic"] = call.text("icon");
    return guildWithMembers(call, guild);
}

Value join(Call& call) {
    const std::optional<Guild> guild = Guild::find(call, call.wideInteger("guild"));
    if (!guild) refuseJoining("Guild Not Have");
    checkNewcomer(call, guild->id());
    if (playerLevel(call) < guild->record.number("LimitLv")) refuseJoining("Level Limit");
    if (guild->record.number("WhoCanJoin") == nobody) refuseJoining("Can Not Join");
    if (isFull(*guild)) refuseJoining("Too Many");
    if (guild->record.number("WhoCanJoin") == onApplication) {
        guild->part("applicants").entries().tryAdd(concat(call.accountId()), call.now());
        return ValueList{ValueMap{{"GuildID", "Should Wait"}}};
    }
    welcome(*guild, call);
    return guildWithMembers(call, *guild);
}

Value leave(Call& call) {
    const Guild guild = guildOf(call, Form::object);
    if (guild.leaderId() == call.accountId()) refuseState("Leader", Form::object);
    dismiss(guild, call);
    startWaits(call);
    return ok();
}

Value disband(Call& call) {
    const Guild guild = guildAs(call, GuildPost::leader, "Power Error", Form::object);
    for (const std::int64_t id : guild.memberIds()) {
        Call member = callAs(call, id);
        dismiss(guild, member);
    }
    call.shared("guilds").section("byId").erase(concat(guild.id()));
    return ok();
}

Value orderJoining(Call& call) {
    const std::optional<Guild> guild = Guild::find(call, call.wideInteger("id"));
    if (!guild || Guild::ofPlayer(call, call.accountId())) throw Fault("No such guild, or the player has one already.");
    welcome(*guild, call);
    if (call.has("post")) guild->member(call.accountId())["State"] = call.integer("post");
    return {};
}

Value orderExpelling(Call& call) {
    const std::optional<Guild> guild = Guild::ofPlayer(call, call.accountId());
    if (!guild || guild->leaderId() == call.accountId()) throw Fault("The player has no guild, or leads it.");
    dismiss(*guild, call);
    return {};
}

const Routes joiningRoutes{
    {"guild/loadguild", load},      {"guild/getguildlist", list}, {"guild/searchguild", search},
    {"guild/createguild", create},  {"guild/joinguild", join},    {"guild/exitguild", leave},
    {"guild/deleteguild", disband},
};
const Orders joiningOrders{{"guild id [post]", orderJoining}, {"expel", orderExpelling}};

} // namespace

bool isFull(const Guild& guild) { return guild.memberIds().size() >= setting("GuildLevelMember"); }

void welcome(const Guild& guild, Call& newcomer) {
    withdrawApplications(newcomer);
    guild.admit(newcomer);
}

void dismiss(const Guild& guild, Call& member) {
    const std::string key = concat(member.accountId());
    sendHeroesHome(member);
    if (const std::int64_t coins = guild.member(member.accountId()).number("tribute"); coins > 0)
        mailTo(member, member.accountId(), "tribute", {{concat(ItemIds::coin), coins}});
    leaveQueue(guild, member.accountId());
    guild.part("souls").erase(key);
    guild.part("members").erase(key);
    const Sheet membership = partOf(member, "guild");
    membership.erase("id");
    membership["oldId"] = guild.id();
}

void startWaits(Call& leaver) {
    const Sheet waits = partOf(leaver, "guild");
    if (waits.number("weekEnd") <= leaver.now()) {
        waits["weekEnd"] = leaver.now() + secondsPerWeek;
        waits["changes"] = 0;
    }
    waits.add("changes", 1);
    waits["nextReturn"] = leaver.now() + setting("GuildExitBack");
    waits["nextJoin"] = leaver.now() + setting("GuildExitJoin");
}

} // namespace server::guild
