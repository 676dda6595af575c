#pragma once
#include "game/ui/screens/quests/LiveWindow.h"

class RowPool;

/// The event for a player who has come back: a welcome gift and then a pack to buy, a reward for each day's login, and
/// rewards for purchases. When its time is up it says so, and closes.
class UITraceBack : public LiveWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UITraceBack";
    /// The pages. The two of quests have the numbers of their kinds.
    enum TraceBackType { Gift, Login, Charge };

    void Initialize() override;
    void RefreshUI() override;

    Ref<RowPool> Tabs, m_RewardItem, QuestRows;
    Ref<Label> m_CountDown, m_Tip, m_RewardBuyFakePrice, m_RewardBuyPrice, m_RewardBuyButtonLabel;
    Ref<SceneObject> m_Reward, m_RewardReceive, m_RewardBuy, m_Quest;
    Ref<Button> m_RewardBuyButton;
    Ref<ScrollView> m_QuestScroll;

private:
    static const Type description;

    void ShowReward();
    void ShowQuest();
    void FillQuestRow(SceneObject& row, int questID);
    void updateTime() override;

    void SendReceiveReward();
    void SendBuyReward();

    int m_eCurType = Gift;
    int m_iDay = 0; ///< the event's day, as last drawn
    bool m_bShowEnd = false;
};
