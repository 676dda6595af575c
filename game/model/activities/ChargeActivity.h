#pragma once
#include "game/foundation/time/DateTime.h"

class CJsonValue;

/// An activity that counts the player's purchases during its period.
class ChargeActivity : public Record {
public:
    ChargeActivity() = default;
    explicit ChargeActivity(const CJsonValue& entry);

    bool IsActive() const;
    /// Moves the counters as the server will, so that they are right until its next reply.
    void CountPurchase(int amount);

    int m_iIndex = 0;
    int m_iLimit = 0; ///< the smallest purchase that counts
    int m_iMax = 0;   ///< the largest; 0 for any
    int m_iMaxCount = 0;
    int m_iCount = 0;
    int m_iHeap = 0; ///< purchases are summed, and each such step counts once; with 0, each purchase does
    int m_iHeapValue = 0;
    DateTime m_tStartTime; ///< on the server's calendar
    DateTime m_tEndTime;
};
