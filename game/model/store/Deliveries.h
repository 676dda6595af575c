#pragma once
#include "game/foundation/Engine.h"

class CJsonValue;

/// Brings the player's data into line with a receipt that the server has accepted, and shows what it has brought.
namespace Deliveries {

void OfProduct(int itemID, const CJsonValue& reply);
void OfGift(const CJsonValue& reply, const Action& onSeen);

} // namespace Deliveries
