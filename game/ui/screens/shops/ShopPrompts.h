#pragma once
#include "game/data/DataTypes.h"
#include "game/foundation/Engine.h"

class Shop;

/// What the shops' windows ask and tell the player alike.
namespace ShopPrompts {

/// Names the price of new goods. `send` runs when the player agrees and can pay it.
void ConfirmRefresh(const Shop& shop, const Action& send);

/// Whether the highest VIP level may buy that currency.
bool CanEverBuy(CurrencyType currency);
/// Offers the day's next purchase of it after `times` others, or tells which VIP level would allow one.
void OfferCurrency(CurrencyType currency, int times);

/// The wait for a free draw, or with none the number of those that are left today.
std::string FreeDrawsText(int used, int perDay, int secondsToWait, std::string_view dueKey = "UI90037");

} // namespace ShopPrompts
