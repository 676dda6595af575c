#pragma once
#include "game/ui/framework/CUIWindow.h"

class CUIHint;
class Hero;
class Item;
class UIEquipment;
class UIWrapContent;

/// Chooses the piece for one of a hero's part slots: the worn one first, then those in the bag from the best down. The
/// detail window uses the equipment bag instead.
class UIHeroPartList : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIHeroPartList";

    /// `onFinished` runs when a piece has been put on and the window is closing.
    void Init(const Ref<Hero>& hero, int part, const Action& onFinished);
    void Refresh();

    Ref<UIWrapContent> m_Wrap;
    Ref<SceneObject> NoEquipLabel, Info;
    Ref<UIEquipment> InfoIcon;
    Ref<Label> InfoName, ItemAmount, ItemLevel, ItemAttr, ItemMoney;
    Ref<Button> SellButton, DeatilButton, RecommandButton;
    Ref<CUIHint> RecommandHint;

private:
    static const Type description;

    Ref<Item> EquipedItem() const;
    List<Ref<Item>> SortedCandidates() const;
    void FillRow(SceneObject& row, int index);
    /// Nothing empties the area.
    void ShowInfo(const Ref<Item>& item, bool canSell);
    void Sell();
    void ShowDetails(const Ref<Item>& item);
    void Recommend();

    Ref<Hero> MainHero;
    int HeroPart = 0;
    Action OnFinished;
    List<Ref<Item>> ItemList;
    Ref<Item> m_chosen;
};
