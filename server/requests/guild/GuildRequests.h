#pragma once
#include "server/Guilds.h"
#include "server/Ledger.h"
#include "server/Players.h"
#include "server/Routes.h"
#include "server/Tables.h"

// What the handlers of "guild/" and of the chat share. Their replies tell the outcome by a state, which stands in the
// reply's object or in the first object of its list. docs/guilds.md shows what the server keeps of a guild.
namespace server::guild {

enum class Form { list, object };

/// A list that begins with `head`, to which the state "OK" is added.
template<class... A> ValueList okListWith(ValueMap head, const A&... rest) {
    head["State"] = "OK";
    return {Value(std::move(head)), Value(rest)...};
}
template<class... A> ValueList okList(const A&... rest) { return okListWith({}, rest...); }
[[noreturn]] void refuseState(std::string state, Form form = Form::list);

/// The caller's guild, with all that has happened in it since the last request. Refuses with "Not Join".
Guild guildOf(Call& call, Form form = Form::list);
/// The same for what takes at least that post; anybody below it is refused with `state`.
Guild guildAs(Call& call, GuildPost post, std::string state, Form form = Form::list);
/// The same without a refusal.
std::optional<Guild> visitGuild(Call& call);

// The forms in which replies carry them

ValueMap guildRecord(Call& call, const Guild& guild);
ValueMap memberRecord(const Call& call, const Guild& guild, std::int64_t accountId);
ValueList memberRecords(const Call& call, const Guild& guild);
/// The caller's waits before joining a guild.
ValueMap joinTimes(Call& call);

// Membership (Joining.cpp)

bool isFull(const Guild& guild);
/// Also withdraws the newcomer's applications to all guilds.
void welcome(const Guild& guild, Call& newcomer);
/// Takes the member out of the guild and its queues, and mails the pay of the heroes that come home and the tribute
/// that is left. It starts no waits.
void dismiss(const Guild& guild, Call& member);
void startWaits(Call& leaver);

// Souls (Favours.cpp)

/// The requests that haven't run out, served or not, by account.
Sheet soulRequests(const Call& call, const Guild& guild);
void postSoulRequest(const Call& asker, const Guild& guild, int itemId);
/// Mails the soul, and marks the request.
void serveSoulRequest(const Call& giver, const Guild& guild, std::int64_t askerId);
/// Puts coins aside for the member who has been paid respect.
void creditRespect(const Guild& guild, std::int64_t accountId, int kind);

// Mercenaries (Mercenaries.cpp)

void lendHero(Call& owner, int slot, int heroId);
void sendHeroesHome(Call& owner);

// Instances and their drops (Instances.cpp, Drops.cpp)

void openInstance(const Call& call, const Guild& guild, int levelId);
bool isBroken(const Guild& guild, int levelId);
/// Adds one of the level's drops to the guild's stock, and answers its id.
std::string stockDrop(const Guild& guild, int levelId);
/// The item for which that member queues; "0" for none.
std::string queuedItemOf(const Guild& guild, std::int64_t accountId);
void leaveQueue(const Guild& guild, std::int64_t accountId);
/// Hands the waiting drops to the heads of their queues.
void serveQueues(const Call& call, const Guild& guild);

// What inhabitants do (GuildLife.cpp, Chat.cpp)

void letInhabitantsAct(const Call& call, const Guild& guild);
/// A line of the inhabitants' small talk, `secondsAgo`.
void chatter(const Call& call, const Sheet& channel, std::string_view topic, std::int64_t speakerId,
             int secondsAgo = 0);

/// The herald's line about a notice of the news, in the world's chat.
void repeatNotice(const Call& call, int index);

/// A mail of "guildMail" in "Server/Samples.json".
void mailTo(const Call& call, std::int64_t accountId, std::string_view kind, ValueMap items);

} // namespace server::guild
