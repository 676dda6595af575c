#pragma once
#include "engine/core/Core.h"

/// How long a team mines and what it brings home. The windows promise by these terms, and the server pays by them.
struct MineTerms {
    /// The mines of the world that a player is offered at a time, under the indices from 1.
    static constexpr int offerSize = 3;

    int MiningSeconds(int teamPower) const {
        return maxTime - std::min(maxReduce, engine::truncateToInt(static_cast<float>(teamPower) * reduceRate));
    }
    /// For the whole time.
    int Coins(int teamPower) const {
        return std::abs(engine::truncateToInt(static_cast<double>(maxTime / 60.0f) * moneyRate * teamPower));
    }
    /// How much of `whole`, coins or finds, the team has dug up with that much time to go.
    int MinedOf(int whole, int teamPower, std::int64_t secondsLeft) const {
        const std::int64_t seconds = MiningSeconds(teamPower);
        if (secondsLeft <= 0) return whole;
        return secondsLeft >= seconds ? 0 : static_cast<int>(whole * (seconds - secondsLeft) / seconds);
    }

    // The settings "MineMaxTime", "MineMaxReduce", "MineReduceRate" and "MineMoneyRate"
    int maxTime = 0, maxReduce = 0;
    float reduceRate = 0, moneyRate = 0;
};
