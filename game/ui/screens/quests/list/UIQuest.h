#pragma once
#include "game/ui/screens/quests/LiveWindow.h"

class Quest;
class RowPool;

/// The player's quests on three tabs (story, daily, PvP), above the bar of today's activity points with its chests. The
/// tab is the player's `m_iQuestResetType`, which whoever opens the window may set first.
class UIQuest : public LiveWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIQuest";

    void Initialize() override;
    bool OnUndo() override;
    void RefreshUI() override;

    Ref<RowPool> Tabs, Rows, ActiviteReward;
    Ref<ScrollView> m_Scroll;
    Ref<SceneObject> Empty;
    Ref<Label> lbActiviteValue;
    Ref<Sprite> spActiviteValueBar;
    Ref<Button> btnGetAll;
    int MinBarWidth = 25;
    int MaxActiviteValue = 150; ///< fill the bar, unless a chest asks for more

private:
    static const Type description;

    /// Fills the three lists for a tab.
    void ResetQuestList(int resetType);
    void ShowTabs();
    void ShowRows();
    void ShowChests();
    void setAvtivityValue(int points);

    void ChooseTab(int resetType);
    void GetAllReward();

    List<Ref<Quest>> m_FinishQuestList, m_QuestList, m_ActiviteBoxList;
    int MaxBarWidth = 0;
};
