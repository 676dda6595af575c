#pragma once
#include "game/battle/contents/drops/DropItem.h"

/// Drops that are dealt out among many takers, such as all ordinary monsters of a dungeon: one shuffled queue, of
/// which each taker in turn gets as many as its share says. Every drop has a taker.
class DropShares {
public:
    enum class Takers { monsters, others };

    DropShares() = default;
    DropShares(const DropItems& entries, int takerCount, Takers takers);

    /// The packet of the taker with that number; empty beyond the last.
    DropList PacketOf(int taker) const;
    /// That of the first taker that hasn't had its own; nothing when all have.
    std::optional<DropList> Next();
    int DealtCount() const;
    /// Just so many takers haven't had their packets, which hold just so many things.
    bool HasLeft(int itemCount, int takerCount) const;

    /// A first share for each taker. A tenth of them get nothing. Monsters get every item between them when there are
    /// enough to go round; among others a remainder is left over.
    static List<int> Split(int itemCount, int takerCount, Takers takers);

private:
    DropList queue;
    List<int> shares;
    int nextTaker = 0;
};

/// Piles that add up to the money, each between half and one and a half of an even share.
List<int> SplitMoney(int money, int plannedPileCount);

/// How many heal balls of each of three sizes, whose worth is given in percent, come closest to 100 without passing it.
std::array<int, 3> FillHealBalls(const std::array<int, 3>& percentages);
