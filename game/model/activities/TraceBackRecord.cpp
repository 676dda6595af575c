#include "game/model/activities/TraceBackRecord.h"

#include "game/model/ModelRequest.h"
#include "game/session/ServerClock.h"

void TraceBackRecord::LoadRecord(const Completion& done) {
    ModelRequest::Loader("player/tracebackrecord").Send(this, &TraceBackRecord::Read, done);
}

void TraceBackRecord::SetCanReceive(int kind, int rewardID) {
    int& state = m_Record[kind][rewardID];
    if (state == notYet) state = claimable;
}

int TraceBackRecord::EventDay(DateTime start, DateTime now, int resetHour) {
    const TimeSpan passed = ServerClock::GameDayOf(now, resetHour) - ServerClock::GameDayOf(start, resetHour);
    return std::max(1, passed.days() + 1);
}

void TraceBackRecord::Read(const CJsonValue& reply) {
    m_Record.clear();
    for (const CJsonValue& reward : reply.Entries())
        if (reward.ContainsAll({"Type", "QuestID", "Record"}))
            m_Record[reward.Get<int>("Type")][reward.Get<int>("QuestID")] = reward.Get<int>("Record");
}
