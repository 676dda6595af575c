#pragma once
#include "game/data/table/KeyedViews.h"

/// What the client and the server must agree on about the lottery shop. Draws are counted from 0.
namespace LotteryRules {

inline constexpr int prizeCount = 16;

/// What a multiplier card does to the next prize; 1 for any other item. The cards are drawn, but never owned.
constexpr int FactorOf(std::string_view itemID) { return itemID == "500301" ? 2 : itemID == "500302" ? 5 : 1; }
constexpr bool IsMultiplierCard(std::string_view itemID) { return FactorOf(itemID) > 1; }

/// The product of the cards that come directly before that draw. `itemIDs` are in the order of drawing.
inline int MultiplierOf(const engine::List<std::string>& itemIDs, int draw) {
    int multiplier = 1;
    while (--draw >= 0 && IsMultiplierCard(itemIDs[draw])) multiplier *= FactorOf(itemIDs[draw]);
    return multiplier;
}

/// How many draws earn that row of the table "BlackShopReward".
inline int DrawsForBonus(GUtTableKey1<int>& bonuses, int bonusID) { return bonuses.GetValue(bonusID, "Require", 10); }
inline int BonusAfter(GUtTableKey1<int>& bonuses, int bonusID) { return bonuses.HasKey(bonusID + 1) ? bonusID + 1 : 1; }

} // namespace LotteryRules
