#include "game/model/activities/ActivityRanking.h"

#include "game/model/ModelRequest.h"
#include "game/session/ServerClock.h"

void ActivityRanking::LoadDataMain(const Completion& done) {
    ModelRequest::Loader("activity/getactivityranking").Send(this, &ActivityRanking::Read, done);
}

void ActivityRanking::Read(const CJsonValue& reply) {
    activityRankingRecord.clear();
    for (const CJsonValue& entry : reply.Entries("activity")) {
        const int id = entry.Get<int>("activityid");
        activityRankingRecord[id] = {.activityID = id,
                                     .title = entry.Get("title", ""),
                                     .content = entry.Get("content", ""),
                                     .startTime = ServerClock::ToServerTime(entry.Get<double>("starttime")),
                                     .endTime = ServerClock::ToServerTime(entry.Get<double>("endtime"))};
    }
    activityIDList = activityRankingRecord.keys();
}
