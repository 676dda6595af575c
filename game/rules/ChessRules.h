#pragma once
#include "game/data/table/GameTables.h"

/// What the client and the practice server work out alike for the chess board. A square that isn't open has level 0.
namespace ChessRules {

struct Price {
    int currency; ///< an item id
    int amount;
};

/// The share of its hero's attribute that a square gives to all, in percent. A closed one tells that of level 1.
inline float SharePercent(const TableRow& square, int level) {
    return (square.Get("OriginPer", 0.f) + std::max(level - 1, 0) * square.Get("GrowingPer", 0.f)) / 100;
}

/// That share of an attribute, in hundredths of a point.
inline int Bonus(const TableRow& square, int level, float heroPoints) {
    return truncateToInt(SharePercent(square, level) * heroPoints);
}

inline Price OpeningPrice(const TableRow& square) {
    return {square.Get("OpenCostMoney", 0), square.Get("OpebCost", 0)};
}

/// For all the steps from one level of an open square to a higher one.
inline Price RaisingPrice(const TableRow& square, int fromLevel, int toLevel) {
    Price price{square.Get("UpgradeCostMoney", 0), 0};
    for (int level = fromLevel; level < toLevel; ++level)
        price.amount += square.Get("UpgradeBaseCost", 0) + square.Get("UpgradeCost", 0) * (level - 1);
    return price;
}

/// The player's level from which the square may have that level: 0 for one that the table leaves out. Nothing for one
/// beyond the last that it lists for the square.
inline std::optional<int> PlayerLevelFor(GameTables& tables, int posID, int level) {
    auto& levels = tables.mChessBoardUpgradeTable;
    if (levels.GetIDCount(posID) > 0 && level > std::ranges::max(levels.GetID2List(posID))) return std::nullopt;
    return levels.GetValue(posID, level, "OpenLevel", 0);
}

inline bool MayReach(GameTables& tables, int posID, int level, int playerLevel) {
    const std::optional<int> needed = PlayerLevelFor(tables, posID, level);
    return needed && playerLevel >= *needed;
}

/// The square's row in the table "system_open_level".
inline std::string FeatureOf(int posID) { return concat("ChessBoard", posID); }

} // namespace ChessRules
