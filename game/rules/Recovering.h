#pragma once
#include "engine/core/Core.h"

/// An amount that grows by one point each period, up to a maximum. Times are Unix seconds on the server's clock.
struct Recovering {
    struct Rule {
        int maximum = 0;
        int periodSeconds = 0; ///< nothing grows without one
    };

    /// Adds the points that are due, and answers how many.
    int CatchUp(Rule rule, double now) {
        if (amount >= rule.maximum || rule.periodSeconds <= 0 || now < nextPointTime) return 0;
        const int due = engine::floorToInt((now - nextPointTime) / rule.periodSeconds + 1);
        const int added = std::min(due, rule.maximum - amount);
        amount += added;
        nextPointTime += static_cast<double>(added) * rule.periodSeconds;
        return added;
    }
    /// Gains or loses points; never below 0. A full amount earns nothing, so its next period begins now.
    void Add(std::int64_t points, Rule rule, double now) {
        CatchUp(rule, now);
        if (amount >= rule.maximum) nextPointTime = now + rule.periodSeconds;
        amount = static_cast<int>(std::clamp<std::int64_t>(amount + points, 0, INT32_MAX));
    }

    /// The amount and the part of the next point that has grown already.
    double ExactAmount(Rule rule, double now) {
        CatchUp(rule, now);
        if (amount >= rule.maximum || rule.periodSeconds <= 0) return amount;
        return amount + 1 - (nextPointTime - now) / rule.periodSeconds;
    }

    int SecondsToNextPoint(double now) const { return std::max(0, engine::ceilToInt(nextPointTime - now)); }
    /// These two are 0 when it is full.
    int CountDown(Rule rule, double now) const { return amount < rule.maximum ? SecondsToNextPoint(now) : 0; }
    int SecondsToFull(Rule rule, double now) const {
        if (amount >= rule.maximum) return 0;
        return engine::truncateToInt((rule.maximum - amount - 1.0) * rule.periodSeconds + SecondsToNextPoint(now));
    }

    int amount = 0;
    double nextPointTime = 0;
};
