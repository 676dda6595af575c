#include "game/ui/screens/quests/activities/UIActivityRanking.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/activities/ActivityRanking.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerAvatar.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/screens/quests/PageButton.h"
#include "game/ui/screens/quests/activities/UIBlock_ActivityRanking.h"

DESCRIBE(UIActivityRanking, mainPanel, LableNoPlayer, activitBtnList, leftGrid, rightGrid, leftScrollView,
         rightScrollView, timeLabel, topLabel, block_ActivityRankingSelf, ("private"), activityRanking, nowID,
         m_hasToldEnd)

void UIActivityRanking::Initialize() {
    ThePlayer().activityRanking->LoadData({this, &UIActivityRanking::SetUI}, {this, &UIActivityRanking::Fail});
}

// A contest keeps its id from round to round.
void UIActivityRanking::RefreshUI() {
    const auto endsOf = [](const ActivityRanking& contests) {
        List<DateTime> ends;
        for (const auto& [id, contest] : contests.activityRankingRecord) ends.add(contest.endTime);
        return ends;
    };
    if (activityRanking && endsOf(*activityRanking) != endsOf(*ThePlayer().activityRanking)) SetUI();
}

void UIActivityRanking::SetUI() {
    if (isDestroyed()) return;
    const int page = activityRanking ? activityRanking->activityIDList.indexOf(nowID) : 0;
    activityRanking = make<ActivityRanking>(*ThePlayer().activityRanking);
    if (activityRanking->activityIDList.empty() || !TheTables().IsVersionEnable(VersionControl::activityRanking))
        return Fail();
    mainPanel->setActive(true);
    OnChangePage(activityRanking->activityIDList.hasIndex(page) ? page : 0);
}

void UIActivityRanking::Fail() {
    if (isDestroyed()) return;
    TheWindows().ShowAlertKey("UI530003");
    OnUndo();
}

void UIActivityRanking::OnChangePage(int page) {
    const ActivityRanking& contests = *activityRanking;
    nowID = contests.activityIDList[page];
    m_hasToldEnd = false;
    activitBtnList->Show<PageButton>(contests.activityIDList.size(), [&](PageButton& tab, int i) {
        tab.Show({contests.activityRankingRecord.at(contests.activityIDList[i]).title,
                  i == page,
                  false,
                  {this, [this, i] { OnChangePage(i); }}});
    });
    topLabel->setText(contests.activityRankingRecord.at(nowID).content);
    updateTime();
    SetSelfRank();
    SetAllRank();
    SetReward(contests.activityRankingRecord.at(nowID));
}

void UIActivityRanking::updateTime() {
    if (!mainPanel->isSwitchedOn()) return;
    const TimeSpan left = activityRanking->activityRankingRecord.at(nowID).endTime - ServerClock::ServerTime();
    timeLabel->setText(RoughTimeText(left));
    if (left < TimeSpan() && !std::exchange(m_hasToldEnd, true)) TheWindows().ShowAlertKey("UI20835");
}

void UIActivityRanking::SetSelfRank() {
    const ActivityRankingLogDetail* own = activityRanking->myActivityRankingLog.find(nowID);
    block_ActivityRankingSelf->Init(parseInt(The<PlayerAvatar>().IconHero()).value_or(0), ThePlayer().Username(),
                                    own ? concat(own->score) : "", own ? own->rank : 0);
}

void UIActivityRanking::SetAllRank() {
    const List<ActivityRankingLogDetail> players = activityRanking->activityRankingLog.valueOr(nowID).arldList;
    leftGrid->Show<UIBlock_ActivityRanking>(players.size(), [&](UIBlock_ActivityRanking& row, int i) {
        row.Init(players[i].icon, players[i].name, concat(players[i].score), players[i].rank);
    });
    LableNoPlayer->setActive(players.empty());
    leftScrollView->scrollToStart();
}

void UIActivityRanking::SetReward(const ActivityRankingData& contest) {
    const auto prizes = activityRanking->activityRankingReward.valueOr(contest.rewardID).rankItemDic;
    List<int> ranks = prizes.keys();
    std::ranges::sort(ranks);
    rightGrid->Show<UIBlock_ActivityRanking2>(ranks.size(), [&](UIBlock_ActivityRanking2& row, int i) {
        const bool isForAllOthers = i > 0 && i == ranks.size() - 1;
        row.Init(prizes.at(ranks[i]), ranks[i], isForAllOthers, contest.minimalValue);
        if (const int before = i > 0 ? ranks[i - 1] : 0; ranks[i] == before + 1 && !isForAllOthers)
            row.rankLabel->setText(FillText("UI140001", {{"%rank", ranks[i]}}));
    });
    rightScrollView->scrollToStart();
}
