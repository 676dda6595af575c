#pragma once
#include "server/Call.h"

// Where battles meet the guild: its instances, its members' activity, and the heroes that they lend.
namespace server {

/// Refuses unless the caller's guild has that instance open and unbroken, and counts one of today's plays.
void enterGuildLevel(Call& call, int levelId);
/// Adds the battle's score to the guild's progress, and tells in the reply what that has brought. The caller's guild
/// marks join `drops`.
void scoreGuildLevel(Call& call, int levelId, ValueMap& reply, ValueMap& drops);
/// For a won battle. The guild gets it with the member's next request; one without a guild is told so in the reply.
void addGuildActivity(Call& call, int staminaCost, ValueMap& reply);

/// Pays the fee to the owner, who is then used up for today in that kind of battle. `battleType` is the number of a
/// `Game::BattleType`. Answers the hero, and refuses with the code 8 for one who isn't on offer.
Value hireMercenary(Call& call, std::int64_t ownerId, int heroId, int battleType);
/// In the guild's lanes it costs nothing, and the hero has to rest afterwards. Answers the hero.
Value hireForGuildLanes(Call& call, std::int64_t ownerId, int heroId);

} // namespace server
