#include "game/data/CommonData.h"

void CommonData::MakeHeroCanUse() {
    constexpr int equipmentSlots = 6;
    const auto isBaseHero = [this](int heroID) { return mHeroTable.GetValue(heroID, "HeroDataMainID", -1) == heroID; };
    const auto addUser = [this](int itemID, int heroID, int rank) {
        const int entry = heroID * 100 + rank;
        if (itemID != 0 && !_GetHeroCanUse[itemID].contains(entry)) _GetHeroCanUse[itemID].add(entry);
    };

    _GetHeroCanUse.clear();
    for (const int heroID : mHeroEquipmentTable.GetIDList()) {
        if (!isBaseHero(heroID)) continue;
        for (const int rank : mHeroEquipmentTable.GetID2List(heroID)) {
            const TableRow slots = mHeroEquipmentTable.Row(heroID, rank);
            for (int slot = 1; slot <= equipmentSlots; ++slot)
                addUser(slots.Get(concat("HeroEQItemID_", slot), 0), heroID, rank);
        }
    }
    for (const int heroID : mHeroPartsTable.GetIDList()) {
        if (!isBaseHero(heroID)) continue;
        for (const std::string& part : mHeroPartsTable.GetLabelList())
            addUser(mHeroPartsTable.GetValue(heroID, part, 0), heroID, 1);
    }
}

std::string CommonData::HeroIDtoIcon(int heroID) { return mHeroTable.GetValue(heroID, "HeroDataCardIconName", ""); }
