#include "game/ui/screens/pvp/formation/FormationGiftSlot.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/pvp/formation/FormationLooks.h"

DESCRIBE(FormationGiftSlot, Main_Btn, GiftIcon, Rank_Text, Cost_Text, Bot_Text, Box_UI, Open_UI, Unlock_UI, CHint,
         ("private"), Index, starttime)
DESCRIBE(UIFormationPVPGiftDetail, Gift_Icon, Rank_Text, Gift_Name, StartMainBtn_Text, OpenTime_Text, OpenCost_Text,
         StartMain_Btn, OpenMain_Btn, Start_UI, Open_UI, Lock_UI, ("private"), tempdata, refreshPreUI)

namespace {

void TakeBoxContents(const List<Ref<Item>>& items) { TheWindows().ShowRewardDialog("", "", items, true); }

} // namespace

void FormationGiftSlot::SettingUI(int position) {
    Index = position + 1;
    Main_Btn->onClick.set({this, &FormationGiftSlot::OnMainClick});
    SetUIData();
}

Ref<FormationGift> FormationGiftSlot::Gift() const { return ThePlayer().FormationPVPInfor->GetGiftData(Index); }

void FormationGiftSlot::update() {
    if (starttime) SetUIData();
}

void FormationGiftSlot::SetUIData() {
    const Ref<FormationGift> gift = Gift();
    starttime = gift && gift->IsCountingDown();
    Box_UI->setActive(gift != nullptr);
    if (!gift) return;

    GiftIcon->setSprite(FormationLooks::BoxSprite(*gift));
    Open_UI->setActive(starttime);
    Unlock_UI->setActive(!starttime);
    CHint->setActive(gift->IsReady());
    Rank_Text->setText(FormationLooks::BoxRank(*gift));
    Cost_Text->setText(concat(gift->Price()));
    if (starttime) Bot_Text->setText(FormationLooks::BoxCountdown(*gift));
    else if (gift->IsLocked()) Bot_Text->setText(FillText("UI310010", {{"%time", FormationLooks::BoxHours(*gift)}}));
    else Bot_Text->setText(Translations::text("UI310021"));
}

void FormationGiftSlot::RefreshMy() {
    TheWindows().UpdateHintUI(HintType::eArena);
    TheWindows().UpdateHintUI(HintType::ePvpAndAram);
    SetUIData();
}

void FormationGiftSlot::OnMainClick() {
    using enum ShowWindowParam;
    const Ref<FormationGift> gift = Gift();
    if (!gift) return;
    const Action refresh{this, &FormationGiftSlot::RefreshMy};
    if (gift->IsReady()) ThePlayer().FormationPVPInfor->OpenGift(gift, TakeBoxContents, refresh);
    else if (const auto details = TheWindows().ShowWindow<UIFormationPVPGiftDetail>(eFramedPage))
        details->SettingUI(gift, refresh);
}

void UIFormationPVPGiftDetail::SettingUI(const Ref<FormationGift>& gift, const Action& onChanged) {
    tempdata = gift;
    refreshPreUI = onChanged;
    Gift_Icon->setSprite(FormationLooks::BoxSprite(*gift));
    Rank_Text->setText(FormationLooks::BoxRank(*gift));
    Gift_Name->setText(Translations::text(TheTables().mFormationGiftData.GetValue(gift->type, 1, "GiftName", "")));

    const bool canStart = gift->IsLocked() && !ThePlayer().FormationPVPInfor->CheckGiftIsOpenING();
    Start_UI->setActive(canStart);
    Open_UI->setActive(!canStart);
    Lock_UI->setActive(!canStart && gift->IsLocked());
    StartMainBtn_Text->setText(FillText("UI310020", {{"%hour", FormationLooks::BoxHours(*gift)}}));
    StartMain_Btn->onClick.set({this, &UIFormationPVPGiftDetail::Unlock});
    OpenMain_Btn->onClick.set({this, &UIFormationPVPGiftDetail::AskToOpen});
    ShowPrice();
}

void UIFormationPVPGiftDetail::update() {
    if (!tempdata || Closing()) return;
    if (tempdata->IsReady()) OnClose();
    else if (tempdata->IsCountingDown()) ShowPrice();
}

void UIFormationPVPGiftDetail::ShowPrice() {
    OpenTime_Text->setText(tempdata->IsLocked() ? "" : FormationLooks::BoxCountdown(*tempdata));
    OpenCost_Text->setText(concat(tempdata->Price()));
}

void UIFormationPVPGiftDetail::Unlock() {
    ThePlayer().FormationPVPInfor->UnlockGift(tempdata, WhileConnecting({this, &UIFormationPVPGiftDetail::Finish}));
}

void UIFormationPVPGiftDetail::AskToOpen() {
    Ask(FillText("UI310072", {{"%gem", tempdata->Price()}}), {this, &UIFormationPVPGiftDetail::OpenForGems});
}

void UIFormationPVPGiftDetail::OpenForGems() {
    if (!CUIManager::CheckPrice(CurrencyType::Gem, tempdata->Price())) return;
    ThePlayer().FormationPVPInfor->OpenGiftForGems(tempdata, TakeBoxContents,
                                                   WhileConnecting({this, &UIFormationPVPGiftDetail::Finish}));
}

void UIFormationPVPGiftDetail::Finish() {
    refreshPreUI();
    ThePlayer().fnUpdateUI();
    OnClose();
}
