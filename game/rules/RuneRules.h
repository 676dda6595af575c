#pragma once
#include "game/data/table/GameTables.h"

/// Where runes fit and how they combine. The replies of the rune board say no more than "done", so client and server
/// both work the outcome out from here.
namespace RuneRules {

/// Amounts by the runes' table ids.
using Stock = Dictionary<int, int>;

/// One of a relic's four slots.
struct Socket {
    static Socket Of(GameTables& tables, int relicItemID, int slot) {
        const TableRow relic = tables.mRelic.Row(relicItemID);
        return {relic.Get(concat("Rune", slot + 1), 0), relic.Get(concat("Rune", slot + 1, "LV"), 0)};
    }

    int kind;
    int playerLevel; ///< from which it is open
};

/// 101, 201, 301 or 401; 0 for an item that is no rune.
inline int KindOf(GameTables& tables, int itemID) {
    constexpr int runeType = 13; // ItemType::Rune
    const TableRow item = tables.mItemTable.Row(itemID);
    return item.Get("Item_Type", 0) == runeType ? item.Get("Item_SubType", 0) : 0;
}

constexpr int LevelOf(int runeID) { return runeID % 100; }

/// The best rune of that kind in the stock: the highest level, then the smallest id. 0 unless it beats `current`.
inline int BetterRune(GameTables& tables, const Stock& stock, int kind, int current) {
    int best = current;
    for (const auto& [id, amount] : stock) {
        const bool isBetter = LevelOf(id) > LevelOf(best) || (LevelOf(id) == LevelOf(best) && id < best);
        if (amount > 0 && isBetter && KindOf(tables, id) == kind) best = id;
    }
    return best == current ? 0 : best;
}

struct Recipe {
    /// What copies of that rune make; a `targetID` of 0 when nothing.
    static Recipe For(GameTables& tables, int runeID) {
        for (const int id : tables.mItemTable.GetIDList()) {
            if (KindOf(tables, id) == 0) continue;
            const TableRow target = tables.mItemTable.Row(id);
            if (target.Get("Item_Combinematerial1", 0) == runeID && target.Get("Item_MaterialCount1", 0) > 0)
                return {id, target.Get("Item_MaterialCount1", 0)};
        }
        return {};
    }

    int targetID = 0;
    int copies = 0;
};

/// Combines all that can be, also what has just been made, and answers how many runes were made.
inline int CombineAll(GameTables& tables, Stock& stock) {
    List<int> runes = stock.keys();
    std::sort(runes.begin(), runes.end());
    int made = 0;
    for (int rune : runes) {
        // Recipes that lead round in a circle are followed once.
        for (List<int> passed; !passed.contains(rune);) {
            const Recipe recipe = Recipe::For(tables, rune);
            if (recipe.targetID == 0 || stock.valueOr(rune) < recipe.copies) break;
            const int count = stock[rune] / recipe.copies;
            stock[rune] %= recipe.copies;
            stock[recipe.targetID] += count;
            made += count;
            passed.add(std::exchange(rune, recipe.targetID));
        }
    }
    return made;
}

} // namespace RuneRules
