#include "game/model/activities/LuckyGodManager.h"

#include "game/model/ModelRequest.h"
#include "game/session/ServerClock.h"

DESCRIBE(LuckyGodManager, ("private"), Playerdata, Schedules)

void LuckyGodManager::LoadData(const Completion& done) {
    Playerdata.clear();
    Schedules.clear();
    ModelRequest("activity/getluckgoddata").Send(this, &LuckyGodManager::Read, done);
}

void LuckyGodManager::Read(const CJsonValue& reply) {
    for (const auto& [id, member] : CJsonValue::Numbered(reply["schedules"])) {
        const CJsonValue entry = CJsonValue::CreateFromObject(member);
        Schedules[id] = {.activityid = entry.Get<int>("activityid"),
                         .groupid = entry.Get<int>("groupid"),
                         .starttime = ServerClock::ToServerTime(entry.Get<double>("starttime")),
                         .endtime = ServerClock::ToServerTime(entry.Get<double>("endtime"))};
    }
    for (const auto& [id, plays] : CJsonValue::NumberedIntegers(reply["playerData"])) Playerdata[id] = {id, plays};
}
