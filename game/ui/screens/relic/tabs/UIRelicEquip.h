#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;
class ItemSlot;

/// One relic of the bag: to be equipped, which takes a higher rank than its position has, or broken into dust.
class UIRelicEquip : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRelicEquip";

    void Initialize() override;
    void Init(const Ref<Item>& item);
    void onEquip();
    void onBreak();

    /// Runs when the relic has left the bag.
    Action onChanged;

    Ref<ItemSlot> slot;
    Ref<Label> relic_name, effect, equiplb;
    Ref<Button> equipBtn, breakBtn;

private:
    static const Type description;

    void OnUsedUp();

    Ref<Item> m_item;
};
