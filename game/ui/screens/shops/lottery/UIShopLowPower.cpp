#include "game/ui/screens/shops/lottery/UIShopLowPower.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/animation/PoseTweens.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerCounters.h"
#include "game/model/player/PlayerHints.h"
#include "game/model/player/money/PlayerShops.h"
#include "game/ui/framework/AnimationExtensions.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/shops/ShopPrompts.h"
#include "game/ui/screens/shops/lottery/UIShopLowPowerItem.h"

DESCRIBE(UIShopLowPower, hightime, m_ItemBroad, finger, m_btnStart, Btn_Refrash, Btn_BuyMoney, Btn_Reward, NPC_Talk,
         m_LbFreePrice, m_LbFreeTime, m_LbNowMoney, Lb_Reward3, Must_Reward, Is_Reward, shack, m_Redpoint, Ani_coin,
         RefreshTimer, MakeTalk, ("private"), callback, BlackShopID, lottery, SlpiList, light, owedTicks, isBusy,
         isAccepted, isClick, renewalAskedFor)

namespace {

const ScreenPlug lotteryPlug(ScreenLinks::LotteryShop, [](SceneObject& window, int shopID, int price, int moneyType) {
    window.get<UIShopLowPower>()->SetShopID(shopID, price, moneyType);
});

/// Clockwise round a square of five by five, from its upper left corner; the square's middle is the origin.
Vec3 PlaceOnRing(int cell) {
    constexpr int side = 4;
    constexpr float step = 100, edge = 200;
    Vec3 place{-edge + step * (cell % side), edge, 0};
    for (int turn = 0; turn < cell / side; ++turn) place = {place.y, -place.x, 0};
    return place;
}

} // namespace

void UIShopLowPower::Initialize() {
    The<PlayerHints>().UpdateHintColor(HintType::eBlackshop, concat(The<PlayerCounters>().blackshipFree()));
    Lottery::ResumeFreeDrawWait();
    m_btnStart->onClick += {this, &UIShopLowPower::OnButtonStart_Check};
    Btn_Refrash->onClick += {this, &UIShopLowPower::PayToRefresh};
    Btn_Reward->onClick += {this, &UIShopLowPower::GetReward};
    Btn_BuyMoney->onClick += {this, &UIShopLowPower::buymoney};
    setbuttom(false);
    callRepeatedly("RefreshTimer", 0.5f, 0.5f);
}

bool UIShopLowPower::OnUndo() {
    TheWindows().UpdateHintUI(HintType::eBlackshop);
    if (isBusy || Connecting) return false;
    // The set that is kept doesn't know of the draws, so it goes when no newer one can be had.
    const auto forget = [id = BlackShopID](const std::string&) { The<PlayerShops>().Shopcontent.erase(id); };
    The<PlayerShops>().GetBlackShop("", Completion(Action(), {nullptr, forget}));
    callback.callIfSet(isClick);
    OnClose();
    return true;
}

void UIShopLowPower::update() {
    if (light.IsRunning()) TickLight();
    else UpdateShop();
}

// The set of prizes

void UIShopLowPower::SetShopID(int shopid, int, int) {
    BlackShopID = shopid;
    if (!Load()) FetchAndLoad();
}

void UIShopLowPower::FetchAndLoad() {
    const auto load = [this] {
        if (!Load()) Tell(Translations::text("LotteryClosed"), {this, &UIShopLowPower::OnClose});
    };
    The<PlayerShops>().GetBlackShop("", WhileConnecting({this, load}));
}

bool UIShopLowPower::Load() {
    const Ref<Lottery> loaded = Lottery::Load(BlackShopID);
    if (!loaded) return false;
    lottery = loaded;
    Btn_BuyMoney->object().setActive(ShopPrompts::CanEverBuy(lottery->MainShop->CoinType));
    NextItem();
    return true;
}

void UIShopLowPower::UpdateShop() {
    if (!lottery || isBusy || Connecting || Closing()) return;
    const Shop& shop = *lottery->MainShop;
    if (shop.m_LastUpdateTime == renewalAskedFor || !shop.IsDue()) return;
    renewalAskedFor = shop.m_LastUpdateTime;
    FetchAndLoad();
}

void UIShopLowPower::PayToRefresh() {
    const auto send = [this, shown = lottery] { shown->RefreshShop(WhileConnecting({this, [this] { Load(); }})); };
    ShopPrompts::ConfirmRefresh(*lottery->MainShop, {this, send});
}

// What it shows

void UIShopLowPower::NextItem() {
    isBusy = false;
    MakeBlock();
    pickItem();
    MakeReward();
    RefreshTimer();
    setbuttom(true);
}

void UIShopLowPower::MakeBlock() {
    for (int cell = 0; cell < lottery->itemList.size(); ++cell) {
        if (!SlpiList.hasIndex(cell)) {
            SlpiList.add(instantiate(UIShopLowPowerItem::Path, m_ItemBroad)->get<UIShopLowPowerItem>());
            SlpiList[cell]->object().setLocalPosition(PlaceOnRing(cell));
        }
        SlpiList[cell]->setItem(lottery->itemList[cell]);
        SlpiList[cell]->setLight(false);
    }
}

void UIShopLowPower::pickItem() {
    NPC_Talk->setText(lottery->NextTalk());
    Must_Reward->object().setActive(!lottery->IsUsedUp());
    finger->setActive(isClick && !lottery->IsUsedUp() && lottery->DrawsUntilBonus() > 0);
    if (!lottery->IsUsedUp()) Must_Reward->SetItem(lottery->NextDraw().extra);
}

void UIShopLowPower::MakeReward() {
    const Ref<Item> bonus = lottery->Bonus();
    if (!bonus) return;
    const int drawsLeft = lottery->DrawsUntilBonus();
    Is_Reward->SetItem(bonus, false, ItemSlotType::None, true);
    Lb_Reward3->setText(FillText("UI61019", {{"%amount", drawsLeft}}));
    Lb_Reward3->object().setActive(drawsLeft > 0);
    Btn_Reward->object().setActive(drawsLeft == 0 && bonus->Amount > 0);
    shack->setEnabled(drawsLeft == 0);
    if (drawsLeft > 0) shack->object().setLocalRotation({});
}

void UIShopLowPower::RefreshTimer() {
    const Player& player = ThePlayer();
    const int perDay = Lottery::FreeDrawsADay();
    const std::string freeDraws = ShopPrompts::FreeDrawsText(The<PlayerCounters>().blackshipFree(), perDay,
                                                             The<PlayerShops>().BlackshipCountDown());
    m_LbFreeTime->setText(perDay == 0 ? "" : CUIManager::greenlb + freeDraws);
    m_LbNowMoney->setText(concat(player.Gem()));
    m_Redpoint->SetActiveType(Lottery::HasFreeDraw());
    TheWindows().UpdateHintUI(HintType::eBlackshop);
    if (!lottery || isBusy) return;
    m_LbFreePrice->setText(Lottery::HasFreeDraw() ? Translations::text("UI90011")
                                                  : FillText("UI61016", {{"%amount", lottery->NextPrice()}}));
}

void UIShopLowPower::MakeTalk() {
    if (lottery) NPC_Talk->setText(lottery->MainShop->RandomTalk());
}

void UIShopLowPower::setbuttom(bool active) {
    for (const Ref<Button>& button : {Btn_Reward, Btn_Refrash, Btn_BuyMoney}) button->setUsable(active);
    m_btnStart->setUsable(active && !lottery->IsUsedUp());
}

// Drawing

bool UIShopLowPower::MayDraw() const {
    if (isBusy || Connecting || lottery->IsUsedUp()) return false;
    if (lottery->DrawsUntilBonus() == 0) TheWindows().ShowAlertKey("UI1460135");
    return lottery->DrawsUntilBonus() > 0;
}

void UIShopLowPower::OnButtonStart_Check() {
    if (!MayDraw()) return;
    if (Lottery::HasFreeDraw()) return OnButtonStart();
    Ask(FillText("UI600001", {{"%amount", lottery->NextPrice()}}), {this, &UIShopLowPower::OnButtonStart});
}

void UIShopLowPower::OnButtonStart() {
    if (!MayDraw()) return;
    if (Lottery::HasFreeDraw() || ThePlayer().GetItemAmountByID(ItemIds::gem) >= lottery->NextPrice()) run(RunDraw());
    else buymoney();
}

// The question is asked again only when the player has come back with enough.
void UIShopLowPower::buymoney() {
    const auto tryAgain = [this, gemsBefore = ThePlayer().Gem()] {
        if (!Closing() && ThePlayer().Gem() > gemsBefore) OnButtonStart_Check();
    };
    CUIManager::ShowNoGemDialog(Action{this, tryAgain});
}

Routine UIShopLowPower::RunDraw() {
    isBusy = true;
    setbuttom(false);
    finger->setActive(false);
    const Lottery::Draw draw = lottery->NextDraw();
    lottery->checkItem(Awaited());
    co_await Answer();
    if (isAccepted) {
        Ani_coin->object().setActive(true);
        co_await AnimationExtensions::PlayToEnd(Ani_coin, "UIshop_show");
        Ani_coin->object().setActive(false);
        light.Start(hightime);
        lottery->BuyItem(Awaited());
        co_await Answer();
    }
    if (!isAccepted) {
        light.Abort();
        NextItem();
        co_return FetchAndLoad();
    }
    isClick = true;
    light.StopAt(draw.ringPlace);
    while (light.IsRunning()) co_await nextFrame();
    SendReward(draw);
}

void UIShopLowPower::TickLight() {
    for (owedTicks += Clocks::scaled.delta() * LotteryLight::ticksPerSecond; owedTicks >= 1; --owedTicks) {
        const LotteryLight::Sound sound = light.Tick(Random::shared());
        if (sound == LotteryLight::Sound::none) continue;
        GameSoundManager::Instance()->PlaySoundUI(sound == LotteryLight::Sound::step ? "UI_Slots_Target"
                                                                                     : "UI_Slots_End");
    }
    for (int cell = 0; cell < SlpiList.size(); ++cell) SlpiList[cell]->setLight(cell == light.LitCell());
}

void UIShopLowPower::SendReward(const Lottery::Draw& draw) {
    const List<Ref<Item>> won{draw.extra, draw.prize};
    TheWindows().ShowRewardDialog("", "", won, false, {this, &UIShopLowPower::NextItem}, true);
}

void UIShopLowPower::GetReward() {
    if (!isBusy && lottery->DrawsUntilBonus() == 0) run(CollectBonus());
}

Routine UIShopLowPower::CollectBonus() {
    isBusy = true;
    setbuttom(false);
    lottery->GetReward(Awaited());
    co_await Answer();
    if (!isAccepted) {
        NextItem();
        co_return FetchAndLoad();
    }
    const Ref<SceneObject> chest = instantiate("UILocal/SFX/sfx_diamondReward", &object());
    co_await AnimationExtensions::PlayToEnd(chest->get<ClipPlayer>(), "UI_battle_box");
    chest->destroy();
    TheWindows().ShowRewardDialog("", "", List<Ref<Item>>{lottery->collectedBonus}, true,
                                  {this, &UIShopLowPower::NextItem});
    ThePlayer().fnUpdateUI();
}

Completion UIShopLowPower::Awaited() {
    isAccepted = false;
    return WhileConnecting({this, [this] { isAccepted = true; }});
}

Routine UIShopLowPower::Answer() {
    while (Connecting) co_await nextFrame();
}
