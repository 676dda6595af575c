#pragma once

enum class LimitState {
    None,
    InLimit,    ///< the product's bonus applies to the next purchase
    SoldOut,    ///< until its week or month ends, or for good
    OutofLimit, ///< still on sale, without the bonus
};

/// How often a product of the gem store can be bought, or bought with its bonus.
struct PurchaseLimit {
    constexpr bool IsWeekly() const { return type == 1 || type == 3; }
    constexpr bool IsMonthly() const { return type == 2 || type == 4; }

    /// After that many purchases within its week, its month, or else ever.
    constexpr LimitState StateAfter(int purchases) const {
        if (type < 0 || type > 5 || (type == 0 && count < 0)) return LimitState::None;
        if (type == 0 && count == 0) return bonus != 0 ? LimitState::InLimit : LimitState::None;
        if (purchases == 0 || purchases < count) return LimitState::InLimit;
        return type >= 3 ? LimitState::OutofLimit : LimitState::SoldOut;
    }

    int type = 0;
    int count = 0;
    int bonus = 0; ///< gems
};
