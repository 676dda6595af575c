#include "game/model/activities/ChargeActivity.h"

#include "game/model/activities/SentTexts.h"
#include "game/model/items/Item.h"
#include "game/model/items/SentItems.h"
#include "game/net/CJsonValue.h"
#include "game/rules/ActivityRules.h"
#include "game/session/ServerClock.h"

ChargeActivity::ChargeActivity(const CJsonValue& entry)
    : m_iIndex(entry.Get<int>("ChargeID")), m_iGroup(entry.Get<int>("Group")), m_iLimit(entry.Get<int>("Limit")),
      m_iMax(entry.Get<int>("Max")), m_iMaxCount(entry.Get<int>("Receive")), m_iCount(entry.Get<int>("Count")),
      m_iHeap(entry.Get<int>("Heap")), m_iHeapValue(entry.Get<int>("Value")),
      m_ItemList(SentItems::FromAttachments(CJsonValue(entry.Get("RewardList", "")))), m_iRate(entry.Get<int>("Rate")),
      m_iAmount(entry.Get<int>("Amount")), m_iType(entry.Get<int>("Type")),
      m_tStartTime(ServerClock::ToServerTime(entry.Get<double>("Start_Time"))),
      m_tEndTime(ServerClock::ToServerTime(entry.Get<double>("End_Time"))),
      m_sTip(SentTexts::InPlayersLanguage(entry, "Tip").value_or("")) {}

bool ChargeActivity::IsActive() const {
    const DateTime now = ServerClock::ServerTime();
    return m_tStartTime <= now && now < m_tEndTime;
}

void ChargeActivity::CountPurchase(int amount) {
    const ActivityRules::ChargeTerms terms{m_iLimit, m_iMax, m_iMaxCount, m_iHeap};
    const ActivityRules::ChargeCount after = terms.After({m_iCount, m_iHeapValue}, amount);
    m_iCount = after.count;
    m_iHeapValue = after.sum;
}
