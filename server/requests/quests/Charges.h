#pragma once
#include "server/Call.h"

// The activities that count purchases: the lists "charges" and "chargeGroups" of the calendar.
namespace server::charges {

/// With the player's counts, in the form in which they are sent.
ValueList chargesOf(Call& call);
ValueList groupsOf(Call& call);
/// Mails the rewards of each count that the purchase earns. `reportPurchase` leads here.
void countPurchase(Call& call, int amount);

} // namespace server::charges
