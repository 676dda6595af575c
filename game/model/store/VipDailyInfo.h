#pragma once
#include "game/foundation/Engine.h"

/// A pack that pays a gift every day.
class VipDailyInfo : public Record {
public:
    VipDailyInfo(int id, int daysLeft, int takenToday)
        : m_iID(id), m_icanRewardtime(daysLeft), m_todayget(takenToday) {}

    int m_iID;
    int m_icanRewardtime; ///< days left
    int m_todayget;       ///< 0 while today's gift waits
};
