#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/battle/StageRequests.h"
#include "game/model/player/Player.h"
#include "game/rules/SweepRules.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/menu/topbar/BuyStaminaDialog.h"
#include "game/ui/screens/stages/popup/StagePlays.h"
#include "game/ui/screens/stages/popup/UILevelInfo.h"

void UILevelInfo::RefreshPlayTimes() {
    CountPlays();
    if (SweepGroup->isSwitchedOn()) ShowSweepCaptions();
    RefreshRaidsTricket();
}

void UILevelInfo::CountPlays() {
    using enum Game::BattleType;
    const std::optional<StagePlays::Count> plays =
        BattleType == Expedition ? StagePlays::Count{1, 0} : StagePlays::OfLevel(LevelID);
    const bool isFoughtSingly = BattleType == Fetter || BattleType == Expedition;
    usetimes = plays ? plays->used : 0;
    canusetimes = plays ? plays->Left() : SweepRules::mostRuns;
    TimesGroup->setActive(plays && !isFoughtSingly);
    Raids10Btn->object().setActive(!isFoughtSingly);
    if (!plays) return;
    DailyTimes->setText(
        concat(canusetimes >= 1 ? concat("[5DFF00]", canusetimes) : "[FF0000]0", "/", plays->most, "[-]"));
    BuyTimesBtn->object().setActive(canusetimes < 1);
}

int UILevelInfo::SweepTickets() { return ThePlayer().GetItemAmountByID(TheTables().GetSetting("RaidsTicket")); }

void UILevelInfo::ShowSweepCaptions() {
    const bool isCave = BattleType == Game::BattleType::Cave;
    // As many as the tickets pay for; without any, as many as gems may.
    const int ticketRuns = isCave ? 0 : SweepTickets() / std::max(ticket_cost, 1);
    raidstimes = std::min({canusetimes, ticketRuns >= 1 ? ticketRuns : SweepRules::mostRuns, SweepRules::mostRuns});

    std::string once = Translations::text(isCave ? "UI20049" : "UI20008");
    std::string many = FillText(isCave ? "UI20048" : "UI20007", {{"%times", raidstimes}});
    if (BattleType == Game::BattleType::Expedition) once = Translations::text("UI20058");
    else if (raidstimes < 1) once = many = Translations::text(isCave ? "UI20052" : "UI20019");
    RaidsBtn->object().getBelow<Label>()->setText(once);
    Raids10Btn->object().getBelow<Label>()->setText(many);
}

void UILevelInfo::RefreshRaidsTricket() {
    const bool takesGems = BattleType == Game::BattleType::Cave;
    RaidsTicket->object().parent()->setActive(!takesGems);
    raidsTicketCostLabel->setText(Translations::text(takesGems ? "UI20064" : "UI20063"));
    if (takesGems) return TicketCostLabel->setText(concat(GemPrice(1)));
    raidsCurrencylb->setText(Translations::text("UI20006"));
    RaidsTicket->setText(concat(SweepTickets()));
    const bool isExpedition = BattleType == Game::BattleType::Expedition;
    TicketCostLabel->setText(concat(isExpedition ? StageRequests::ExpeditionSweepCost() : ticket_cost));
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
    if (BattleType == Elite) StagePlays::buyEliteTimes(*this, LevelID, buyBtn, bought);
    else if (BattleType == Cave || BattleType == Festival) StagePlays::buyCaveTimes(*this, stageID, bought);
    else Alert(Translations::text("UI1014"));
}
