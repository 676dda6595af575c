#pragma once
#include "game/data/table/KeyedViews.h"

// When a shop gets new goods. Both sides watch for it: the client to ask for them, the server to lay them out.

/// The refresh times of a shop of the table "ShopSetting", in minutes after midnight, ascending.
inline engine::List<int> ShopRefreshMinutes(GUtTableKey1<int>& shopTable, int shopID) {
    using namespace engine;
    constexpr int refreshColumns = 5;
    List<int> minutes;
    for (int column = 1; column <= refreshColumns; ++column) {
        const List<std::string> time = split(shopTable.GetValue(shopID, concat("AutoRefreshTime", column), ""), ":");
        if (time.size() >= 2 && parseInt(time[0]) && parseInt(time[1]))
            minutes.add(*parseInt(time[0]) * 60 + *parseInt(time[1]));
    }
    std::ranges::sort(minutes);
    return minutes;
}

/// Whether one of them has passed since the goods were laid out. The times are seconds on the server's calendar. After
/// more than a day any goods are due.
inline bool AreNewGoodsDue(const engine::List<int>& refreshMinutes, std::int64_t laidOut, std::int64_t now) {
    constexpr std::int64_t secondsPerDay = 86400;
    const auto refreshesUntil = [&refreshMinutes](std::int64_t time) {
        const auto hasPassed = [minute = time % secondsPerDay / 60](int refresh) { return refresh <= minute; };
        return time / secondsPerDay * refreshMinutes.size() + std::ranges::count_if(refreshMinutes, hasPassed);
    };
    return now / secondsPerDay - laidOut / secondsPerDay > 1 || refreshesUntil(now) > refreshesUntil(laidOut);
}
