#pragma once
#include "server/Call.h"

namespace server::quests {

/// Closes a finished quest without paying its reward, as a skin's quest is. Refuses when it is unfinished or closed.
void closeQuest(Call& call, int questId);
/// Closes a quest however far it has come: for one whose reward has been bought.
void waiveQuest(Call& call, int questId);

/// Pays the items, and answers them as "reward" together with the stamina. The client takes that stamina over and then
/// adds the items, so it doesn't hold what is among them.
ValueMap payReward(Call& call, ValueMap items);

} // namespace server::quests
