#include "game/model/activities/ChargeActivity.h"

#include "game/net/CJsonValue.h"
#include "game/session/ServerClock.h"

ChargeActivity::ChargeActivity(const CJsonValue& entry)
    : m_iIndex(entry.Get<int>("ChargeID")), m_iLimit(entry.Get<int>("Limit")), m_iMax(entry.Get<int>("Max")),
      m_iMaxCount(entry.Get<int>("Receive")), m_iCount(entry.Get<int>("Count")), m_iHeap(entry.Get<int>("Heap")),
      m_iHeapValue(entry.Get<int>("Value")), m_tStartTime(ServerClock::ToServerTime(entry.Get<double>("Start_Time"))),
      m_tEndTime(ServerClock::ToServerTime(entry.Get<double>("End_Time"))) {}

bool ChargeActivity::IsActive() const {
    const DateTime now = ServerClock::ServerTime();
    return m_tStartTime <= now && now < m_tEndTime;
}

void ChargeActivity::CountPurchase(int amount) {
    const bool fits = amount >= m_iLimit && (m_iMax == 0 || amount <= m_iMax);
    if (!fits || m_iMaxCount < 1 || m_iCount >= m_iMaxCount) return;
    if (m_iHeap < 1) {
        ++m_iCount;
        return;
    }
    m_iHeapValue = truncateToInt(static_cast<double>(m_iHeapValue) + amount);
    if (const int steps = m_iHeapValue / m_iHeap; steps >= 1) m_iCount = std::min(steps, m_iMaxCount);
}
