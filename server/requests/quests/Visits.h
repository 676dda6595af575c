#pragma once
#include "server/Call.h"

namespace server::visits {

/// The player has logged in, or has played on into a new day: today's online time begins, and so may the event for
/// those who come back. Call it before the ledger's "dayOfClient" moves on.
void noteVisit(Call& call);

} // namespace server::visits
