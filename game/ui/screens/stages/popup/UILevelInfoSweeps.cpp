#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/foundation/CDaemon.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/rules/SweepRules.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/stages/popup/UILevelInfo.h"
#include "game/ui/screens/stages/sweep/UIRaids.h"

void UILevelInfo::OnRaids10Btn() {
    if (ThePlayer().GetVIPService("RaidsCount") < 1) CUIManager::ShowVIPDialog("RaidsCount", "", true);
    else Raids(raidstimes >= 1 ? raidstimes : SweepRules::mostRuns);
}

void UILevelInfo::Raids(int Count) {
    Player& player = ThePlayer();
    if (Connecting) return;
    if (player.GetStageRecordData(LevelID, "Rank") < SweepRules::neededStars)
        return Tell(Translations::text("UI20015"));
    if (!player.IsNewEquipItemBagNotFull()) return Tell(Translations::text("UI50029"));

    const Action again{this, [this, Count] { Raids(Count); }};
    RefreshPlayTimes();
    if (canusetimes < 1) return buyTimes_(false, again);
    const int count = std::min(Count, canusetimes);
    if (const int need = LevelValue("StaminaCost") * count; std::cmp_less(player.Stamina(), need))
        return buyStamina_(need, again);

    if (BattleType != Game::BattleType::Cave && SweepTickets() >= ticket_cost * count)
        Raid(count, StageRequests::Payment::tickets);
    else if (player.GetVIPService("GemCost") == 0) CUIManager::ShowVIPDialog("GemCost", "", true);
    else OfferSweepForGems(count);
}

int UILevelInfo::GemPrice(int count) const {
    const CommonData& tables = TheTables();
    if (BattleType != Game::BattleType::Cave) return tables.GetSettingInt("GemRaidsCost") * ticket_cost * count;
    return SweepRules::CavePrice(tables.GetSettingList("CaveRaidsCost"), CommonData::getCaveRaidsCount(stageID), count);
}

void UILevelInfo::OfferSweepForGems(int count) {
    const int price = GemPrice(count);
    const std::string question = BattleType == Game::BattleType::Cave
                                     ? Translations::text("UI20050")
                                     : FillText("UI20022", {{"%num", ticket_cost * count}});
    const auto pay = [this, count, price] {
        if (CUIManager::CheckPrice(CurrencyType::Gem, price)) Raid(count, StageRequests::Payment::gems);
    };
    Ask(formatText(question, price, count), {this, pay});
}

void UILevelInfo::Raid(int Count, StageRequests::Payment payment) {
    const auto report = make<SweepReport>();
    report->levelID = LevelID;
    const auto present = [this, report, Count] {
        RefreshPlayTimes();
        const Ref<UIRaids> window = TheWindows().ShowWindow<UIRaids>(ShowWindowParam::eMask);
        if (window) window->setUI(*report, {this, [this, Count] { Raids(Count); }});
        else if (report->newLevel != report->oldLevel) TheWindows().ShowLevelUp(report->oldLevel, report->newLevel);
    };
    StageRequests::Sweep(report, Count, payment, WhileConnecting({this, present}));
}

void UILevelInfo::OnRaidExpedition() {
    if (!CheckBag()) return;
    const int cost = StageRequests::ExpeditionSweepCost();
    const auto chooseTeam = [this, cost] {
        if (SweepTickets() < cost) Tell(Translations::text("UI1003"));
        else OpenTeam(TeamPurpose::RaidsExpedition, {this, &UILevelInfo::raidExpedition});
    };
    Ask(formatText(Translations::text("UI20059"), cost), {this, chooseTeam});
}

void UILevelInfo::raidExpedition() {
    const Action leave{this, [this] {
                           if (RaidsExpeditionCallBack) onDestroy += RaidsExpeditionCallBack;
                           OnUndo();
                       }};
    // The rewards are credited even if this window has gone meanwhile.
    const auto credit = [leave](const List<Ref<Item>>& rewards) {
        if (rewards.empty()) CDaemon::CallAfterOneFrame(leave);
        else TheWindows().ShowRewardDialog("", "", rewards, true, leave);
    };
    StageRequests::SweepExpedition(LevelID, {nullptr, credit}, WhileConnecting());
}
