#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/ui/screens/quests/LiveWindow.h"

class ActivityQuest;
class ActivityQuestMain;
class ActivityQuestSub;
class ActivityQuestTab;
class RowPool;
class UIWrapContent;

/// One activity with its quests: its pages on the left, and the chosen page's tabs and quests on the right. Two
/// built-in tabs show something else: a growth fund that isn't bought shows the way to the store, and free stamina its
/// own panel.
///
/// It remembers its activity, page and tab by their ids, since a new day replaces the objects.
class UIActivityQuest : public LiveWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/ActivityQuest/UIActivityQuest";

    void Initialize() override;
    /// It begins on that page if that is open, and otherwise on the first that is.
    void Init(const Ref<ActivityQuestMain>& main, int subID);
    void RefreshUI() override;

    Ref<Label> MainContent, Content1, Content2, BuyText;
    Ref<RowPool> SubButtons, goTab;
    Ref<Widget> SubList;
    Ref<Button> FullBtn, BuyBtn, Lb_RefundText;
    Ref<SceneObject> PhaseIcon, PhaseNotify, QuestList, Buy_UI, FreeStaminaPlace;
    Ref<UIWrapContent> QuestWrap;
    Ref<Picture> BuyTexture;
    float panelSizeY = 350; ///< the height of `SubList` when `FullBtn` stands below it

private:
    static const Type description;

    List<Ref<ActivityQuestSub>> ShownSubs() const;
    void makeSub(const List<Ref<ActivityQuestSub>>& subs);
    void InitTab();
    void makeQuest();
    void ShowFundOffer();
    void ShowFreeStamina();
    void updateTime() override;
    /// When the activity ends, or else the page.
    std::optional<DateTime> EndTime() const;

    void OnSubClick(const ActivityQuestSub& sub);
    void OnQuestButton(const Ref<ActivityQuest>& quest);
    void OnFullBtn();
    /// Tells the player when it has.
    bool CheckTimeEnd() const;
    /// After a reward, and when a built-in activity has moved on.
    void refresh();

    Ref<ActivityQuestMain> m_main;
    Ref<ActivityQuestSub> m_sub;
    Ref<ActivityQuestTab> m_tab;
    int nowSubID = 0, nowTabID = 0;
    Ref<SceneObject> FreeStamina;
};
