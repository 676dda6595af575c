#pragma once
#include "game/data/table/KeyedViews.h"

/// What the gold hands offer a player who has made `usesMade` of the day's exchanges. A batch is all the uses that
/// are left at the price of the next.
struct GoldHandsOffer {
    /// Gems for coins, before any critical factor.
    struct Deal {
        int gems = 0, coins = 0;
    };

    /// `table` is "goldhands", and its uses count from 1.
    static Deal DealOf(GUtTableKey1<int>& table, int use, int playerLevel) {
        const TableRow row = table.Row(use);
        return {row.Get("Cost", 0), row.Get("CountBase", 0) + row.Get("LevelBase", 0) * playerLevel};
    }

    GoldHandsOffer(GUtTableKey1<int>& table, int usesMade, int allowance, int playerLevel)
        : allowance(allowance), usesLeft(std::max(allowance - usesMade, 0)),
          single(DealOf(table, usesMade + 1, playerLevel)) {
        for (; batchSize < usesLeft; ++batchSize) {
            const Deal next = DealOf(table, usesMade + batchSize + 1, playerLevel);
            if (next.gems != single.gems) break;
            batch.gems += next.gems;
            batch.coins += next.coins;
        }
    }

    int allowance, usesLeft;
    Deal single, batch;
    int batchSize = 0;
};
