#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"
#include "game/rules/ActivityRules.h"

class ChargeActivity;
class CJsonValue;
class Item;

/// A bonus or event that the server runs for a time.
class Activity : public Record {
public:
    Activity() = default;
    explicit Activity(const CJsonValue& entry);

    bool IsActive() const;
    /// Negative once it has ended; 0 for one that always runs.
    int EndSeconds() const;

    int m_iIndex = 0; ///< groups name their activities by it
    int m_iID = 0;
    bool m_bAlways = false;
    DateTime m_tStartTime; ///< on the server's calendar
    DateTime m_tEndTime;
    int m_iType = 0; ///< an `ActivityList::ActivityType`; the three below depend on it
    int m_iParam = 0;
    int m_iParam2 = 0;
    int m_iValue = 0;
    List<Ref<Item>> m_RewardList;
};

/// Several activities that the window shows as one.
class ActivityGroup : public Record {
public:
    explicit ActivityGroup(const CJsonValue& entry);

    std::string m_sIcon, m_sTitle, m_sContent;
    DateTime m_tStartTime; ///< on the server's calendar
    DateTime m_tEndTime;
};

/// An entry of the activity window. It links what it shows, unless that is a group.
class ActivityInfo : public Record {
public:
    std::string Title, Icon, Content;
    DateTime StartTime, EndTime; ///< in the device's time zone; the earliest date for one that always runs
    bool IsGroup = false;
    Ref<Activity> activity;
    Ref<ChargeActivity> chargeActivity;
};

/// The server's activities, running and coming: bonuses, discounts, milestones, festivals, shops and purchase bonuses.
///
/// The login and each new day load them. Whether one runs is worked out at the moment of asking, by the server's clock.
class ActivityList : public Record, public ActivityKinds {
public:
    /// How "%Value" of a description is filled.
    enum class contentType { Discount = 1, Quality_UP, Increase };

    /// A list that the reply leaves out stays as it is. `done` runs once the activities' shops are loaded as well.
    void LoadActivity(const Completion& done);

    /// The running activities that match; 0 matches anything.
    List<Ref<Activity>> GetActivityList(int type, int param, int param2) const;
    bool IsAnyActivityActive(int type, int param, int param2) const {
        return !GetActivityList(type, param, param2).empty();
    }
    bool IsActivityActive(int id) const { return GetActivityByID(id) != nullptr; }
    /// None unless it runs.
    Ref<Activity> GetActivityByID(int id) const;
    /// Running or not.
    Ref<ChargeActivity> GetChargeActivityByID(int index) const;
    /// Of those that run, without the offer for the first purchase.
    int getChargeActiviyCount() const;
    /// Whether an activity opens a cave's stage or level.
    bool IsActivityStageOpen(int stageID) const;

    // What a price is multiplied by: 1 without a discount.
    float GetShopDiscount(int shopID) const;
    float GetEnchanceDiscount(int param2) const;
    /// At least 1.
    float GetFreeStaminaRate() const;
    /// 0 without an activity.
    float GetGuildCoinRate() const;

    // The entries of the activity window (ActivityEntries.cpp)

    /// Rebuilds them; what has ended is left out.
    void setActivityInfo();
    static std::string getContent(const Activity& activity, const std::string& text);
    static std::string pathContent(contentType type, const std::string& text, int value);

    List<Ref<Activity>> m_listActivity; ///< these get no entries
    List<Ref<Activity>> m_listDBActivity;
    List<Ref<ChargeActivity>> m_listChargeActivity;
    List<Ref<ActivityGroup>> m_listActivityGroup;
    List<int> m_listActivityIndex, m_listChargeIndex; ///< what is shown only through a group
    List<Ref<ActivityInfo>> m_ActivityInfoList;
    /// The "Title" and "Content" of each group of purchase bonuses.
    Dictionary<int, Dictionary<std::string, std::string>> m_dictChargeGroup;
    Event<void()> onLoaded;

private:
    void Read(const CJsonValue& reply);
    void ReadChargeGroups(const CJsonValue& reply);
    void ReadGroups(const CJsonValue& reply);
    List<int> RunningValues(const ActivityRules::Filter& filter) const;
    /// None when it has ended.
    Ref<ActivityInfo> AddEntry(DateTime start, DateTime end);
    void AddEntry(const Ref<ChargeActivity>& offer);
    void AddEntry(const Ref<Activity>& activity);
};
