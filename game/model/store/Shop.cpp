#include "game/model/store/Shop.h"

#include "game/data/CommonData.h"
#include "game/rules/ShopRefresh.h"

Shop::Shop(int shopID)
    : ShopID(shopID), refresh_time(ShopRefreshMinutes(CommonData::Instance()->mShopSettingTable, shopID)) {}
