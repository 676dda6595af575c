#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class OfferPicture;
class Store;

/// A product's card in the gem store.
class UIBlock_Store : public Component {
public:
    void SetItem(const Store& product);

    Ref<Button> button0;
    Ref<OfferPicture> m_ItemTexture;
    Ref<Sprite> Offer; ///< the price's button, which is grey when the product is sold out
    Ref<Label> Lb_Name, Lb_Amount, Lb_Price, Lb_RealPrice, Lb_FirstReturn, Lb_LimitTimes, daysLabel;
    Ref<SceneObject> Sp_Daimon;   ///< marks a month card
    Ref<SceneObject> Sp_Addition; ///< marks a limited offer
    Ref<Label> Lb_Addition;       ///< its bonus
    Ref<SceneObject> HavingMonthCard;

    /// It shows a month card that is running, and can't be bought meanwhile.
    bool isMonthCard = false;

private:
    static const Type description;

    void ShowMonthCard(const Store& product);
    void ShowLimit(const Store& product);
};
