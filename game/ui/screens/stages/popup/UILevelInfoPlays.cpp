#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/battle/StageRequests.h"
#include "game/model/player/MainPlayer.h"
#include "game/platform/Option.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/menu/topbar/BuyStaminaDialog.h"
#include "game/ui/screens/stages/popup/UILevelInfo.h"

namespace {

constexpr int mostSweepsAtOnce = 10;

int SweepTickets() { return ThePlayer().GetItemAmountByID(TheTables().GetSetting("RaidsTicket")); }

} // namespace

void UILevelInfo::RefreshPlayTimes() {
    CountPlays();
    if (SweepGroup->isSwitchedOn()) ShowSweepCaptions();
    RefreshRaidsTricket();
}

void UILevelInfo::CountPlays() {
    using enum Game::BattleType;
    constexpr int openFestivalPlays = 999;
    CommonData& tables = TheTables();
    if (BattleType == Cave) {
        ShowPlays(CommonData::getCaveMaxCount(stageID), CommonData::getCaveUseCount(stageID));
    } else if (const int daily = LevelValue("LevelTime"); daily >= 1) {
        ShowPlays(daily, ThePlayer().GetStageRecordData(LevelID, "DailyClear"));
    } else if (BattleType == Fetter || BattleType == Expedition) {
        if (BattleType == Fetter) ShowPlays(tables.GetSettingInt("FetterStageCount"), tables.getFetterUseCount());
        else ShowPlays(1, 0);
        TimesGroup->setActive(false);
        Raids10Btn->object().setActive(false);
    } else if (BattleType == Festival) {
        const int most = CommonData::getFestivalMaxCount(stageID);
        ShowPlays(most != 0 ? most : openFestivalPlays, CommonData::getCaveUseCount(stageID));
        TimesGroup->setActive(most != 0);
    } else {
        canusetimes = mostSweepsAtOnce;
    }
}

void UILevelInfo::ShowPlays(int most, int used) {
    usetimes = used;
    canusetimes = most - used;
    TimesGroup->setActive(true);
    DailyTimes->setText(concat(canusetimes >= 1 ? concat("[5DFF00]", canusetimes) : "[FF0000]0", "/", most, "[-]"));
    BuyTimesBtn->object().setActive(canusetimes < 1);
}

void UILevelInfo::ShowSweepCaptions() {
    const int tickets = SweepTickets();
    raidstimes = std::min(canusetimes, tickets >= 1 ? tickets : mostSweepsAtOnce);

    const bool isCave = BattleType == Game::BattleType::Cave;
    std::string once = Translations::text(isCave ? "UI20049" : "UI20008");
    std::string many = FillText(isCave ? "UI20048" : "UI20007", {{"%times", std::min(raidstimes, mostSweepsAtOnce)}});
    if (BattleType == Game::BattleType::Expedition) once = Translations::text("UI20058");
    else if (raidstimes < 1) once = many = Translations::text(isCave ? "UI20052" : "UI20019");
    RaidsBtn->object().getBelow<Label>()->setText(once);
    Raids10Btn->object().getBelow<Label>()->setText(many);
}

void UILevelInfo::RefreshRaidsTricket() {
    const bool takesGems = BattleType == Game::BattleType::Cave;
    RaidsTicket->object().parent()->setActive(!takesGems);
    raidsTicketCostLabel->setText(Translations::text(takesGems ? "UI20064" : "UI20063"));
    if (takesGems) {
        const List<int> prices = TheTables().GetSettingList("CaveRaidsCost");
        return TicketCostLabel->setText(concat(prices.empty() ? 0 : prices.front()));
    }
    raidsCurrencylb->setText(Translations::text("UI20006"));
    RaidsTicket->setText(concat(SweepTickets()));
    TicketCostLabel->setText(concat(LevelValue("TicketCost")));
}

void UILevelInfo::buyStamina_(int stamina, const Action& onFinish) {
    if (const Ref<SceneObject> opened = CUIManager::ShowBuyStamina(onFinish))
        if (const Ref<BuyStaminaDialog> dialog = opened->get<BuyStaminaDialog>()) dialog->SetNeedStamina(stamina);
}

void UILevelInfo::buyTimes_(bool buyBtn, const Action& onFinsh) {
    using enum Game::BattleType;
    const Action bought{this, [this, onFinsh] {
                            RefreshPlayTimes();
                            onFinsh.callIfSet();
                        }};
    if (BattleType == Elite) buyEliteTimes(buyBtn, bought);
    else if (BattleType == Cave || BattleType == Festival) buyCaveTimes(bought);
}

void UILevelInfo::buyEliteTimes(bool buyBtn, const Action& onFinsh) {
    const MainPlayer& player = ThePlayer();
    const int bought = player.GetStageRecordData(LevelID, "DailyReset"),
              limit = player.GetVIPService("EliteStageCount");
    if (bought >= limit) {
        CUIManager::ShowVIPDialog("EliteStageCount", buyBtn ? "" : Translations::text("UI10009"), true);
        return;
    }
    OfferPlays(TheTables().mBuyDailyResetTable.GetValue(bought + 1, "Cost", 0), bought, limit,
               {this, [this, onFinsh] { StageRequests::BuyElitePlays(LevelID, WhileConnecting(onFinsh)); }});
}

void UILevelInfo::buyCaveTimes(const Action& onFinsh) {
    const CommonData& tables = TheTables();
    const int bought = CommonData::getCaveDailyResetCount(stageID), limit = tables.GetSettingInt("CaveResetTimes");
    if (bought >= limit) {
        if (ThePlayer().IsMaxVIPService("CaveTimes")) Tell("[FF0000]" + Translations::text("UI10010"));
        else CUIManager::ShowVIPDialog("CaveTimes", "", false);
        return;
    }
    const Action renewed{this, [this, onFinsh] {
                             CUIManager& windows = TheWindows();
                             if (BattleType == Game::BattleType::Cave) {
                                 windows.UpdateOneTypeHint(UpdateHintType::eCave);
                                 windows.UpdateHintUI(HintType::eExplore);
                             }
                             windows.UpdateOneTypeHint(UpdateHintType::eFestival);
                             onFinsh();
                         }};
    OfferPlays(tables.GetSettingInt("CaveResetCost"), bought, limit,
               {this, [this, renewed] { StageRequests::BuyCavePlays(stageID, WhileConnecting(renewed)); }});
}

void UILevelInfo::OfferPlays(int cost, int bought, int limit, const Action& buy) {
    Option::Instance()->autoRepeating.Set(false);
    Option::Instance()->autoRepeat.Set(false);
    const auto pay = [cost, buy] {
        if (CUIManager::CheckPrice(CurrencyType::Gem, cost)) buy();
    };
    Ask(formatText(Translations::text("UI20020"), cost, concat("[5DFF00]", bought), concat(limit, "[-]")), {this, pay});
}
