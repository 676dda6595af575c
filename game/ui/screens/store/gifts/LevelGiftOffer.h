#pragma once
#include "game/foundation/time/DateTime.h"

class Item;
class LevelGift;

/// How the windows show and sell a level gift, whether it costs gems, coins or money.
namespace LevelGiftOffer {

List<Ref<Item>> Rewards(const LevelGift& pack);
/// For money, the store's own price once that is known.
std::string PriceText(const LevelGift& pack);
TimeSpan TimeLeft(const LevelGift& pack);

/// Tells the player why when it can't be bought. `onSeen` runs when the rewards for gems or coins have been closed; for
/// money it is `Purchases::onGiftSeen`.
void Buy(const Ref<LevelGift>& pack, const Action& onSeen);

} // namespace LevelGiftOffer
