#pragma once
#include "server/Call.h"

namespace server::contests {

/// Mails the prizes of the rounds that have ended since the player last counted for them.
void payPrizes(Call& call);

} // namespace server::contests
