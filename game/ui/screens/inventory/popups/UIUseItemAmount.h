#pragma once
#include "game/ui/screens/inventory/ItemPopUp.h"

class Item;
class ItemSlot;

/// Asks how many of a stamina item to eat or of a treasure box to open. Set `itemNow` and `isUseStamina`, then `Init`.
class UIUseItemAmount : public ItemPopUp {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/BackPack/UIUseItemAmount";

    void Init();
    /// From 0 up to what the bag holds, and to the setting "UseItemMaxAmount".
    void ChangeAmount(int changeNum, bool isMax);
    void UseItem();

    Ref<Item> itemNow;
    bool isUseStamina = false;

    Ref<Button> useBtn, reduceBtn, addBtn, maxBtn;
    Ref<ItemSlot> itemSlot;
    Ref<Label> itemSlotNameLabel, itemSlotAmountLabel, itemAmountLabel;

private:
    static const Type description;

    void EatForStamina();
    void ShowDrops(const List<Ref<Item>>& drops);

    int useAmount = 1;
};
