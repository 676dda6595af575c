#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;
class ItemSlot;

/// An item as a line of 240 by 56: a small cell at the origin, and its name to the right.
class UIBlock_Item : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/BackPack/UIBlock_Item";

    void SetItem(int tableID, int amount);
    void SetItem(const Ref<Item>& item);
    void Show() { SetPartsShown(true); }
    void Hide() { SetPartsShown(false); }

    Ref<::ItemSlot> ItemSlot;
    Ref<Label> ItemName;

private:
    static const Type description;

    void SetPartsShown(bool shown);
};
