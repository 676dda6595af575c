#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;
class ItemSlot;
class UIHeroApproach;

/// Tells where to get the relic for an empty position.
class UIRelicApproach : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRelicApproach";

    void Init(const Ref<Item>& item);

    Ref<UIHeroApproach> approach;
    Ref<ItemSlot> itemslot;
    Ref<Label> itemNamelb;

private:
    static const Type description;
};
