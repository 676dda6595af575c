#include "game/model/pvp/SearchWait.h"

#include "game/data/CommonData.h"
#include "game/foundation/time/DateTime.h"

int SearchWaitTime() {
    constexpr int secondsWithoutRow = 60;
    const DateTime now = DateTime::now();
    GUtTableKey1<int>& waits = TheTables().mAramWaitTable;
    for (const int id : waits.GetIDList()) {
        const TableRow wait = waits.Row(id);
        if (wait.Get("Day", 0) == static_cast<int>(now.weekday()) && wait.Get("StartHour", 0) <= now.hour() &&
            now.hour() < wait.Get("EndHour", 0))
            return Random::shared().range(wait.Get("MinSec", 0), wait.Get("MaxSec", 0));
    }
    return secondsWithoutRow;
}
