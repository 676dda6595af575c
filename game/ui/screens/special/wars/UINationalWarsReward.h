#pragma once
#include "game/ui/framework/CUIWindow.h"

class ItemSlot;

/// What the king of one area has each day.
class WarTributeRow : public Component {
public:
    void Init(int area);

    Ref<Label> areaName, areaLabel;
    Ref<ItemSlot> Gems, Goods;

private:
    static const Type description;
};

/// What there is to win, from the settings: a page with the kings' tributes, and one with the pay for holding a place.
class UINationalWarsReward : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/NationalWars/UINationalWarsReward";

    void Initialize() override;

    Ref<SceneObject> page1, page2;
    Ref<Button> pageButton1, pageButton2;
    List<Ref<WarTributeRow>> Tributes;
    List<Ref<ItemSlot>> itemSlotList;

private:
    static const Type description;

    void OnPageButton(int page);
};
