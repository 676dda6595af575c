#pragma once
#include "game/rules/HoldingDeed.h"
#include "game/rules/QuestTypes.h"
#include "server/Call.h"

// The mines of the world and the places of the national wars: a player holds one with a team, and another takes it by
// beating that team.
namespace server::realms {

/// What tells the two modes apart.
struct Realm {
    /// The shared topic with the holdings by id, and the ledger's part with the player's log and open fight.
    const char* topic;
    /// The member of a log's entry that names the holding.
    const char* logKey;
    QuestType quests;
};

/// A view of one mine or place, through the eyes of the call's account.
class Holding {
public:
    Holding(Call& call, const Realm& realm, int id);

    /// 0 while it is free.
    std::int64_t owner() const { return record.number("owner"); }
    bool isFree() const { return owner() == 0; }
    bool isOwn() const { return owner() == call.accountId(); }
    int power() const { return static_cast<int>(record.number("power")); }
    /// When the team came, and when its time is over.
    std::int64_t since() const { return record.number("since"); }
    std::int64_t until() const { return record.number("until"); }
    List<int> heroIds() const;

    /// The members that the records of both modes have.
    ValueMap describe() const;

    /// Puts a team of the call's account in, whoever was there.
    void moveIn(const List<int>& team, std::int64_t when, int seconds) const;
    void vacate(std::int64_t when) const;

    // A fight reserves the holding for ten minutes at most. A player has one open fight in each mode.

    bool isAttackedByAnother() const;
    /// Answers the reply that the battle is made from.
    ValueMap beginFight() const;
    /// The player's open fight is for this holding, and nobody else has begun one since.
    bool isFoughtFor() const;
    /// In the logs of the call's account and of the defender.
    void logFight(std::int64_t defenderId, bool won, std::int64_t when) const;

    // Most holdings are the home of an inhabitant, so that a lone player has rivals. It stays for as long as nobody
    // drives it out, tries once to drive out whoever has, and comes back to a home that has stood empty for an hour.

    std::int64_t home() const { return record.number("home"); }
    bool isHomeDue() const;
    /// True once for each player's team, when half its time is over. The raid is to be fought at `halfTime`.
    bool takeRaid() const;
    std::int64_t halfTime() const { return (since() + until()) / 2; }

    const int id;
    const Sheet record;

private:
    ValueList defenders() const;

    Call& call;
    const Realm& realm;
};

/// Books the player's open fight, if there is one, and frees its holding.
void closeFight(Call& call, const Realm& realm, bool won);
Value logOf(Call& call, const Realm& realm);
void count(Call& call, const Realm& realm, const List<HoldingDeed>& deeds);

/// The heroes of a list without its empty slots. Refuses one that isn't the player's, stands twice or is `busy`, and a
/// team that is empty or too large.
List<int> checkedTeam(Call& call, const Value& heroIds, const List<int>& busy);
List<int> strongestTeamOf(Call& call);
int powerOfOwn(Call& call, const List<int>& team);

} // namespace server::realms
