#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;

/// The activities that are always there: gifts for time spent online today, the growth funds, and free stamina.
///
/// The first two are tabs of steps that are taken in order, so the target of the last step taken says all there is to
/// know about a tab. The online time is counted here alone, by the server's clock and not while the game is paused.
class StaticActivityQuest : public Record {
public:
    enum class StaticActivitySubType { None, OnlineGift, GrowGift, FreeStamina };
    enum class StaticActivityTargetType { None, OnlineTime, Level, FreeStamina };

    void LoadStaticActivityQuest(const Completion& done);

    // The steps. Before the first load none is open or taken.

    /// The player's present value: seconds online, the level, or 1 while free stamina waits.
    double GetProcessValue(StaticActivityTargetType kind) const;
    /// The target of the last step taken.
    int GetDBProcess(StaticActivityTargetType kind, int tab) const;
    /// The step with that target is the next to take.
    bool CheckProcess(StaticActivityTargetType kind, int earlierTarget, int target, int tab) const;
    /// The step with that target has been taken.
    bool GetTypeData(StaticActivitySubType activity, int tab, int target) const;
    /// The tab's growth fund has been bought.
    bool CheckGrowOpen(int tab) const;
    static bool IsAnyFundOnSale();

    // These take a step's reward and show it. `done` runs only after a success.
    void SetOnlineTime(int questID, const Action& done, int target);
    void SetGrowGift(int tab, int questID, const Action& done, int target);
    /// Takes all packs of free stamina that wait.
    static void TakeFreeStamina(const Completion& done);

    // The online time

    /// Counts it on, announces the next gift when it is reached, and answers today's seconds.
    double CountOnlineTime();
    void SaveOnlineTime();
    /// Takes up the count where it was saved today, or at the last gift that was claimed.
    void GetOnlineTime();
    /// Begins the online gifts anew.
    void Reset();
    void GetNextProcess();

    /// By activity and tab, the target of the last step taken. The online gift's tab is 0.
    Dictionary<StaticActivitySubType, Dictionary<int, int>> staticactivitylist;
    bool loadend = false;
    bool canupdate = false; ///< the next online gift has been announced
    int nextprocess = 0;    ///< the seconds that it takes
    double onlinetime = 0;  ///< seconds up to `comparetime`
    double difftime = 0;    ///< and since then
    DateTime comparetime;
    /// Runs when the next online gift is reached, and after the daily reset.
    Action RefreshUI;

private:
    void Read(const CJsonValue& reply);
    int Claimed(StaticActivitySubType activity, int tab = 0) const;
    Result<> ReadClaim(const CJsonValue& reply, StaticActivitySubType activity, int tab, int target);
    void CountFrom(double seconds);
};
