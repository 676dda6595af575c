#pragma once
#include "server/Call.h"

// Some items keep only for a while: the table "item" has their lifetime. Beside their stack in the bag, the ledger
// holds the time at which each unit expires, and the one that goes first stands first.
namespace server {

void startLifetimes(Call& call, std::string_view itemId, std::int64_t units);
/// Forgets the units that have left the bag.
void endLifetimes(Call& call, std::string_view itemId, std::int64_t units);
/// Of several units, the one that expires nearest to `time` is the next to go.
void chooseUnit(Call& call, std::string_view itemId, std::int64_t time);
/// Takes whatever has expired out of the bag. That happens at a login, since the client keeps it until then.
void clearExpired(Call& call);
/// Empty for an item that keeps for ever.
ValueList expiriesOf(Call& call, std::string_view itemId);

} // namespace server
