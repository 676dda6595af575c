#include "game/data/CommonData.h"

namespace {

constexpr int staminaSubType = 2;

/// The item of the highest level from 1 to `level` that `counts`; else that of level 0.
template<class P> int BestPartItem(const Dictionary<int, int>* itemsByLevel, int level, P counts) {
    if (!itemsByLevel) return 0;
    int best = 0;
    for (const auto& [itemLevel, itemID] : *itemsByLevel)
        if (itemLevel > best && itemLevel <= level && counts(itemID)) best = itemLevel;
    return itemsByLevel->valueOr(best);
}

} // namespace

void CommonData::MakeItemAssociation() {
    m_StaminaItemList.clear();
    EquipIDList.clear();
    _GetCombineEquipment.clear();
    GetHeroItem.clear();
    _ItemPartLevel.clear();

    const int maxLevel = GetSettingInt("MaxLevel");
    for (const int id : mItemTable.GetIDList()) {
        const TableRow item = mItemTable.Row(id);
        const ItemType type = item.Get("Item_Type", ItemType::None);
        if (type == ItemType::Equip || type == ItemType::Rune) {
            for (int n = 1; const int material = item.Get(concat("Item_Combinematerial", n), 0); ++n)
                _GetCombineEquipment[material].add(id);
        } else if (type == ItemType::Consumables && item.Get("Item_SubType", 0) == staminaSubType) {
            m_StaminaItemList.add(id);
        } else if (type == ItemType::HeroCard) {
            GetHeroItem.tryAdd(item.Get("Item_ExtentionValue", 0), id);
        } else if (type == ItemType::NewEquip) {
            const int level = item.Get("Item_ItemLevel", 0);
            _ItemPartLevel[item.Get("EquipType", 0)].tryAdd(level, id);
            if (level <= maxLevel) EquipIDList.add(id);
        }
    }
    std::ranges::sort(m_StaminaItemList);
}

int CommonData::GetHeroBasePartItem(int part) const {
    const Dictionary<int, int>* itemsByLevel = _ItemPartLevel.find(part);
    return itemsByLevel ? itemsByLevel->at(std::ranges::min(itemsByLevel->keys())) : 0;
}

int CommonData::GetHeroPartItem(int part, int level) const {
    return BestPartItem(_ItemPartLevel.find(part), level, [](int) { return true; });
}
