#pragma once
#include "game/ui/framework/CUIWindow.h"

class GrowingStamp;
class Item;
class ItemSlot;

/// One stamp as a card. Folded it shows its emblem; opened, its bonuses and what the next level takes.
class UIStamp : public Component {
public:
    void Init(const GrowingStamp& stamp);
    void setItem(const List<Ref<Item>>& list);
    void onBtn();

    /// Draws the whole window again, since the stamps share their materials.
    Action updateUI;

    Ref<Sprite> Icon;
    Ref<Label> Title, Title2, statuslabel, BtnLb;
    Ref<SceneObject> Upgrade, AtTop;
    List<Ref<ItemSlot>> slotList;
    Ref<Button> tweenBtn, Btn;

private:
    static const Type description;

    void OnUpgraded();

    List<Ref<Item>> cost;
    int id = 0, level = 0;
};

/// The account's four stamps side by side, of which one at most is opened.
class UIGrowingStamp : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/GrowingStamp/UIGrowingStamp";

    void Initialize() override { SetUI(); }
    void SetUI();
    /// Opens that card, or folds it when it is the open one.
    void OnTween(const Ref<UIStamp>& card);

    List<Ref<UIStamp>> StampSlot;

private:
    static const Type description;

    Ref<UIStamp> nowStamp;
};
