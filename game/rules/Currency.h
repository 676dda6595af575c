#pragma once
#include "engine/core/Core.h"

/// The player's balances, by their place in the profile.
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
inline constexpr int stamina = 7;
inline constexpr int vipExp = 13;
/// By `EMoney`.
inline constexpr std::array<int, static_cast<int>(EMoney::eCount)> ofMoney{coin, gem, 4, 5, 6, 9, 8, 10, 11, 12, gem};

/// `eCount` for what is no currency. Gems that are given are free gems.
constexpr EMoney ToMoney(int itemID) {
    if (itemID == gem) return EMoney::eGemfree;
    return static_cast<EMoney>(std::ranges::find(ofMoney, itemID) - ofMoney.begin());
}

} // namespace ItemIds
