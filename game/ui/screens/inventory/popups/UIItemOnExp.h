#pragma once
#include "game/ui/screens/inventory/ItemPopUp.h"

class Hero;
class Item;
class ItemSlot;
class UIBlock_HeroExp;
class UIInfiniteScrollBar;
class UIWrapContent;

/// Feeds one kind of experience potion to the player's heroes: one at a tap, and ever faster while a hero is held.
/// Hero and bag change at once. The server hears of it all in one request, when the window goes or the game pauses.
class UIItemOnExp : public ItemPopUp {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/BackPack/UIItemOnExp";

    void Initialize() override;
    void SetMainItem(const Ref<Item>& item);
    void OnDestroy() override;

    /// Feeds the block's hero one potion, or tells why it can't.
    bool StartAddExpToHero(UIBlock_HeroExp& block);

    Ref<UIWrapContent> WrapContent;
    Ref<ScrollView> scrollview;
    Ref<UIInfiniteScrollBar> scrollBar;
    Ref<ItemSlot> Potion;
    Ref<Label> Label_Left;

private:
    static const Type description;

    void update() override;
    void whenPaused(bool) override { ReportNews(); }
    void whenQuitting() override { ReportNews(); }

    void EndHold();
    void ShowPotionsLeft();
    void ShowLevelUp(UIBlock_HeroExp& block);
    void Report();
    void ReportNews() {
        if (!uselist.empty()) Report();
    }

    Ref<Item> potion;
    List<Ref<Hero>> HeroList;
    /// The potions by hero id that the server hasn't been told of.
    Dictionary<int, int> uselist;

    Ref<UIBlock_HeroExp> heldBlock;
    int counter = 0;    ///< the frames of the hold
    int ExpUsedNum = 0; ///< the potions since the finger was last lifted
};
