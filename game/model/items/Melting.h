#pragma once
#include "game/foundation/Completion.h"

class Item;

/// The furnace turns pieces into embers, a currency, and now and then into a find besides.
namespace Melting {

/// The stacks of the bag that may go in: those with a melting value that aren't locked, the least first.
List<Ref<Item>> Candidates();
/// The units that no hero has a use for: each who would gain by wearing the piece keeps one.
int SpareUnits(const Item& stack);

/// `items` are amounts by id. When the server agrees they leave the bag, embers and find are booked, and `onFind` hears
/// of a find before `done` runs.
void Melt(const Dictionary<std::string, int>& items, float overlayDelaySeconds,
          const Callback<void(const Ref<Item>&)>& onFind, const Completion& done);

} // namespace Melting
