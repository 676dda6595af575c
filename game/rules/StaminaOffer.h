#pragma once
#include "game/data/table/GameTables.h"

/// The next purchase of stamina for gems.
struct StaminaOffer {
    /// Beyond the end of the price table its last row goes on.
    static StaminaOffer After(int boughtToday, int vipLevel, GameTables& tables) {
        const int number = std::min(boughtToday, tables.mBuyStaminaTable.Count()) + 1;
        TableRow row = tables.mBuyStaminaTable.Row(number);
        if (row.Get("Cost", 0) == 0 && row.Get("Stamina", 0) == 0) row = tables.mBuyStaminaTable.Row(number - 1);
        return {.count = boughtToday,
                .totalcount = tables.mVIPTable.GetValue(vipLevel, "StaminaRecoveryTime", 0),
                .buy_stamina_time = number,
                .cost = row.Get("Cost", 0),
                .gain = row.Get("Stamina", 0)};
    }

    bool IsAllowed() const { return count < totalcount; }

    int count = 0;            ///< bought today
    int totalcount = 0;       ///< allowed a day
    int buy_stamina_time = 0; ///< the number by which the server knows it
    int cost = 0;             ///< in gems
    int gain = 0;
};
