#pragma once
#include "game/foundation/Engine.h"

/// What one source drops: item ids with amounts. Gold and agate lie in one pile of that amount; of anything else each
/// piece is a drop of its own.
using DropList = List<std::pair<std::string, int>>;

/// One entry of a battle's drop tables.
class DropItem : public Record {
public:
    static constexpr std::string_view MoneyItemID = "100", AgateItemID = "500";
    static bool IsPile(std::string_view itemID) { return itemID == MoneyItemID || itemID == AgateItemID; }
    /// How many things that much of an item puts on the floor.
    static int PiecesOf(std::string_view itemID, int amount) { return IsPile(itemID) ? std::min(amount, 1) : amount; }

    /// An id without a quality gets the item's own rank.
    DropItem(std::string itemID, int amount);
    /// From what `ToData` gave.
    explicit DropItem(const ValueMap& saved);
    ValueMap ToData() const;

    const std::string& ItemID() const { return _itemID; }
    /// Its row in the table "item".
    int ItemIDShort() const;
    int Amount() const { return _amount; }
    int AmountLeft() const { return _amountLeft; }
    /// That of the chest that holds it; -1 for none.
    int ChestType() const { return _chestType; }
    void SetChestType(int type) { _chestType = type; }
    void MinusAmount(int number) { _amountLeft -= number; }

private:
    std::string _itemID;
    int _amount = 0, _amountLeft = 0, _chestType = -1;
};

/// An entry may be in two of these: a chest's list and that of its kind, an elite's and that of all elites.
using DropItems = List<Ref<DropItem>>;

/// The members of an entry's stored form.
struct DropItemKey {
    static constexpr const char *ItemIDName = "IID", *ItemAmountName = "IA", *ItemAmountLeftName = "IAL",
                                *ItemChestTypeName = "ICT";
};
