#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;
class ItemSlot;
class NewGuideButton;
class UIInfiniteScrollBar;
class UIRelic;
class UIWrapContent;

/// The relic window's first tab: a cell for each relic in the bag, and the buttons that equip or break them all.
class UIRelicEquipR : public Component {
public:
    /// Lists the bag's relics anew, from the top.
    void Init();

    Ref<UIWrapContent> r_Wrap;
    Ref<UIInfiniteScrollBar> scrollBar;
    Ref<SceneObject> Nothing;
    Ref<Button> OneClickEquip, OneClickBreak;

private:
    static const Type description;

    void whenCreated() override;

    void ShowCell(ItemSlot& cell, const Ref<Item>& item);
    void onClick(const Ref<Item>& item);
    void onOneEquip();
    void onOneBreak();
    void OnBagChanged();

    Ref<UIRelic> m_UIRelic;
    List<Ref<Item>> RelicList;
    Ref<NewGuideButton> newGuideOneClickEquip;
};
