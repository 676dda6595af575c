#include "game/battle/contents/drops/DropItem.h"

#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/net/CJsonValue.h"

DropItem::DropItem(std::string itemID, int amount) : _itemID(std::move(itemID)), _amount(amount), _amountLeft(amount) {
    constexpr std::size_t shortestBareID = 4, longestBareID = 7;
    if (_itemID.size() < shortestBareID || _itemID.size() > longestBareID) return;
    const int rank = TheTables().mItemTable.GetValue(parseInt(_itemID).value_or(0), "Item_Rank", 1);
    _itemID += concat(rank < 10 ? "0" : "", rank);
}

DropItem::DropItem(const ValueMap& saved) {
    const CJsonValue data = CJsonValue::CreateFromObject(saved);
    _itemID = data.Get<std::string>(DropItemKey::ItemIDName);
    _amount = data.Get<int>(DropItemKey::ItemAmountName);
    _amountLeft = data.Get<int>(DropItemKey::ItemAmountLeftName);
    _chestType = data.Get(DropItemKey::ItemChestTypeName, -1);
}

ValueMap DropItem::ToData() const {
    ValueMap data{{DropItemKey::ItemIDName, _itemID},
                  {DropItemKey::ItemAmountName, _amount},
                  {DropItemKey::ItemAmountLeftName, _amountLeft}};
    if (_chestType != -1) data[DropItemKey::ItemChestTypeName] = _chestType;
    return data;
}

int DropItem::ItemIDShort() const { return BattleInfo::getItemID_Int(_itemID); }
