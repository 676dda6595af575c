#pragma once
#include "server/Call.h"

// The packs that are offered once the player meets a condition: the list "levelGifts" of the calendar.
namespace server::levelGifts {

/// A pack's row, as it is sent. Refuses when there is none.
Sheet packOf(Call& call, int packId);
/// Counts a purchase and books what it brings: the items, which it answers, "AddVip", "AddGem" and the daily pack.
/// The price and `reportPurchase` are the caller's.
ValueMap handOver(Call& call, const Sheet& pack);
/// Adds thirty days to a pack of the table "vip_store", or starts it.
void extendDailyPack(Call& call, int dailyPackId);

} // namespace server::levelGifts
