#include "game/data/CommonData.h"
#include "game/model/heroes/PowerRates.h"
#include "game/model/heroes/TableMemo.h"
#include "game/model/items/Item.h"

namespace {

/// One of the two attributes that a piece has by its equip type.
struct EquipTypeAttribute {
    ItemAttribute attribute = ItemAttribute::None;
    int base = 0;
    int perEnhanceLevel = 0;
};
using EquipTypeAttributes = std::array<EquipTypeAttribute, 2>;

EquipTypeAttributes EquipTypeAttributesOf(const Item& item) {
    static TableMemo<EquipTypeAttributes> memo;
    if (item.iNewEquipType <= 0) return {};
    auto& table = TheTables().mEquipTypeTable;
    return memo.Get(table, {item.tableID, item.iRank}, [&] {
        const TableRow row = table.Row(item.tableID);
        const auto read = [&](int n) -> EquipTypeAttribute {
            const ItemAttribute attribute = row.Get(concat("Attr", n), ItemAttribute::None);
            if (attribute == ItemAttribute::None) return {};
            return {attribute, row.Get(concat("Base", item.iRank, "Attr", n), 0),
                    row.Get(concat("Rank", item.iRank, "Attr", n), 0)};
        };
        return EquipTypeAttributes{read(1), read(2)};
    });
}

AttributeHundredths LevelAttributes(int tableID, int level) {
    static TableMemo<AttributeHundredths> memo;
    CommonData& tables = TheTables();
    return memo.Get(tables.mEquipmentTable, {tableID, level},
                    [&] { return AttributeHundredths(tables.GetItemAttr(tableID, level)); });
}

AttributeHundredths EnchantingAttributes(int id) {
    static TableMemo<AttributeHundredths> memo;
    auto& table = TheTables().mEnchantingTable;
    return memo.Get(table, {id}, [&] {
        AttributeHundredths sums;
        for (int n = 0; n < static_cast<int>(ItemAttribute::Max); ++n)
            sums[static_cast<ItemAttribute>(n)] = std::max(0, table.GetValue(id, concat("Attr", n), 0));
        return sums;
    });
}

/// The last six of a key's eight digits are three groups that the piece must all have. 00 is any, but not all three.
bool SkillKeyAccepts(int key, const List<int>& groups) {
    const int wanted[] = {key / 10'000 % 100, key / 100 % 100, key % 100};
    return key % 1'000'000 != 0 &&
           std::ranges::all_of(wanted, [&](int group) { return group == 0 || groups.contains(group); });
}

int ItemPowerOfKind(PowerKind kind, const AttributeHundredths& attributes) {
    return truncateToInt(PowerRates::FromTable().OfItem(kind, WithDerived(attributes)));
}

} // namespace

int Item::EnchancePercent() const { return TheTables().mEnchance.GetValue(iBonus + 1, "probability", 0); }

int Item::MaxEnchanceLevel() { return TheTables().mEnchance.Count(); }

bool Item::IsHaveEnchanting() const {
    return Enchantings() != std::array{0, 0, 0} && TheTables().IsVersionEnable(VersionControl::Enchanting);
}

void Item::SetEnchanting4() {
    enchantingSkill = enchantingSkillPower = 0;
    if (Enchantings() == std::array{0, 0, 0}) return;

    CommonData& tables = TheTables();
    List<int> groups;
    int levels = 0;
    for (const int id : Enchantings()) {
        groups.add(tables.mEnchantingTable.GetValue(id, "GroupID", 0));
        levels += tables.mEnchantingTable.GetValue(id, "Level", 0);
    }
    // The last row that matches holds.
    for (const int key : tables.mEnchantingSkillTable.GetIDList()) {
        if (!SkillKeyAccepts(key, groups)) continue;
        for (const TableRow& row : tables.mEnchantingSkillTable.GetDataList(key)) {
            if (levels < row.Get("NeedLevelLow", 0) || levels >= row.Get("NeedLevelHigh", 0)) continue;
            enchantingSkill = row.Get("SkillID", 0);
            enchantingSkillPower = row.Get("AddPower", 0);
        }
    }
}

template<class Target> void Item::AddEnchantingAttr(Target& target) const {
    AttributeHundredths sums;
    for (const int id : Enchantings())
        if (id != 0) sums += EnchantingAttributes(id);
    sums.AddPositiveTo(target);
}

template<class Target> void Item::AddEquipTypeAttr(Target& target) const {
    for (const auto& [attribute, base, perEnhanceLevel] : EquipTypeAttributesOf(*this))
        if (attribute != ItemAttribute::None) target[attribute] += base + iBonus * perEnhanceLevel;
}

template<class Target> Target Item::AllAttr(int level) const {
    Target all;
    LevelAttributes(tableID, level).AddPositiveTo(all);
    if (iNewEquipType > 0) AddEnchantingAttr(all);
    AddEquipTypeAttr(all);
    return all;
}

AttributeMap Item::GetAttr(int level) const { return AllAttr<AttributeMap>(level); }
AttributeHundredths Item::GetAttrSums(int level) const { return AllAttr<AttributeHundredths>(level); }

AttributeHundredths Item::GetBareAttr(int tableID, int level) {
    if (TheTables().mItemTable.GetValue(tableID, "EquipType", 0) > 0) return Item(tableID).GetAttrSums(level);
    return LevelAttributes(tableID, level);
}

AttributeMap Item::GetAttrOnlyEquiping(int level) const {
    AttributeMap attributes;
    LevelAttributes(tableID, level).AddPositiveTo(attributes);
    AddEquipTypeAttr(attributes);
    return attributes;
}

AttributeMap Item::GetOnlyEnchantingAttr() const {
    AttributeMap attributes;
    AddEnchantingAttr(attributes);
    return attributes;
}

AttributeMap Item::GetEnchanceAttr(int level) const {
    if (level <= 0) return {};
    const AttributeHundredths base = GetAttrSums(0);
    AttributeMap gains = GetAttr(level);
    for (auto& [attribute, value] : gains) value -= base[attribute];
    return gains;
}

AttributeMap Item::GetAttrMinorMax(int enchance, bool ismin) {
    Dictionary<int, AttributeMap>& kept = ismin ? MinAttr : MaxAttr;
    if (const AttributeMap* known = kept.find(enchance); known && !known->empty()) return *known;

    const int percent = enchance >= 1 ? TheTables().mEnchance.GetValue(enchance, "attr", 0) : 0;
    if (enchance >= 1 && percent == 0) return {};
    AttributeMap raised = GetAttr(1);
    for (auto& [attribute, value] : raised) value = roundHalfToEven((percent * 0.01 + 1) * value);
    return kept[enchance] = raised;
}

int Item::originAttr(int index) const { return EquipTypeAttributesOf(*this).at(index).base; }
int Item::bonusAttr(int index) const { return iBonus * EquipTypeAttributesOf(*this).at(index).perEnhanceLevel; }

float Item::CalculatePowerByKey(const AttributeMap& dict, std::string_view key) {
    return PowerRates::FromTable().OfItem(PowerRates::KindOf(key), WithDerived(AttributeHundredths(dict)));
}

int Item::GetATKValue(std::optional<int> level) const {
    return ItemPowerOfKind(PowerKind::ATK, GetAttrSums(level.value_or(iBonus)));
}

int Item::GetDEFValue(std::optional<int> level) const {
    return ItemPowerOfKind(PowerKind::DEF, GetAttrSums(level.value_or(iBonus)));
}

int Item::GetHEALValue(std::optional<int> level) const {
    return ItemPowerOfKind(PowerKind::HEAL, GetAttrSums(level.value_or(iBonus)));
}

int Item::GetPowerValue(std::optional<int> level) const {
    return PowerRates::FromTable().OfItem(WithDerived(GetAttrSums(level.value_or(iBonus))));
}

int Item::GetEnchancePower(int level) const {
    return PowerRates::FromTable().OfItem(WithDerived(AttributeHundredths(GetEnchanceAttr(level))));
}
