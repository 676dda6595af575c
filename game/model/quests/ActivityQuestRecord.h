#pragma once
#include "engine/core/Sorting.h"
#include "game/foundation/Completion.h"
#include "game/model/quests/ActivityQuest.h"

/// The quests of the running activities and their progress.
///
/// An activity has pages, a page has tabs, and a tab lists quests. The login and each new day replace the whole tree by
/// the server's, and add the built-in activities from the tables. In between, reports move the progress.
class ActivityQuestRecord : public Record {
public:
    static constexpr int builtInID = 0;

    /// Where the player stands among an activity's phases.
    struct Phases {
        int doneCount = 0;
        int percent = 0;
        List<int> reached; ///< and not yet collected
        int amountNow = 0;
        int nextPhase = 0; ///< 0 when the last is reached
        int amountAtNext = 0;
    };

    void loadActivityQuest(const Completion& done);
    void loadActivityQuest(const std::string& connectText, const Completion& done);
    /// Adds the built-in activities (BuiltInTabs.cpp). Call it again when a switch or a purchase has changed them.
    void loadStatisicActivityQuest();
    void SortActivityQuestMap();

    void AddRecord(QuestType type, int param, int value);
    /// Raises progress to the player's present state.
    void Refresh();

    /// The first open quest of the activity's last page that has any tabs.
    Ref<ActivityQuest> get7DayLastQuest(int mainID) const;
    std::string getSubTitle(int mainID, int subID) const;
    std::string getTabTitle(int mainID, int subID, int tabID) const;
    bool checkNotify() const;

    Phases PhasesOf(const ActivityQuestMain& main) const;
    /// Takes the rewards of all phases that are reached, and shows them.
    void CollectPhases(const ActivityQuestMain& main, const Action& onShown);

    Dictionary<int, Ref<ActivityQuestMain>> ActivityQuestMap; ///< in the order of their ids
    Dictionary<std::string, Ref<ActivityQuest>> record;       ///< the server's quests, by uid
    Dictionary<int, int> phaseRecord;                         ///< the phase last collected, by main activity
    Event<void()> onLoaded;

private:
    static Ref<ActivityQuestMain> NewMain(int mainID);
    static void setTableData(ActivityQuestMain& main);
    static Ref<ActivityQuestTab> setTableDataSub(int subID, int tabRow);
    template<class T> static void SortByOrder(List<Ref<T>>& entries) {
        sortStably(entries, [](const Ref<T>& a, const Ref<T>& b) { return a->order < b->order; });
    }

    void Read(const CJsonValue& reply);
    Ref<ActivityQuestMain> ReadMain(int mainID, const CJsonValue& entry);
    Ref<ActivityQuestSub> ReadSub(int mainID, int subID, const CJsonValue& entry);
    Ref<ActivityQuestTab> ReadTab(int mainID, int subID, int tabID, const CJsonValue& entry);
    Ref<ActivityQuestSub> FindSub(int mainID, int subID) const;
};
