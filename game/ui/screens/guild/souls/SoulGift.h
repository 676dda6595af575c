#pragma once
#include "game/model/guild/GuildFavours.h"

/// Giving a soul to a member who has asked for one, from the market and from the chat.
namespace SoulGift {

/// Checks the request and the bag, asks the player, sends the gift and shows its rewards. `onGone` runs when the player
/// has been told that the request is too old, or isn't open any more.
void Offer(const SoulRequest& request, const Action& onGone, const Action& onGiven);

bool HasGiftsLeft();
/// Today's gifts against the limit.
std::string GiftsTodayText();
/// How many of them the player has.
std::string OwnedText(const Item& soul);

} // namespace SoulGift
