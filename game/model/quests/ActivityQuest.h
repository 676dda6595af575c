#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/model/activities/StaticActivityQuest.h"
#include "game/model/quests/Quest.h"

class Item;

/// A quest of an activity. The server describes it in full; or it is a step of a built-in activity, and then
/// `StaticActivityQuest` knows its progress and whether it was taken.
class ActivityQuest : public Record {
public:
    using BuiltInTarget = StaticActivityQuest::StaticActivityTargetType;

    /// The progress.
    int value() const;
    void SetValue(int progress) { m_value = progress; }
    QuestCondition Target() const { return {targetType, targetParam, targetValue}; }
    /// Its reward has been taken.
    bool isClose() const;
    bool isFullTarget() const;
    /// Progress is counted only while this holds.
    bool isLimitOpen() const;
    /// The reward can be taken only while this holds.
    bool isGetOpen() const;

    /// Takes the reward and shows it. `Fn` runs only after a success.
    void finishActivityQuest(const Action& Fn);
    void finishOnlineActivityQuest(const Action& Fn);

    BuiltInTarget m_staticActivityTargetType = BuiltInTarget::None;
    std::string uid; ///< the server's name for it
    int mainID = 0;
    int subID = 0, tabID = 0; ///< of a built-in step: the rows' ids, negated
    int questID = 0;
    std::string content;
    int limitType = 0, limitParam = 0, limitValue = 0;
    int targetType = 0, targetParam = 0, targetValue = 0;
    int getType = 0, getParam = 0, getValue = 0;
    QuestData::Guide guideType = QuestData::Guide::None;
    int guideValue = 0;
    int m_value = 0;
    int prequestID = 0; ///< the built-in step before it
    int order = 0;
    List<Ref<Item>> rewardList;
    int Vip = 0, VipRate = 0; ///< from that VIP level on, the reward is multiplied by the rate

private:
    /// Of a built-in tab, only the first step that isn't taken can be full.
    bool IsReachedStep() const;
};

/// A list of activity quests.
class ActivityQuestTab : public Record {
public:
    /// Those that can be collected first, and those that are closed last.
    void sortQuest();
    bool HasFullQuest() const;

    int tabID = 0;
    std::string title;
    int order = 0;
    /// What a growth fund shows until it is bought: a picture, and a button with the way to the store.
    std::string textureName, btnContent;
    QuestData::Guide guideType = QuestData::Guide::None;
    int guideValue = 0;
    List<Ref<ActivityQuest>> activityQuestList;
};

/// What may end at some time.
struct ActivityDeadline {
    /// Never, without an end time.
    bool IsTimeOver() const;

    DateTime EndTime; ///< on the server's calendar
    bool HasEndTime = false;
};

/// A page of an activity, such as one of its days. One without tabs isn't open yet.
class ActivityQuestSub : public Record, public ActivityDeadline {
public:
    bool HasFullQuest() const;
    /// The online gifts and free stamina wait for a level.
    bool IsUnlocked() const;

    int subID = 0;
    std::string title, content;
    int order = 0;
    List<Ref<ActivityQuestTab>> activityQuestTabList;
};

/// An activity with quests. That of the id 0 holds the built-in ones.
class ActivityQuestMain : public Record, public ActivityDeadline {
public:
    int mainID = 0;
    std::string title;
    std::string iconName, phaseIconName;
    int questCount = 0;  ///< what 100 percent are
    List<int> phaseList; ///< the percentages of quests done that earn a reward, ascending
    Dictionary<int, List<Ref<Item>>> phaseRewardList;
    List<Ref<ActivityQuestSub>> activityQuestSubList;
    bool Notify = false; ///< its button in the lobby has a red dot
};
