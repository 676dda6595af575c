#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/Singleton.h"
#include "game/foundation/time/DateTime.h"
#include "game/rules/Currency.h"

class CJsonValue;

/// The plays that the player has made in a lucky-god activity.
struct LuckyGod {
    int activityid = 0;
    int amount = 0;
};

/// When a lucky-god activity runs, on the server's calendar.
struct LuckyGodSchedule {
    bool InActive() const;

    int activityid = 0;
    int groupid = 0;
    DateTime starttime;
    DateTime endtime;
};

/// The terms of one play.
class LuckyGodGroupData : public Record {
public:
    explicit LuckyGodGroupData(const CJsonValue& entry);

    int groupid;
    int useamount;
    int restrictionVIP;
    EMoney currencytype; ///< of the stake and of what comes back
    int returnmax, returnmin;
    int frequency;
};

/// How a play has ended; but for the first, these are the server's codes.
enum class LuckyGodResultType { succeeed, Unknow, notActivite, noTimesLayer, notEnoughVIP, notEnoughCoin };

/// The activities in which a stake comes back multiplied. Each has a few plays, with ever higher stakes.
class LuckyGodManager : public Singleton<LuckyGodManager> {
public:
    using PlayHandler = Callback<void(LuckyGodResultType result, int won)>;

    void LoadData(const Completion& done);

    bool HasActivite() const;
    /// One that runs, or else the first; 0 when there is none.
    int GetActivityid() const;
    std::optional<LuckyGodSchedule> GetSchedule(int activityid) const;
    int GetLockyGodTimes(int activityid) const { return Playerdata.valueOr(activityid).amount; }
    void SetLockyGodTimes(int activityid, int times) { Playerdata[activityid] = {activityid, times}; }
    /// None when no play is left.
    Ref<LuckyGodGroupData> GetNextGroupData(int activityid) const;

    /// Sets the balance, and then tells what was won; -1 when the server has said no. `onFailed` runs instead when the
    /// request has failed, which the player has been told.
    void Play(int activityid, const PlayHandler& callBack, const Action& onFailed = {});

    Dictionary<int, LuckyGod> Playerdata;
    Dictionary<int, LuckyGodSchedule> Schedules;
    Dictionary<int, Dictionary<int, Ref<LuckyGodGroupData>>> GroupDatas; ///< by group and play, from 1

private:
    static const Type description;

    void Read(const CJsonValue& reply);
    Result<> ReadPlay(const CJsonValue& reply, const PlayHandler& callBack);
};
