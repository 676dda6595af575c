#pragma once
#include "server/Call.h"

// Other players, as the town, the arenas, the mines and the leaderboards need them. All of it works on any account,
// whether a person plays it or it is one of the inhabitants of `Inhabitants.h`.
//
// `PlayerView` is for looking, and `callAs` for booking in somebody else's name. Who is a fitting opponent is for each
// feature to say: there is no matchmaking here.
namespace server {

/// The accounts that have a player with a name, the caller's among them.
List<std::int64_t> allPlayerIds(const Call& call);
/// The same without the caller.
List<std::int64_t> otherPlayerIds(const Call& call);

/// Whether neither a player nor a guild may be called so.
bool isBannedName(const std::string& name);

/// A call in another account's name, for the functions of `Ledger.h`: `Call other = callAs(call, id);`. What it changes
/// is saved or undone with the request.
Call callAs(const Call& call, std::int64_t accountId);

/// What anybody may know about a player. Reading it is cheap, so it can be done for all of them in one request.
class PlayerView {
public:
    /// The number of the saved team that defends its player's place in the arena.
    static constexpr int defenceTeam = 1;

    /// Refuses when the account has no player.
    PlayerView(const Call& call, std::int64_t accountId);

    std::string name() const { return ledger["profile"]["name"].text(); }
    int level() const { return valueAs<int>(ledger["profile"]["level"]); }
    /// 0 for a player who hides it.
    int shownVipLevel() const;
    /// The id of the hero or skin whose head is the player's icon.
    int icon() const { return valueAs<int>(ledger["profile"]["IconHero"]); }

    /// Without the skins, the strongest first. Each is a copy, in the form in which replies carry a hero.
    ValueList heroes() const;
    /// The heroes of a saved team in the same form; the three strongest when that team was never set.
    ValueList team(int teamIndex) const;
    ValueList strongestTeam() const;
    // The figures that the player's own client shows. `hero` is in that form.
    /// With its bonds, but without what the account adds.
    int powerOf(const Value& hero) const;
    /// What the account adds to each hero.
    int sharedPower() const;
    /// Both, for all of them.
    int powerOfTeam(const ValueList& heroes) const;
    /// Of the team that stands in the arena.
    int powerOfDefenders() const { return powerOfTeam(team(defenceTeam)); }
    /// What an opponent's heroes gain from outside: the member "OthreAttr" of a reply.
    ValueMap extras() const;

    const std::int64_t id;
    /// Only for reading.
    const Value ledger;

private:
    const Call call;
    mutable std::optional<int> shared;
};

/// Puts a fight at the head of a log of the last twenty, in the form in which replies carry it. `change` is what it has
/// won or cost, in places or points.
void addToFightLog(const Call& call, ValueList& log, std::int64_t opponentId, bool won, int change);

} // namespace server
