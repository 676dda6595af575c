#pragma once
#include "game/battle/contents/drops/DropItem.h"

/// Keeps idle drops in the battle's pool, so that none has to be made in the middle of a fight. An item whose model
/// can't be had isn't stocked.
namespace TreasureStock {

/// Makes what the new packets need beyond the old ones, and lets go of what only the old ones needed.
void Replace(const List<DropList>& oldPackets, const List<DropList>& newPackets);
inline void Add(const DropList& packet) { Replace({}, {packet}); }

} // namespace TreasureStock
