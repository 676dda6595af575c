#pragma once

/// Turns the power of the player's team, against that of a level, into its attack and defence in percent.
class PCTeamPowerManager {
public:
    /// False, with the rates untouched, when the table is empty or the level has no power.
    static bool TryGetPowerRate(int heroPower, int levelPower, int& atkRate, int& defRate);
};
