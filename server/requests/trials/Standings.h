#pragma once
#include "game/data/table/GameTables.h"
#include "server/Guilds.h"

// Rankings that are paid at their end. Scores are a sheet of numbers by account id.
namespace server::standings {

struct GuildScore {
    Guild guild;
    std::int64_t score;
};

/// The best first; a guild whose members have no score isn't listed.
List<GuildScore> ofGuilds(const Call& call, const Sheet& scores);
/// The place of the caller's guild among them, from 1; 0 without one.
int placeOfOwnGuild(const Call& call, const List<GuildScore>& guilds);

/// What a table of ranks pays. Each row is the last rank of its bracket, and names a reward in `column`.
struct Prizes {
    GUtTableKey1<int>& table;
    std::string_view column;
    /// The letter's entry below "trialMail" in "Server/Samples.json".
    std::string_view letter;
};

/// These send the prizes by mail; a guild's goes to each member who has a score.
void payPlayers(const Call& call, const Sheet& scores, const Prizes& prizes);
void payGuilds(const Call& call, const Sheet& scores, const Prizes& prizes);

} // namespace server::standings
