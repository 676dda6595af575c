#pragma once
#include "engine/core/Core.h"

/// What a sweep costs and earns, for the client to announce and the practice server to book.
namespace SweepRules {

inline constexpr int neededStars = 3, mostRuns = 10;

/// The gems for `runs` more sweeps of a cave today. The n-th of the day has the n-th price, and the last price repeats.
inline int CavePrice(const engine::List<int>& prices, int sweptToday, int runs) {
    int gems = 0;
    for (int run = 0; run < runs && !prices.empty(); ++run)
        gems += prices[std::min(sweptToday + run, prices.size() - 1)];
    return gems;
}

inline int GuildActivity(float pointsPerStamina, int staminaPerRun, int runs) {
    return engine::truncateToInt(pointsPerStamina * static_cast<float>(staminaPerRun) * static_cast<float>(runs));
}

} // namespace SweepRules
