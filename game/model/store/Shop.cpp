#include "game/model/store/Shop.h"

#include "game/data/CommonData.h"
#include "game/rules/ShopRefresh.h"

Shop::Shop(int shopID) : ShopID(shopID), refresh_time(ShopRefreshMinutes(TheTables().mShopSettingTable, shopID)) {}
