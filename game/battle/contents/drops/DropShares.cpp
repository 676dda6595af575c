#include "game/battle/contents/drops/DropShares.h"

#include "game/foundation/MCalculations.h"

#include <numeric>

namespace {

/// Each in turn draws up to two, while there are any.
List<int> SplitScarce(int itemCount, int takerCount) {
    List<int> shares;
    for (int taker = 0; taker < takerCount; ++taker) {
        shares.add(std::min(Random::shared().range(0, 3), itemCount));
        itemCount -= shares.back();
    }
    return shares;
}

} // namespace

DropShares::DropShares(const DropItems& entries, int takerCount, Takers takers) {
    for (const Ref<DropItem>& entry : entries) {
        const bool isPile = DropItem::IsPile(entry->ItemID());
        for (int piece = DropItem::PiecesOf(entry->ItemID(), entry->AmountLeft()); piece > 0; --piece)
            queue.add({entry->ItemID(), isPile ? entry->AmountLeft() : 1});
    }
    shares = Split(queue.size(), takerCount, takers);
    // What the split leaves over would have no taker.
    for (int leftOver = queue.size() - DealtCount(); leftOver > 0 && takerCount > 0; --leftOver)
        ++shares[takerCount - 1 - (leftOver - 1) % takerCount];
    MExtensions::MCalculations::Shuffle(shares);
    MExtensions::MCalculations::Shuffle(queue);
}

List<int> DropShares::Split(int itemCount, int takerCount, Takers takers) {
    if (takerCount < 1) return {};
    if (itemCount < takerCount) return SplitScarce(itemCount, takerCount);

    const int emptyHanded = takerCount / 10, served = takerCount - emptyHanded;
    List<int> shares(emptyHanded, 0);
    for (int i = 0; i < served; ++i) shares.add(itemCount / served);
    int remainder = takers == Takers::monsters ? itemCount % served : 0;

    // The even shares are roughened, pair by pair: the first of the two gives the second some of its own.
    Random& random = Random::shared();
    for (int step = served - served % 2; step > 0; --step) {
        int giver = shares.removeAt(0);
        const int receiver = shares.removeAt(0);
        if (remainder > 0) ++giver, --remainder;
        const int kept = takers == Takers::monsters ? random.range(0, 2) : 2;
        const int gift = random.range(0, std::max(giver - kept, 0));
        shares.add(giver - gift);
        shares.add(receiver + gift);
    }
    return shares;
}

DropList DropShares::PacketOf(int taker) const {
    if (!shares.hasIndex(taker)) return {};
    const int first = std::accumulate(shares.begin(), shares.begin() + taker, 0);
    DropList packet;
    for (int i = first; i < first + shares[taker]; ++i) packet.add(queue[i]);
    return packet;
}

std::optional<DropList> DropShares::Next() {
    if (nextTaker >= shares.size()) return {};
    return PacketOf(nextTaker++);
}

int DropShares::DealtCount() const { return std::accumulate(shares.begin(), shares.end(), 0); }

bool DropShares::HasLeft(int itemCount, int takerCount) const {
    return shares.size() - nextTaker == takerCount &&
           std::accumulate(shares.begin() + nextTaker, shares.end(), 0) == itemCount;
}

List<int> SplitMoney(int money, int plannedPileCount) {
    if (plannedPileCount < 1) return money > 0 ? List{money} : List<int>();
    const auto evenShare = static_cast<float>(money / plannedPileCount);
    List<int> piles;
    for (; money > 0; money -= piles.back())
        piles.add(std::clamp(static_cast<int>(Random::shared().range(evenShare / 2, evenShare * 1.5f)), 1, money));
    return piles;
}

std::array<int, 3> FillHealBalls(const std::array<int, 3>& percentages) {
    std::array<int, 3> counts{};
    int room = 100;
    for (int before = -1; before != room;) {
        before = room;
        for (std::size_t size = 0; size < counts.size(); ++size) {
            if (percentages[size] < 1 || percentages[size] > room) continue;
            room -= percentages[size];
            ++counts[size];
        }
    }
    return counts;
}
