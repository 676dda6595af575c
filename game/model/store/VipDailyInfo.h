#pragma once
#include "game/foundation/Engine.h"

/// A pack that pays a gift every day.
class VipDailyInfo : public Record {
public:
    VipDailyInfo(int id, int daysLeft, int takenToday)
        : m_iVipID(id), m_icanRewardtime(daysLeft), m_todayget(takenToday) {}

    /// What a pack pays each day, as amounts by item id.
    static Dictionary<int, int> RewardList(int id);

    bool CanRewardNow() const { return m_todayget == 0; }
    int CanRewardDay() const { return m_icanRewardtime; }

    int m_iVipID;
    int m_icanRewardtime; ///< days left
    int m_todayget;       ///< 0 while today's gift waits
};
