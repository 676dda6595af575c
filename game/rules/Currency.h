#pragma once
#include "engine/core/Core.h"

#include <cassert>

/// The player's balances, by their place in the profile. Each has a row in `currencyRules` below.
enum class EMoney {
    eCoin,
    eGem, ///< bought gems
    eArena,
    eExpedition,
    eGuild,
    eBlack,
    eAram,
    eGacha,
    eMelting,
    eDust,
    eGemfree,
    eCount
};

/// The item ids by which prices and rewards name what doesn't lie in the bag.
namespace ItemIds {

inline constexpr int coin = 1;
inline constexpr int gem = 2;
inline constexpr int playerExp = 3;
inline constexpr int guildMoney = 6;
inline constexpr int stamina = 7;
inline constexpr int vipExp = 13;

} // namespace ItemIds

/// All that the client and the practice server know of a balance. Its name and icon are in its row of the table "item".
struct CurrencyRule {
    EMoney slot;
    int itemID;
    std::string_view ledgerName;
    /// The text that says there is too little. Without one the player is led to the gold exchange, or to the store.
    std::string_view shortageKey = {};
};

inline constexpr CurrencyRule currencyRules[] = {
    {EMoney::eCoin, ItemIds::coin, "coin"},      {EMoney::eGem, ItemIds::gem, "gem"},
    {EMoney::eArena, 4, "arena", "UI3004"},      {EMoney::eExpedition, 5, "expedition", "UI3005"},
    {EMoney::eGuild, 6, "guild", "UI3006"},      {EMoney::eBlack, 9, "black", "UI3011"},
    {EMoney::eAram, 8, "aram", "UI3012"},        {EMoney::eGacha, 10, "gacha", "UI3013"},
    {EMoney::eMelting, 11, "melting"},           {EMoney::eDust, 12, "dust"},
    {EMoney::eGemfree, ItemIds::gem, "gemfree"},
};

static_assert(
    [] {
        int place = 0;
        for (const CurrencyRule& rule : currencyRules)
            if (static_cast<int>(rule.slot) != place++) return false;
        return place == static_cast<int>(EMoney::eCount);
    }(),
    "Every EMoney needs its row in currencyRules, in the same order.");

/// Not for `eCount`.
constexpr const CurrencyRule& RuleOf(EMoney slot) {
    assert(slot >= EMoney::eCoin && slot < EMoney::eCount);
    return currencyRules[static_cast<int>(slot)];
}

namespace ItemIds {

/// `eCount` for what is no currency. Gems that are given are free gems.
constexpr EMoney ToMoney(int itemID) {
    if (itemID == gem) return EMoney::eGemfree;
    for (const CurrencyRule& rule : currencyRules)
        if (rule.itemID == itemID) return rule.slot;
    return EMoney::eCount;
}

} // namespace ItemIds
