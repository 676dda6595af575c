#include "game/worth/Gear.h"

#include "game/data/table/GameTables.h"
#include "game/rules/Enhancing.h"
#include "game/rules/ItemId.h"
#include "game/worth/PowerRates.h"
#include "game/worth/TableMemo.h"

namespace {

constexpr std::pair<ItemAttribute, const char*> equipmentColumns[] = {
    {ItemAttribute::Str, "ItemDataGrowSTR"},
    {ItemAttribute::Dex, "ItemDataGrowDEX"},
    {ItemAttribute::Int, "ItemDataGrowINT"},
    {ItemAttribute::Vit, "ItemDataVITSTR"},
    {ItemAttribute::AD, "ItemAttrAD"},
    {ItemAttribute::AD_Penetrate, "ItemAttrArP"},
    {ItemAttribute::AD_Crit_Damage, "ItemAttrADCriD"},
    {ItemAttribute::AD_Life_Steal, "ItemAttrADLifeSteal"},
    {ItemAttribute::AP, "ItemAttrAP"},
    {ItemAttribute::AP_Penetrate, "ItemAttrMP"},
    {ItemAttribute::AP_Life_Steal, "ItemAttrAPLifeSteal"},
    {ItemAttribute::AP_Crit_Damage, "ItemAttrAPCriD"},
    {ItemAttribute::Crit, "ItemAttrCri"},
    {ItemAttribute::AS, "ItemAttrAS"},
    {ItemAttribute::AR, "ItemAttrAR"},
    {ItemAttribute::MR, "ItemAttrMR"},
    {ItemAttribute::RR, "ItemAttrRR"},
    {ItemAttribute::HP, "ItemAttrHP"},
    {ItemAttribute::MP, "ItemAttrMana"},
    {ItemAttribute::HP_Restore, "ItemAttrHPR"},
    {ItemAttribute::MP_Restore, "ItemAttrManaR"},
    {ItemAttribute::CD_Reduce, "ItemAttrCDR"},
    {ItemAttribute::R_HP_Per_Kill, "ItemAttrKillHPR"},
    {ItemAttribute::R_MP_Per_Kill, "ItemAttrKillManaR"},
    {ItemAttribute::Buff_Heal, "ItemAttrBH"},
    {ItemAttribute::Cost_Reduce, "ItemAttrCostDown"},
    {ItemAttribute::CR, "ItemAttrCR"},
};

AttributeHundredths OfEnchanting(GameTables& tables, int id) {
    static TableMemo<AttributeHundredths> memo;
    return memo.Get(tables.mEnchantingTable, {id}, [&] {
        AttributeHundredths sums;
        for (int n = 0; n < static_cast<int>(ItemAttribute::Max); ++n)
            sums[static_cast<ItemAttribute>(n)] =
                std::max(0, tables.mEnchantingTable.GetValue(id, concat("Attr", n), 0));
        return sums;
    });
}

/// What a suit's row says of its gold suit.
struct GoldSuit {
    static GoldSuit Of(GameTables& tables, int suit) {
        static TableMemo<GoldSuit> memo;
        return memo.Get(tables.mSuitGroupTable, {suit}, [&] {
            constexpr int suitSize = 6;
            GoldSuit read;
            const TableRow row = suit != 0 ? tables.mSuitGroupTable.Row(suit) : TableRow();
            if (row.Get("SuitEffectGold", 0) == 0) return read;
            read.power = row.Get("SuitPowerGold", 0);
            for (int n = 1; n <= suitSize; ++n)
                if (const int member = row.Get(concat("SuitMemberGold", n), 0); member > 0) read.members.add(member);
            return read;
        });
    }

    /// Empty for a suit without one.
    List<int> members;
    int power = 0;
};

int SuitOf(GameTables& tables, int tableID) { return tables.mEquipTypeTable.GetValue(tableID, "SuitGroup", 0); }

} // namespace

Gear Gear::Of(GameTables& tables, const ItemId& id) {
    const TableRow item = tables.mItemTable.Row(id.tableID);
    const bool hasOwnRank = item.Get("Item_Type", ItemType::None) == ItemType::NewEquip;
    return {.tableID = id.tableID,
            .rank = hasOwnRank ? id.PieceRank() : item.Get("Item_Rank", 1),
            .enhanceLevel = id.enhanceLevel,
            .enchantings = id.enchantings,
            .isPiece = item.Get("EquipType", 0) > 0};
}

Gear Gear::Of(GameTables& tables, int tableID) {
    if (tables.mItemTable.GetValue(tableID, "EquipType", 0) <= 0) return {.tableID = tableID};
    return Of(tables, ItemId{.tableID = tableID});
}

AttributeHundredths Gear::OfLevel(GameTables& tables, int tableID, int level) {
    static TableMemo<AttributeHundredths> memo;
    return memo.Get(tables.mEquipmentTable, {tableID, level}, [&] {
        const TableRow row = tables.mEquipmentTable.Row(tableID, level);
        AttributeHundredths sums;
        for (const auto& [attribute, column] : equipmentColumns) sums[attribute] = std::max(row.Get(column, 0), 0);
        return sums;
    });
}

AttributeHundredths Gear::OfEnchantings(GameTables& tables) const {
    AttributeHundredths sums;
    for (const int id : enchantings)
        if (id != 0) sums += OfEnchanting(tables, id);
    return sums;
}

Gear::TypeAttributes Gear::OfType(GameTables& tables) const {
    static TableMemo<TypeAttributes> memo;
    if (!isPiece) return {};
    return memo.Get(tables.mEquipTypeTable, {tableID, rank}, [&] {
        const TableRow row = tables.mEquipTypeTable.Row(tableID);
        const auto read = [&](int n) -> TypeAttribute {
            const ItemAttribute attribute = row.Get(concat("Attr", n), ItemAttribute::None);
            if (attribute == ItemAttribute::None) return {};
            return {attribute, row.Get(concat("Base", rank, "Attr", n), 0),
                    row.Get(concat("Rank", rank, "Attr", n), 0)};
        };
        return TypeAttributes{read(1), read(2)};
    });
}

template<class Target> void Gear::AddOfType(GameTables& tables, Target& target) const {
    for (const auto& [attribute, base, perEnhanceLevel] : OfType(tables))
        if (attribute != ItemAttribute::None) target[attribute] += base + enhanceLevel * perEnhanceLevel;
}
template void Gear::AddOfType(GameTables&, AttributeMap&) const;
template void Gear::AddOfType(GameTables&, AttributeHundredths&) const;

template<class Target> void Gear::AddAll(GameTables& tables, int level, Target& target) const {
    OfLevel(tables, tableID, level).AddPositiveTo(target);
    if (isPiece) OfEnchantings(tables).AddPositiveTo(target);
    AddOfType(tables, target);
}
template void Gear::AddAll(GameTables&, int, AttributeMap&) const;
template void Gear::AddAll(GameTables&, int, AttributeHundredths&) const;

AttributeHundredths Gear::Sums(GameTables& tables, int level) const {
    AttributeHundredths sums;
    AddAll(tables, level, sums);
    return sums;
}

Gear::EnchantingSkill Gear::SkillOfEnchantings(GameTables& tables) const {
    EnchantingSkill found;
    if (enchantings == std::array{0, 0, 0}) return found;
    List<int> groups;
    int levels = 0;
    for (const int id : enchantings) {
        groups.add(tables.mEnchantingTable.GetValue(id, "GroupID", 0));
        levels += tables.mEnchantingTable.GetValue(id, "Level", 0);
    }
    // The last row that matches holds.
    for (const int key : tables.mEnchantingSkillTable.GetIDList()) {
        if (!SkillKeyAccepts(key, groups)) continue;
        for (const TableRow& row : tables.mEnchantingSkillTable.GetDataList(key))
            if (levels >= row.Get("NeedLevelLow", 0) && levels < row.Get("NeedLevelHigh", 0))
                found = {row.Get("SkillID", 0), row.Get("AddPower", 0)};
    }
    return found;
}

int Gear::Power(GameTables& tables) const {
    return PowerRates::Of(tables).OfItem(WithDerived(Sums(tables, enhanceLevel))) + SkillOfEnchantings(tables).power;
}

List<int> Suits::ReachedCells(GameTables& tables, const List<int>& worn, std::string_view columnStem) {
    // In the order in which the suits first appear.
    Dictionary<int, int> pieces;
    for (const int tableID : worn) ++pieces[SuitOf(tables, tableID)];
    List<int> cells;
    for (const auto& [suit, count] : pieces)
        if (const TableRow row = tables.mSuitGroupTable.Row(suit))
            for (int n = 1; n <= count; ++n)
                if (const int cell = row.Get(concat(columnStem, n), 0)) cells.add(cell);
    return cells;
}

Dictionary<int, int> Suits::GoldSuits(GameTables& tables, const List<int>& worn) {
    const auto isWorn = [&](int tableID) { return worn.contains(tableID); };
    Dictionary<int, int> complete;
    for (const int tableID : worn) {
        const int suit = SuitOf(tables, tableID);
        const GoldSuit gold = GoldSuit::Of(tables, suit);
        if (!gold.members.empty() && std::ranges::all_of(gold.members, isWorn)) complete.tryAdd(suit, gold.power);
    }
    return complete;
}

int Suits::Power(GameTables& tables, const List<int>& worn) {
    int power = 0;
    for (const int step : ReachedCells(tables, worn, "SuitPower")) power += step;
    for (const auto& [suit, goldPower] : GoldSuits(tables, worn)) power += goldPower;
    return power;
}
