#pragma once
#include "server/Call.h"

namespace server {

enum class GuildPost { leader, officer, member };

/// A view of one guild in the shared topic "guilds". A player's ledger names its guild in the part "guild".
///
/// What changes is saved or undone with the request, as in a ledger. It holds no rules: who may do what is checked by
/// the handlers in `requests/guild`, and a feature keeps its own things in a `part`, as the instances and the market
/// do.
class Guild {
public:
    /// With the caller as its leader, open to everybody. It checks nothing and costs nothing.
    static Guild found(Call& leader, const std::string& name);
    static std::optional<Guild> find(const Call& call, std::int64_t guildId);
    /// Nothing for a player without a guild.
    static std::optional<Guild> ofPlayer(const Call& call, std::int64_t accountId);
    /// The oldest first.
    static List<Guild> all(const Call& call);

    std::int64_t id() const { return record.number("GuildID"); }
    std::string name() const { return record.text("GuildName"); }
    std::int64_t leaderId() const { return record.number("Creater"); }

    /// In the order in which they have joined.
    List<std::int64_t> memberIds() const;
    bool hasMember(std::int64_t accountId) const { return part("members").has(concat(accountId)); }
    /// `State`, which is the post, and `Active`.
    Sheet member(std::int64_t accountId) const { return part("members").section(concat(accountId)); }
    GuildPost postOf(std::int64_t accountId) const { return static_cast<GuildPost>(member(accountId).number("State")); }
    /// Makes the caller a member, without any check.
    void admit(Call& newcomer, GuildPost post = GuildPost::member) const;

    /// Where a feature keeps what belongs to the guild.
    Sheet part(std::string_view name) const { return document.section(name); }

    Sheet document;
    /// The name, icon, notice and settings, under the names that replies give them.
    Sheet record = part("record");
};

/// The name of a player's guild, or `otherwise`.
std::string guildNameOf(const Call& call, std::int64_t accountId, std::string_view otherwise = {});
/// The player level from which guilds are open.
int guildOpenLevel();

} // namespace server
