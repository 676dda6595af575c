#include "game/data/CommonData.h"

int CommonData::SystemOpenLevel(std::string_view systemLabel) {
    return mSystemOpenLevelTable.GetValue(systemLabel, "Level", 0);
}

int CommonData::SystemOpenStage(std::string_view systemLabel) {
    return mSystemOpenLevelTable.GetValue(systemLabel, "Stage", 0);
}

std::string CommonData::GetShopSystemLabel(int id) {
    switch (id) {
    case 3: return "ARAM";
    case 4: return "PVP";
    case 5: return "Expedition";
    case 6: return "Guild";
    case 7: return "Gacha";
    default: return "Shop";
    }
}

List<std::string> CommonData::GetSystemOpen(int stageID) {
    List<std::string> opened;
    for (const std::string& label : mSystemOpenLevelTable.GetIDList()) {
        const TableRow system = mSystemOpenLevelTable.Row(label);
        if (stageID != 0 && system.Get("Stage", 0) == stageID && system.Get("ClearStageShow", 0) != 0 &&
            IsVersionEnable(system.Get("Version", "")))
            opened.add(label);
    }
    return opened;
}

Dictionary<std::string, int> CommonData::GetVIPContent(int vip) {
    const TableRow before = mVIPTable.Row(vip - 1), now = mVIPTable.Row(vip);
    Dictionary<std::string, int> changes;
    for (const std::string& service : mVIPTable.GetLabelList())
        if (const int value = now.Get(service, 0); value != before.Get(service, 0)) changes[service] = value;
    return changes;
}

void CommonData::MakeGuildGfit() {
    m_guildgift.clear();
    for (const int guildLevelID : mGuildLevelTable.GetIDList())
        for (const std::string& itemID : mTreasureListTable.GetValueList<std::string>(guildLevelID, "Drop_ItemID"))
            if (parseInteger(itemID) > 0) m_guildgift[itemID] = guildLevelID;
}

BuyMoneyData CommonData::GetBuyMoneyData(CurrencyType type, int times) {
    const TableRow purchase = mBuyMoneyTable.Row(static_cast<int>(type), times);
    return {type, purchase.Get("Amount", 0), purchase.Get("MoneyTypeCost", CurrencyType::None),
            purchase.Get("Cost", 0)};
}

int CommonData::GetTutorialInitButtonType(int levelID) const {
    const List<int> levelsAndTypes = GetSettingList("TutorialInitButtonType");
    for (int i = 0; i + 1 < levelsAndTypes.size(); i += 2)
        if (levelsAndTypes[i] == levelID) return levelsAndTypes[i + 1];
    return 0;
}
