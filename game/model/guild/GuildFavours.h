#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class Item;
class Mercenary;

/// One way of paying respect to a member, with the settings that hold its gain and its price.
struct RespectKind {
    enum Number { free, coins, gems };

    int Stamina() const;
    /// In coins or gems.
    int Price() const;

    Number number;
};

/// A member asks the guild for one soul of a hero.
struct SoulRequest {
    /// Those in the list of a reply.
    static List<SoulRequest> ReadAll(const ValueList& records);
    bool HasExpired() const;

    std::int64_t account = 0;
    int itemID = 0;
    DateTime time; ///< in UTC
};

/// What members do for each other: paying respect, giving souls, and lending heroes.
namespace GuildFavours {

void PayRespect(std::int64_t accountID, RespectKind kind, const Completion& done);
/// Credits the coins that others' respect has earned the player, and hands over their number.
void CollectRespect(const Callback<void(int coins)>& onCollected, const Completion& done);

/// The souls that the player is short of.
List<int> SoulsToAskFor();
/// Starts the wait for the next request, and hands over the guild's open ones, as the server lists them.
void AskForSoul(int itemID, const Callback<void(const ValueList& requests)>& onAsked, const Completion& done);
/// Takes the soul out of the bag. The rewards that it hands over aren't credited yet. `onGone` runs when somebody else
/// has served the request, or its member has none any more.
void GiveSoul(const SoulRequest& request, const Callback<void(const List<Ref<Item>>& rewards)>& onGiven,
              const Action& onGone, const Completion& done);

void LendHero(int slot, int heroID, const Completion& done);
/// Credits the hero's pay, and hands it over.
void RecallHero(const Mercenary& lent, const Callback<void(int coins)>& onRecalled, const Completion& done);
/// How long the hero has been away, as far as that earns.
TimeSpan PaidTimeOf(const Mercenary& lent);
int EarningsOf(const Mercenary& lent);

} // namespace GuildFavours
