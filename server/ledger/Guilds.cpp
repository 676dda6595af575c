#include "server/Guilds.h"

#include "server/Ledger.h"
#include "server/Tables.h"

namespace server {

namespace {

Sheet guildsById(const Call& call) { return call.shared("guilds").section("byId"); }

} // namespace

Guild Guild::found(Call& leader, const std::string& name) {
    constexpr int beforeFirstId = 1000, dropsADay = 3;
    const std::int64_t id = beforeFirstId + leader.shared("guilds").add("founded", 1);
    const Guild guild{guildsById(leader).section(concat(id))};
    guild.record.entries() = {{"GuildID", id},
                              {"GuildName", name},
                              {"Creater", leader.accountId()},
                              {"Pic", tables().mGuildIconTable.GetValue(0, "IconName", "")},
                              {"Rank", tables().mGuildRankTable.GetValue(1, "IconName", "")},
                              {"Post", ""},
                              {"PostGuild", 0},
                              {"LimitLv", guildOpenLevel()},
                              {"WhoCanJoin", 0},
                              {"CutLine", 0},
                              {"Stamina", 0},
                              {"GiftDay", 0},
                              {"GiftCount", dropsADay}};
    guild.document["lastTurn"] = leader.now();
    guild.admit(leader, GuildPost::leader);
    return guild;
}

std::optional<Guild> Guild::find(const Call& call, std::int64_t guildId) {
    const Value& document = guildsById(call).get(concat(guildId));
    if (document.isNone()) return std::nullopt;
    if (document["record"]["GuildID"] == guildId) return Guild{Sheet(document)};
    logErrorOnce("The record of the guild ", guildId, " is damaged. Nobody finds it until it has been mended.");
    return std::nullopt;
}

std::optional<Guild> Guild::ofPlayer(const Call& call, std::int64_t accountId) {
    const std::int64_t guildId = call.readLedger(accountId)["guild"]["id"].toInteger().value_or(0);
    const std::optional<Guild> guild = guildId == 0 ? std::nullopt : find(call, guildId);
    // The guilds may have begun anew since, and their numbers too.
    return guild && guild->hasMember(accountId) ? guild : std::nullopt;
}

List<Guild> Guild::all(const Call& call) {
    List<Guild> guilds;
    for (const std::string& id : guildsById(call).entries().keys())
        if (const std::optional<Guild> guild = find(call, valueAs<std::int64_t>(id))) guilds.add(*guild);
    return guilds;
}

List<std::int64_t> Guild::memberIds() const {
    List<std::int64_t> ids;
    for (const auto& [id, member] : part("members").entries()) ids.add(Value(id).integer());
    return ids;
}

void Guild::admit(Call& newcomer, GuildPost post) const {
    member(newcomer.accountId()).entries() = {{"State", post}, {"Active", 0}, {"lastSeen", newcomer.now()}};
    partOf(newcomer, "guild")["id"] = id();
}

std::string guildNameOf(const Call& call, std::int64_t accountId, std::string_view otherwise) {
    const std::optional<Guild> guild = Guild::ofPlayer(call, accountId);
    return guild ? guild->name() : std::string(otherwise);
}

int guildOpenLevel() { return tables().mSystemOpenLevelTable.GetValue("Guild", "Level", 1); }

} // namespace server
