#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Gift;
class RowPool;

/// Shows and sells the gift pack of a VIP level.
class VipPackPanel : public Component {
public:
    /// It hides for a level without a pack.
    void InitVIPGift(int level);

    /// The player is short of gems or of VIP levels, and wants to buy some.
    Action onWantsGems;
    Action onBought;

    Ref<RowPool> Items;
    Ref<Label> vipGiftName, vipGiftRealPrice, vipGiftOriginPrice, canBuyTimesLabel, Lb_Buy;
    Ref<Widget> PriceRedLine;
    Ref<Button> btnBuyGift;
    Ref<SceneObject> vipGiftSFX;

private:
    static const Type description;

    void OnBuyButton();
    void Buy();
    void OfferGems(std::string_view reasonKey);

    Ref<Gift> gift;
};
