#pragma once
#include "game/foundation/time/DateTime.h"

class CJsonValue;
class Item;

/// An activity that counts the player's purchases during its period. The server grants its rewards.
class ChargeActivity : public Record {
public:
    ChargeActivity() = default;
    explicit ChargeActivity(const CJsonValue& entry);

    bool IsActive() const;
    /// Moves the counters as the server will, so that they are right until its next reply.
    void CountPurchase(int amount);

    int m_iIndex = 0;
    int m_iGroup = 0; ///< its tab among the store's purchase bonuses
    int m_iLimit = 0; ///< the smallest purchase that counts
    int m_iMax = 0;   ///< the largest; 0 for any
    int m_iMaxCount = 0;
    int m_iCount = 0;
    int m_iHeap = 0; ///< purchases are summed, and each such step counts once; with 0, each purchase does
    int m_iHeapValue = 0;
    List<Ref<Item>> m_ItemList;
    int m_iRate = 0; ///< a bonus in percent, given in place of the items
    int m_iAmount = 0;
    int m_iType = 0;       ///< `ActivityList::FirstCharge` for the offer for the first purchase
    DateTime m_tStartTime; ///< on the server's calendar
    DateTime m_tEndTime;
    std::string m_sTip;
};
