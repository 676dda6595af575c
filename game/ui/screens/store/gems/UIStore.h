#pragma once
#include "game/ui/screens/store/StorePage.h"

class RowPool;
class Store;
class UIBlock_Store;
class UIStore_VipInfo;
class VipPackPanel;

/// The gem store: its products under the player's VIP progress, and as a second view a page for each VIP level.
class UIStore : public StorePage {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Store/UIStore";

    /// Without a confirmation, and without the window.
    static void BuyIAPItem(const Store& product);

    void Initialize() override;
    void RefreshUI() override;

    void OnSwitch() { ShowView(!VipView->isSwitchedOn()); }
    void ToVIPInfo() { ShowView(true); }
    void ToProducts() { ShowView(false); }
    void TurnVip(int step);

    // The VIP progress
    Ref<Label> Lb_VipLV, Lb_VipExp, Lb_Viptill, Lb_ContinueDays, label_VipInfo;
    Ref<Slider> Sp_VipExp;
    Ref<Button> Btn_VipInfo;
    Ref<SceneObject> A_vipcanbuy;

    Ref<SceneObject> ProductView;
    Ref<RowPool> Products;

    Ref<SceneObject> VipView;
    Ref<Label> Lb_VipLevel;
    Ref<Button> Btn_Left, Btn_Right;
    Ref<UIStore_VipInfo> _UIStore_VipInfo;
    Ref<VipPackPanel> VipPack;

    // The celebration of a new VIP level
    Ref<ClipPlayer> vipup;
    Ref<Label> OldLevel, NewLevel;

private:
    static const Type description;

    void QueryBack(const std::string& error);
    void OnDelivered(int vipLevelBefore);
    void ShowActivityDays();
    void OnVipChange();
    void MakeBroad();
    void MakeButtom(const Store& product, UIBlock_Store& card);
    void ShowView(bool vipPages);
    Routine CelebrateVip(int oldLevel);

    int m_PageManager = 1; ///< the VIP level on show
};
