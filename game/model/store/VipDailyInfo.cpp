#include "game/model/store/VipDailyInfo.h"

#include "game/data/CommonData.h"

Dictionary<int, int> VipDailyInfo::RewardList(int id) {
    Dictionary<int, int> amounts;
    for (const TableRow& row : TheTables().mVIPGiftTable.GetDataList(id))
        amounts[row.Get("ItemID", 0)] += row.Get("Amount", 0);
    return amounts;
}
