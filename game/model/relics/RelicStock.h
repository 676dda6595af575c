#pragma once
#include "game/foundation/Engine.h"

class Item;

/// The relics that lie in the bag, and what they would be good for.
namespace RelicStock {

/// The highest rank first, then by position.
List<Ref<Item>> Stacks();
/// Its position is empty, or holds one of a lower rank.
bool WouldImprove(const Item& relicItem);
/// The table id of the best one for each position that can be improved.
Dictionary<int, int> Improvements();

} // namespace RelicStock
