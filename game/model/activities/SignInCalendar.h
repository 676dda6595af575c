#pragma once
#include "game/foundation/Completion.h"

class Item;

/// The requests of the sign-in calendar, whose state lies in `PlayerSignIn`. The gifts are the caller's to credit.
namespace SignInCalendar {

/// The day of the month of the game day.
int Today();
/// Days are signed in order, whatever the date. None when the month is signed in full, or not loaded.
std::optional<int> NextDay();
/// The gems that the next sign costs once today's free one is taken.
int NextPrice();

/// Signs the next day: for free when today's sign is open, and otherwise for gems. `onSigned` gets the day's gift.
void Sign(const Callback<void(const Ref<Item>&)>& onSigned, const Action& onFailed);
/// Fetches the VIP shares of days that were signed before the player had their VIP level. `then` gets them, or nothing
/// when the request fails.
void Reissue(const Callback<void(const List<Ref<Item>>&)>& then);

} // namespace SignInCalendar
