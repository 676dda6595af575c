#pragma once
#include "game/foundation/Engine.h"

class Gift;

/// How the windows sell a timed pack, or the tutorial's.
namespace GiftOffer {

/// The key of the text that says why it isn't on sale now; empty when it is.
std::string_view Hindrance(const Gift& pack);
/// The same for the button that buys it: "Buy", or what keeps the player from it.
std::string ButtonText(const Gift& pack);
/// Checks the VIP level, asks, and checks the price, except for the tutorial's in its lesson. `onBought` runs with the
/// rewards on show, and `onSeen` when they have been closed.
void Buy(const Ref<Gift>& pack, const Action& onBought, const Action& onSeen = {});

} // namespace GiftOffer
