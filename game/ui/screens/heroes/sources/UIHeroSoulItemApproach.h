#pragma once
#include "game/ui/screens/heroes/sources/HeroPopUp.h"

class Item;
class UIHeroApproach;

/// Shows how many of a hero's souls the player has and needs, and where to get more.
class UIHeroSoulItemApproach : public HeroPopUp {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIHeroSoulItemApproach";
    /// For the bag's stack of that item, or an empty one. Nothing happens while the pop-up is open.
    static void Open(int neededAmount, int itemID);

    void Init(int neededAmount, const Ref<Item>& item);
    void Refresh();

    Ref<UIHeroApproach> UIApproach;
    Ref<Label> ItemName, ItemAmount;
    Ref<Picture> ItemIcon;
    Ref<Sprite> ItemFrame;

private:
    static const Type description;

    Ref<Item> m_Item;
    int m_iMaxAmount = 0;
};
