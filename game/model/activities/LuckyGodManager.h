#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/Singleton.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;

/// The plays that the player has made in a lucky-god activity.
struct LuckyGod {
    int activityid = 0;
    int amount = 0;
};

/// When a lucky-god activity runs, on the server's calendar.
struct LuckyGodSchedule {
    int activityid = 0;
    int groupid = 0;
    DateTime starttime;
    DateTime endtime;
};

/// The activities in which a stake comes back multiplied.
class LuckyGodManager : public Singleton<LuckyGodManager> {
public:
    void LoadData(const Completion& done);

    Dictionary<int, LuckyGod> Playerdata;
    Dictionary<int, LuckyGodSchedule> Schedules;

private:
    static const Type description;

    void Read(const CJsonValue& reply);
};
