#pragma once
#include "game/foundation/Completion.h"

class Item;

/// What the player buys or claims for the stages. Each changes the account only once the server has agreed.
namespace StageRequests {

/// Gives an elite level the day's plays anew, for gems.
void BuyElitePlays(int levelID, const Completion& done);
/// The same for all levels of a cave or a festival.
void BuyCavePlays(int stageID, const Completion& done);

/// Marks the chapter's star box as claimed. `credit` gets what the server has granted, or `promised` when it doesn't
/// say, and has to give that to the player.
void ClaimStarBox(int stageID, int box, const Dictionary<int, int>& starsByLevel, const List<Ref<Item>>& promised,
                  const Callback<void(const List<Ref<Item>>&)>& credit, const Completion& done);

} // namespace StageRequests
