#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;
class ItemSlot;

/// A cell of the lottery's ring.
class UIShopLowPowerItem : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Shop/UIShopLowPowerItem";

    /// A prize with the amount 0 shows as drawn.
    void setItem(const Ref<Item>& prize);
    void setLight(bool on) { m_SelectLight->setActive(on); }

    Ref<SceneObject> m_SelectLight;
    Ref<ItemSlot> m_ItemSlot;
    Ref<Label> Lb_Get;

private:
    static const Type description;

    void SetItemSoldOut();
};
