#pragma once
#include "game/model/shops/Lottery.h"
#include "game/ui/framework/CUIWindow.h"
#include "game/ui/screens/shops/lottery/LotteryLight.h"

namespace engine {
class RotationTween;
}
class CUIHint;
class ItemSlot;
class UIShopLowPowerItem;

/// The lottery shop, which the player knows as the night market: a light runs round a ring of prizes, and stops on the
/// one that the `Lottery` brings next.
///
/// A draw is checked with the server, a coin drops, and the light runs while the draw is bought. It stops only once the
/// server has agreed. From the check until the prize has been shown, the window is busy: its buttons are off, it can't
/// be closed, and new prizes wait.
class UIShopLowPower : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Shop/UIShopLowPower";

    void Initialize() override;
    /// Shows the shop's present set, which is fetched when the player has none. The tables say what it costs, whatever
    /// the other two arguments do.
    void SetShopID(int shopid, int price, int moneyType);
    bool OnUndo() override;

    void OnButtonStart_Check();
    void GetReward();
    void PayToRefresh();
    /// Shows the free draws, the price and the gems as they are now.
    void RefreshTimer();
    /// The keeper says one of the shop's own lines.
    void MakeTalk();

    /// Hears on closing whether a draw was made.
    Callback<void(bool)> callback;

    int hightime = 8; ///< see `LotteryLight::Start`
    Ref<SceneObject> m_ItemBroad, finger;
    Ref<Button> m_btnStart, Btn_Refrash, Btn_BuyMoney, Btn_Reward;
    Ref<Label> NPC_Talk, m_LbFreePrice, m_LbFreeTime, m_LbNowMoney, Lb_Reward3;
    Ref<ItemSlot> Must_Reward; ///< the next draw's extra item
    Ref<ItemSlot> Is_Reward;   ///< the bonus
    Ref<RotationTween> shack;  ///< shakes the bonus while it is due
    Ref<CUIHint> m_Redpoint;
    Ref<ClipPlayer> Ani_coin;

private:
    static const Type description;

    void update() override;

    void FetchAndLoad();
    bool Load();
    void UpdateShop();
    void MakeBlock();
    void pickItem();
    void MakeReward();
    void setbuttom(bool active);

    bool MayDraw() const;
    void OnButtonStart();
    void buymoney();
    Routine RunDraw();
    void TickLight();
    void SendReward(const Lottery::Draw& draw);
    void NextItem();
    Routine CollectBonus();

    /// For a request that a routine waits for with `Answer`.
    Completion Awaited();
    Routine Answer();

    int BlackShopID = 0;
    Ref<Lottery> lottery;
    List<Ref<UIShopLowPowerItem>> SlpiList;
    LotteryLight light;
    float owedTicks = 0;
    bool isBusy = false;
    bool isAccepted = false;          ///< the awaited request has succeeded
    bool isClick = false;             ///< a draw was made
    std::int64_t renewalAskedFor = 0; ///< the time of the last set that was found to be out of date
};
