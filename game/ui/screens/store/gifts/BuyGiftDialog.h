#pragma once
#include "game/ui/screens/store/PurchaseDialog.h"

class ItemSlot;
class LevelGift;
class RowPool;

/// Confirms a limited gift, with its rewards.
class BuyGiftDialog : public PurchaseDialog {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Store/BuyGiftDialog";

    void SetItem(const LevelGift& pack, Action buy);

    Ref<RowPool> Rewards;

protected:
    virtual void ShowRewards(const LevelGift& pack);

private:
    static const Type description;
};

/// An item's row in `BuyGiftDialog2_2`.
class DailyGiftCtrl : public Component {
public:
    Ref<ItemSlot> Item0;
    Ref<Label> Lb_First, Lb_Daily;

private:
    static const Type description;
};

/// The same for a gift that also pays every day: how much of each item comes at once, and how much daily.
class BuyGiftDialog2_2 : public BuyGiftDialog {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Store/BuyGiftDialog2_2";

private:
    static const Type description;

    void ShowRewards(const LevelGift& pack) override;
};
