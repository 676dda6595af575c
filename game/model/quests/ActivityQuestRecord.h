#pragma once
#include "game/foundation/Completion.h"
#include "game/model/quests/QuestTypes.h"

class CJsonValue;

/// A quest of an activity, which the server describes in full.
class ActivityQuest : public Record {
public:
    /// Open, short of its target, and within its limit condition.
    bool IsCounting() const;
    QuestCondition Target() const { return {targetType, targetParam, targetValue}; }

    std::string uid;
    int mainID = 0, subID = 0, tabID = 0, questID = 0;
    int limitType = 0, limitParam = 0, limitValue = 0;
    int targetType = 0, targetParam = 0, targetValue = 0;
    int progress = 0;
};

/// The quests of the running activities and their progress.
class ActivityQuestRecord : public Record {
public:
    void loadActivityQuest(const Completion& onLoaded);
    void loadActivityQuest(const std::string& connectText, const Completion& onLoaded);

    void AddRecord(QuestType type, int param, int value);
    /// Raises progress to the player's present state.
    void Refresh();
    bool HasActivity(int mainID) const;

    Dictionary<std::string, Ref<ActivityQuest>> record; ///< by uid
    Dictionary<int, int> phaseRecord;                   ///< the phase last collected, by main activity

private:
    void Read(const CJsonValue& reply);
    void ReadTab(int mainID, int subID, int tabID, const Value& tab);
};
