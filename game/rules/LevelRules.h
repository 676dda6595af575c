#pragma once
#include "game/data/table/KeyedViews.h"

/// A player level, and the experience within it.
struct LevelAndExp {
    int level = 1;
    std::int64_t exp = 0;
};

/// At `maxLevel`, and in the last row of the table "user", there is nothing left to earn: any gain fills the level.
inline LevelAndExp AfterPlayerExp(GUtTableKey1<int>& userTable, LevelAndExp before, std::int64_t added, int maxLevel) {
    if (added <= 0) return before;
    LevelAndExp after{before.level, before.exp + added};
    for (;; ++after.level) {
        const std::int64_t threshold = userTable.GetValue(after.level, "EXP", 0u);
        if (after.level >= maxLevel || !userTable.HasKey(after.level + 1)) return {after.level, threshold};
        if (after.exp < threshold) return after;
        after.exp -= threshold;
    }
}

/// The highest level of the table "vip" that the VIP experience reaches.
inline int VipLevelOf(GUtTableKey1<int>& vipTable, std::int64_t vipExp) {
    int reached = 0;
    for (const int vip : vipTable.GetIDList())
        if (vip > reached && vipTable.GetValue(vip, "Charge", 0) <= vipExp) reached = vip;
    return reached;
}
