#pragma once
#include "game/data/table/KeyedViews.h"

/// When a shop of the table "ShopSetting" gets new goods, in minutes after midnight, ascending.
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
