#include "game/model/store/Shop.h"

#include "game/data/CommonData.h"

Shop::Shop(int shopID) : ShopID(shopID) {
    const TableRow row = CommonData::Instance()->mShopSettingTable.Row(shopID);
    for (int n = 1; n <= 5; ++n) {
        const List<std::string> time = split(row.Get(concat("AutoRefreshTime", n), ""), ":");
        if (time.size() == 2) refresh_time.add(parseInt(time[0]).value_or(0) * 60 + parseInt(time[1]).value_or(0));
    }
    std::ranges::sort(refresh_time);
}
