#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;
class ItemSlot;

/// One reward of the reward window: its cell and its name.
class RewardItem : public Component {
public:
    void init(const Ref<Item>& item);

    Ref<Label> Big_Name; ///< for long names, except in English
    Ref<Label> Small_Name;
    Ref<SceneObject> item_Father;
    Ref<ItemSlot> itemslot; ///< made on first use

private:
    static const Type description;
};

/// A small reward with its amount beside it.
class RewardItemPrefab : public Component {
public:
    /// The type 0 is for currencies: no frame, and the bare amount.
    void SettingUI(const Ref<Item>& item, int type);

    Ref<Label> amount_Text;
    Ref<SceneObject> Item_Father;

private:
    static const Type description;
};
