#pragma once
#include "game/ui/framework/CUIWindow.h"

class ItemSlot;
class LevelGift;
class OfferPicture;
class RowPool;

/// A reward's row in `UILevelGift`.
class UILevelGiftSlot : public Component {
public:
    Ref<ItemSlot> itemslot;
    Ref<Label> lb_Name, lb_Tip;

private:
    static const Type description;
};

/// Offers one level gift: the one that `PlayerLevelGift::buyIndex` names as it opens.
class UILevelGift : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UILevelGiftCN";
    static constexpr std::string_view PopUpPath = "UILocal/Prefabs/UILevelGiftCNPop";

    void Initialize() override;

    Ref<Button> btn_buy;
    Ref<Label> titleText, buyTimer, price, lb_vipAdd;
    Ref<OfferPicture> popTexture;
    Ref<RowPool> grid;

private:
    static const Type description;

    void update() override;

    void ShowRewards();
    std::string TimeText() const;

    Ref<LevelGift> gift;
    double m_nextRefresh = 0;
};
