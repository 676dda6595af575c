#pragma once
#include "game/model/player/PlayerSignIn.h"
#include "game/ui/framework/CUIWindow.h"

class ItemSlot;

/// Asks whether a day of the sign-in calendar shall be signed for gems.
class UILoginCost : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UILoginCost";

    /// `onAgreed` runs as the window closes.
    static void Open(const PlayerSignIn::DailyGift& gift, int price, const Action& onAgreed);

    Ref<ItemSlot> _item_Father;
    Ref<Label> _date_Count, _gem;
    Ref<Button> _click_Btn;

private:
    static const Type description;
};
