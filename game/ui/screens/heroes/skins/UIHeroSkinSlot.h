#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/ui/screens/heroes/skins/LookOffer.h"

/// The card of one skin or wing: its picture, its name, and whether it is owned or how it can be had.
class UIHeroSkinSlot : public Component {
public:
    /// An offer without an id leaves the card empty. `onBought` follows a purchase through the card, and `onPick` a
    /// tap while it isn't selected.
    void SettingUI(const LookOffer& offer, const Action& onBought, const Action& onPick = {});
    /// A tap on a selected card buys or claims it, and only a free wing without a question. The wardrobe, which has a
    /// button for that, selects none.
    void setActive(bool selected);

    Ref<Button> main_Btn;
    Ref<Picture> texture1, _wing_Icon;
    Ref<SceneObject> _skin_Icon, now_Object, _red_Point, _canBuy_UI, _buy_Back, _lock_UI, _using_Text;
    Ref<Label> _title_name, _limitBuy_Text, _price_Text;

private:
    static const Type description;

    void ShowPicture();
    void ShowStatus();
    std::string StatusText() const;
    void OnTap();
    void Renew();

    Ref<SceneObject> _hero_Icon;
    bool _select = false;
    Action _buySkin, _dircallback;
    LookOffer m_offer;
};
