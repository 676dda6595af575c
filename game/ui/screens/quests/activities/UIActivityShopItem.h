#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class ActivityShopData;
class ItemSlot;

/// The row of an offer in an activity's shop.
class UIActivityShopItem : public Component {
public:
    void Init(const ActivityShopData& offer, int remaining, const Action& onConfirm);

    Ref<Label> ItemName, AmountText;
    Ref<ItemSlot> ItemIcon;
    /// A cell for each part of the price, with an "ItemSlot" and a "Label".
    List<Ref<SceneObject>> MoneyItem;
    /// Takes their place for a price in gems alone.
    Ref<Label> MoneyLabel;
    Ref<engine::Button> Button;
    Ref<SceneObject> GemPrice, Hint, SellOut;

private:
    static const Type description;

    void ShowPrice(const Dictionary<std::string, int>& price);
};
