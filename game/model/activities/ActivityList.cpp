#include "game/model/activities/ActivityList.h"

#include "game/model/ModelRequest.h"
#include "game/model/activities/ChargeActivity.h"
#include "game/session/ServerClock.h"

Activity::Activity(const CJsonValue& entry)
    : m_iIndex(entry.Get<int>("Index")), m_iID(entry.Get<int>("ActivityID")), m_bAlways(entry.Get<bool>("Always")),
      m_iType(entry.Get<int>("Type")), m_iParam(entry.Get<int>("Param")), m_iParam2(entry.Get<int>("Param2")),
      m_iValue(entry.Get<int>("Value")) {
    if (entry.Contains("Always")) return;
    m_tStartTime = ServerClock::ToServerTime(entry.Get<double>("StartTime"));
    m_tEndTime = ServerClock::ToServerTime(entry.Get<double>("EndTime"));
}

bool Activity::IsActive() const {
    const DateTime now = ServerClock::ServerTime();
    return m_bAlways || (m_tStartTime < now && now < m_tEndTime);
}

void ActivityList::LoadActivity(const Completion& done) {
    ModelRequest::Loader("activity/activityall").Send(this, &ActivityList::Read, done);
}

List<Ref<Activity>> ActivityList::GetActivityList(int type, int param, int param2) const {
    const auto matches = [](int wanted, int value) { return wanted == 0 || wanted == value; };
    List<Ref<Activity>> running = m_listActivity;
    running.append(m_listDBActivity);
    running.removeIf([&](const Ref<Activity>& activity) {
        return !(matches(type, activity->m_iType) && matches(param, activity->m_iParam) &&
                 matches(param2, activity->m_iParam2) && activity->IsActive());
    });
    return running;
}

void ActivityList::Read(const CJsonValue& reply) {
    if (reply.Contains("static")) m_listActivity = reply.Records<Activity>("static");
    if (reply.Contains("dynamic")) m_listDBActivity = reply.Records<Activity>("dynamic");
    if (reply.Contains("charge")) m_listChargeActivity = reply.Records<ChargeActivity>("charge");
}

bool ActivityList::HasListedActivity() const {
    const auto isListed = [](const Ref<Activity>& activity) {
        return activity->m_iType != ActivityShop && activity->m_iType != ChangeScene;
    };
    return !m_listChargeActivity.empty() || m_listDBActivity.findIf(isListed);
}
