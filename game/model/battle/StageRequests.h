#pragma once
#include "game/foundation/Completion.h"

class Item;

/// What a sweep has brought. The account has all of it already.
class SweepReport : public Record {
public:
    int levelID = 0;
    int oldLevel = 0, newLevel = 0; ///< the player's
    int exp = 0;                    ///< of all runs together
    /// The best items first. Coins are the item "1".
    List<List<Ref<Item>>> runs;
    List<Ref<Item>> extras;
};

/// What the player buys or claims for the stages. Each changes the account only once the server has agreed.
namespace StageRequests {

/// Gives an elite level the day's plays anew, for gems.
void BuyElitePlays(int levelID, const Completion& done);
/// The same for all levels of a cave or a festival.
void BuyCavePlays(int stageID, const Completion& done);

enum class Payment { tickets, gems };
/// Clears the report's level `count` times without a battle, and fills in the rest of the report before `done` runs.
void Sweep(const Ref<SweepReport>& report, int count, Payment payment, const Completion& done);
/// The tickets that sweeping the expedition's present stage takes.
int ExpeditionSweepCost();
/// Takes the tickets, moves the expedition on and sends the team to rest. `credit` has to give the player the rewards.
void SweepExpedition(int levelID, const Callback<void(const List<Ref<Item>>&)>& credit, const Completion& done);

/// Marks the chapter's star box as claimed. `credit` gets what the server has granted, or `promised` when it doesn't
/// say, and has to give that to the player.
void ClaimStarBox(int stageID, int box, const Dictionary<int, int>& starsByLevel, const List<Ref<Item>>& promised,
                  const Callback<void(const List<Ref<Item>>&)>& credit, const Completion& done);

} // namespace StageRequests
