#include "game/battle/contents/drops/TreasureStock.h"

#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/contents/drops/TreasureObjectPool.h"

namespace TreasureStock {

namespace {

/// A gain also fills up to `wanted` idle ones.
void Adjust(NewObjectPool<TreasureObject>& pool, std::string_view itemID, int change, int wanted) {
    const bool isHealBall = DropManager::HealBallsContains(itemID);
    const std::string model = DropManager::GetItemModel(itemID, isHealBall);
    if (model.empty()) return;
    for (int i = change; i < 0; ++i) pool.Remove(model);
    if (change <= 0) return;
    const int idle = pool.GetPoolCount(model);
    TreasureObjectPool::Stock(isHealBall ? TreasureObjectPool::HealBallFolder : TreasureObjectPool::ItemFolder, model,
                              std::min(std::max(change, wanted - idle), pool.MaxPoolLimit - idle));
}

Dictionary<std::string, int> PiecesIn(const List<DropList>& packets) {
    Dictionary<std::string, int> pieces;
    for (const DropList& packet : packets)
        for (const auto& [itemID, amount] : packet) pieces[itemID] += DropItem::PiecesOf(itemID, amount);
    return pieces;
}

} // namespace

void Replace(const List<DropList>& oldPackets, const List<DropList>& newPackets) {
    const auto pool = TreasureObjectPool::Instance();
    if (!pool) return;
    const Dictionary<std::string, int> before = PiecesIn(oldPackets), after = PiecesIn(newPackets);
    // Several items share a model, so all that goes has to go before anything is counted.
    for (const auto& [itemID, count] : before)
        if (const int change = after.valueOr(itemID) - count; change < 0) Adjust(*pool, itemID, change, 0);
    for (const auto& [itemID, count] : after)
        if (const int change = count - before.valueOr(itemID); change > 0) Adjust(*pool, itemID, change, count);
}

} // namespace TreasureStock
