#pragma once
#include "tests/support/LobbyTest.h"

/// A `LobbyTest` on a known date with the calendar of activities on.
class QuestTest : public LobbyTest {
protected:
    static constexpr int hour = 3600, day = 24 * hour;
    /// Noon of Monday, 10 March 2031. The calendar's weekly, fortnightly and monthly rounds have begun that morning.
    static constexpr std::int64_t monday = 1'930'910'400;

    /// Puts a new player into the lobby at that time, after these orders.
    void begin(const List<std::string>& orders = {}, std::int64_t time = monday);
    /// Lets time pass on both sides, and the lobby notice a new day.
    void wait(int seconds);
    /// Taps the button, lets stamina recover before that request is answered, and takes the reward.
    void takeRewardWhileStaminaRecovers(std::string_view button, std::string_view request);
    /// Waits for the reward window, and closes it.
    void takeReward();
};
