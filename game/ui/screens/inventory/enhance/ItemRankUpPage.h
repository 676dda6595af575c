#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;
class ItemSlot;
class UIEnchanceAdd;

/// The workshop's page that shows what a rank-up makes of the piece, and what it takes. The materials are then picked
/// in the bag, which also sends the request.
class ItemRankUpPage : public Component {
public:
    static bool IsItemCanRankUp(const Item& piece);

    void SetItemRankUpMenu();
    void UseItemRankUp();

    Ref<ItemSlot> itemRankUpTargetItemSlot, itemRankUpMaterialItemSlot;
    Ref<Label> TargetName, itemRankUpMaterialAmountLabel, itemRankUpAttrList1, itemRankUpAttrList2;
    Ref<Button> itemRankUpBtn;

    /// Its window, which sets it.
    Ref<UIEnchanceAdd> Workshop;

private:
    static const Type description;

    void whenCreated() override;
};
