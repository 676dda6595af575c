#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;

/// The activities that are always there: the gifts for time spent online and for levels reached.
class StaticActivityQuest : public Record {
public:
    enum class StaticActivitySubType { None, OnlineGift, GrowGift, FreeStamina };

    void LoadStaticActivityQuest(const Completion& done);

    /// Counts the online time on, announces the next gift when it is reached, and answers today's seconds.
    double CountOnlineTime();
    void SaveOnlineTime();
    /// Takes up the count where it was saved, or at the last gift that was claimed.
    void GetOnlineTime();
    /// Begins the online gifts anew.
    void Reset();

    /// The claims, each with "Type", "Parma" and the target of the last step taken as "Value".
    Dictionary<StaticActivitySubType, ValueList> staticactivitylist;
    bool loadend = false;
    bool canupdate = false; ///< the next online gift has been announced
    int nextprocess = 0;    ///< the seconds that it takes
    double onlinetime = 0;  ///< seconds up to `comparetime`
    double difftime = 0;    ///< and since then
    DateTime comparetime;
    Action RefreshUI;

private:
    void Read(const CJsonValue& reply);
    int ClaimedOnlineSeconds() const;
    void GetNextProcess();
    void CountFrom(double seconds);
};
