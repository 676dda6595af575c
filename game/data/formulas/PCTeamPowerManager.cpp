/*
 * Looks up the team's rates by its power as a percentage of the level's.
 */
#include "game/data/formulas/PCTeamPowerManager.h"

#include "game/data/CommonData.h"

bool PCTeamPowerManager::TryGetPowerRate(int heroPower, int levelPower, int& atkRate, int& defRate) {
    const GUtTableKey0List& steps = TheTables().mPCTeamPower;
    if (steps.Count() == 0 || levelPower == 0) return false;

    const std::int64_t ratioPercent = std::int64_t{heroPower} * 100 / levelPower;
    // Stops at the first row whose "Power" is below the ratio, so rows must run from high to low.
    // The last row takes whatever is left.
    int step = 0;
    while (step < steps.Count() - 1 && steps.GetValue(step, "Power", 0) >= ratioPercent) ++step;
    atkRate = steps.GetValue(step, "AtkRate", 0);
    defRate = steps.GetValue(step, "DefRate", 0);
    return true;
}
