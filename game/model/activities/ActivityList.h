#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class ChargeActivity;
class CJsonValue;

/// A bonus or event that the server runs for a time.
class Activity : public Record {
public:
    Activity() = default;
    explicit Activity(const CJsonValue& entry);

    bool IsActive() const;

    int m_iIndex = 0;
    int m_iID = 0;
    bool m_bAlways = false;
    DateTime m_tStartTime; ///< on the server's calendar
    DateTime m_tEndTime;
    int m_iType = 0; ///< an `ActivityList::ActivityType`; the three below depend on it
    int m_iParam = 0;
    int m_iParam2 = 0;
    int m_iValue = 0;
};

/// The activities of the session.
class ActivityList : public Record {
public:
    enum ActivityType {
        Gacha = 1,
        BattleNormal,
        BattleElite,
        BattleCave,
        BattleExpedition,
        Store,
        PVP,
        Guild,
        Enchance,
        Stamina,
        Charge,
        LevelUP,
        PassStage,
        Festival = 16,
        ActivityShop,
        ChangeScene
    };

    /// A list that the reply leaves out stays as it is.
    void LoadActivity(const Completion& done);

    /// The running activities that match; 0 matches anything.
    List<Ref<Activity>> GetActivityList(int type, int param, int param2) const;
    bool IsAnyActivityActive(int type, int param, int param2) const {
        return !GetActivityList(type, param, param2).empty();
    }
    /// Whether the activity window has anything to list.
    bool HasListedActivity() const;

    List<Ref<Activity>> m_listActivity;
    List<Ref<Activity>> m_listDBActivity;
    List<Ref<ChargeActivity>> m_listChargeActivity;

private:
    void Read(const CJsonValue& reply);
};
