#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;
class ItemSlot;

/// Asks whether the item picked from a box is the right one, and fetches it.
class ItemChooseConfirm : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIItemChooseConfirm";

    /// `ac` runs when the player has got the item and closed its reward window.
    void Init(const Ref<Item>& _Item, const Action& ac, const Ref<Item>& treasure);
    void OKBtn(const Ref<Item>& _Item, const Ref<Item>& treasure);
    void Close();

    Ref<Button> OK_Btn, NO_Btn;
    Ref<ItemSlot> itemSlot;
    Ref<Label> ItemName;

private:
    static const Type description;

    Action action;
};
