#include "server/Piece.h"

#include "game/data/DataTypes.h"
#include "server/Ledger.h"

namespace server {

bool Piece::isThere(Call& call) const {
    if (itemRow(id).Get("Item_Type", ItemType::None) != ItemType::NewEquip) return false;
    if (heroId == 0) return amountOf(call, id) > 0;
    const ValueList& parts = heroOf(call, heroId).list("parts");
    return parts.hasIndex(slot) && parts[slot] == id;
}

void Piece::become(Call& call, const std::string& newId) const {
    if (heroId != 0) {
        heroOf(call, heroId).list("parts")[slot] = newId;
    } else {
        take(call, id, 1);
        addToBag(call, newId, 1);
    }
}

} // namespace server
