#pragma once
#include "game/data/table/KeyedViews.h"

/// The event for a player who has come back after a long absence.
namespace ComebackRules {

enum Kind { loginReward = 1, chargeReward = 2 };
enum State { notYet, claimable, claimed };

/// The row of the welcome gift's or the pack's table: the highest for the level at which the player came back, or for
/// the present one when that isn't known.
inline TableRow RowFor(GUtTableKey1<int>& table, int levelAtReturn, int presentLevel) {
    const int level = levelAtReturn >= 1 ? levelAtReturn : presentLevel;
    int best = 1;
    for (const int id : table.GetIDList())
        if (id <= level) best = std::max(best, id);
    return table.Row(best);
}

/// Such a row's amounts by item id. They are given once for each day, up to the row's "Deadline".
inline engine::Dictionary<std::string, int> ItemsOf(const TableRow& row, int days) {
    engine::Dictionary<std::string, int> items;
    for (int n = 1; row.Find(engine::concat("ItemID", n)) && row.Find(engine::concat("Value", n)); ++n) {
        const std::string itemID = row.Get(engine::concat("ItemID", n), "");
        const int amount = row.Get(engine::concat("Value", n), 0);
        if (!itemID.empty() && amount > 0) items[itemID] += amount * std::min(row.Get("Deadline", 0), days);
    }
    return items;
}

} // namespace ComebackRules
