#pragma once
#include "game/ui/screens/quests/LiveWindow.h"

class ActivityRanking;
class RowPool;
class UIBlock_ActivityRanking;
struct ActivityRankingData;

/// The contests, a tab for each: the players on the left and the prizes on the right. It loads them as it opens, and
/// closes again when there is none.
class UIActivityRanking : public LiveWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Activity/UIActivityRanking";

    void Initialize() override;
    /// Changes nothing until a new day has brought another round.
    void RefreshUI() override;

    Ref<SceneObject> mainPanel, LableNoPlayer;
    Ref<RowPool> activitBtnList, leftGrid, rightGrid;
    Ref<ScrollView> leftScrollView, rightScrollView;
    Ref<Label> timeLabel, topLabel;
    Ref<UIBlock_ActivityRanking> block_ActivityRankingSelf;

private:
    static const Type description;

    void SetUI();
    void Fail();
    void OnChangePage(int page);
    void updateTime() override;
    void SetSelfRank();
    void SetAllRank();
    void SetReward(const ActivityRankingData& contest);

    Ref<ActivityRanking> activityRanking; ///< a copy, since a new day reloads the player's
    int nowID = 0;
    bool m_hasToldEnd = false;
};
