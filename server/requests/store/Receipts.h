#pragma once
#include "engine/device/store/PracticeOrder.h"
#include "server/Sheet.h"

namespace server::store {

/// The order that a receipt proves, under the game's own product id; none when it is forged or in no store's form.
/// Only the receipts of the desktop's stand-ins count here.
std::optional<PracticeOrder> orderOf(const Sheet& receipt);

} // namespace server::store
