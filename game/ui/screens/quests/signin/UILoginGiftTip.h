#pragma once
#include "game/ui/framework/CUIWindow.h"

class ItemSlot;

/// Describes the gift of a day of the sign-in calendar. A tap anywhere closes it.
class UILoginGiftTip : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UILoginGiftTip";

    static void Open(int itemID, int date, int count);
    void SetUI(int itemID, int date, int count);

    Ref<ItemSlot> _item_Father;
    Ref<Label> _signin_Count, _item_Infor, _item_Count, _item_Level, _coin, _main_Infor;
    Ref<SceneObject> SellPrice;

private:
    static const Type description;
};
