#pragma once
#include "server/Call.h"

namespace server::visits {

/// The player is here: today's online time begins, and so may the event for those who come back.
void noteVisit(Call& call);
/// The player has logged in, or the client has taken notice of a new day: what it knows is of today from now on.
void beginDay(Call& call);

} // namespace server::visits
