#include "game/ui/screens/trials/boss/BossStaminaWindows.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/foundation/time/ClockText.h"
#include "game/model/special/ModeStamina.h"
#include "game/session/Prompts.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/menu/topbar/BalanceBar.h"

DESCRIBE(UIBossStamina, buyCount, point, fullpoint, RefreshTimers, ("private"), isNationalWars)
DESCRIBE(UIBuyBossStaminaDialog, Text, OKBtn, CancelBtn, ("private"), isNationalWars)

Ref<UIBossStamina> UIBossStamina::Hang(CUIWindow& owner, const Button& addButton, bool isNationalWars) {
    const Ref<UIBossStamina> popUp = instantiate(Path, &owner.object())->get<UIBossStamina>();
    BalanceBar::HangBelow(popUp->object(), addButton);
    popUp->isNationalWars = isNationalWars;
    popUp->Init();
    return popUp;
}

void UIBossStamina::Init() {
    const ModeStamina& stamina = ModeStamina::Of(isNationalWars);
    buyCount->setText(concat(stamina.Allowance() - stamina.PurchasesToday(), " / ", stamina.Allowance()));
    RefreshTimers();
    callRepeatedly("RefreshTimers", 0.5f, 0.5f);
}

void UIBossStamina::RefreshTimers() {
    const ModeStamina& stamina = ModeStamina::Of(isNationalWars);
    point->setText(ClockText(stamina.SecondsToNextPoint()));
    fullpoint->setText(ClockText(stamina.SecondsToFull()));
}

void UIBuyBossStaminaDialog::Initialize() {
    OKBtn->onClick += {this, &UIBuyBossStaminaDialog::OnOK};
    CancelBtn->onClick += {this, &CUIWindow::OnClose};
    // The store may have brought a VIP level that allows more.
    onShow += {this, &UIBuyBossStaminaDialog::RefreshUI};
}

void UIBuyBossStaminaDialog::Init() {
    const ModeStamina& stamina = ModeStamina::Of(isNationalWars);
    const int count = stamina.PurchasesToday(), total = stamina.Allowance();
    Text->setText(FillText(isNationalWars ? "UI440603" : "UI321031",
                           {{isNationalWars ? "%num" : "%money", stamina.Price()},
                            {"%stamina", stamina.Gain()},
                            {"%count", concat(count < total ? RichText::greenlb : RichText::redlb, count)},
                            {"%total", concat(total, "[-]")}}));
}

void UIBuyBossStaminaDialog::OnOK() {
    const ModeStamina& stamina = ModeStamina::Of(isNationalWars);
    if (!stamina.CheckRoom()) return;
    if (stamina.PurchasesToday() >= stamina.Allowance())
        CUIManager::ShowVIPDialog(stamina.AllowanceService(), "", true);
    else if (CUIManager::CheckPrice(CurrencyType::Gem, stamina.Price()))
        stamina.Buy(WhileConnecting({this, [this, gain = stamina.Gain()] { OnBought(gain); }}));
}

void UIBuyBossStaminaDialog::OnBought(int gain) {
    GameSoundManager::Instance()->PlaySoundUI("UI_GetPower");
    Init();
    if (isNationalWars) OnClose();
    else Alert(FillText("UI321040", {{"%stamina", gain}}));
}
