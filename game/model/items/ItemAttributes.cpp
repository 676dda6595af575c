#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/worth/Gear.h"
#include "game/worth/PowerRates.h"

namespace {

int ItemPowerOfKind(PowerKind kind, const AttributeHundredths& attributes) {
    return truncateToInt(PowerRates::Of(TheTables()).OfItem(kind, WithDerived(attributes)));
}

} // namespace

int Item::EnchancePercent() const { return TheTables().mEnchance.GetValue(iBonus + 1, "probability", 0); }

int Item::MaxEnchanceLevel() { return TheTables().mEnchance.Count(); }

bool Item::IsHaveEnchanting() const {
    return Enchantings() != std::array{0, 0, 0} && TheTables().IsVersionEnable(VersionControl::Enchanting);
}

void Item::SetEnchanting4() {
    const auto [skill, power] = AsGear().SkillOfEnchantings(TheTables());
    enchantingSkill = skill;
    enchantingSkillPower = power;
}

Gear Item::AsGear() const { return {tableID, iRank, iBonus, Enchantings(), iNewEquipType > 0}; }

AttributeMap Item::GetAttr(int level) const {
    AttributeMap all;
    AsGear().AddAll(TheTables(), level, all);
    return all;
}

AttributeHundredths Item::GetAttrSums(int level) const { return AsGear().Sums(TheTables(), level); }

AttributeHundredths Item::GetBareAttr(int tableID, int level) {
    return Gear::Of(TheTables(), tableID).Sums(TheTables(), level);
}

AttributeMap Item::GetAttrOnlyEquiping(int level) const {
    AttributeMap attributes;
    Gear::OfLevel(TheTables(), tableID, level).AddPositiveTo(attributes);
    AsGear().AddOfType(TheTables(), attributes);
    return attributes;
}

AttributeMap Item::GetOnlyEnchantingAttr() const {
    AttributeMap attributes;
    AsGear().OfEnchantings(TheTables()).AddPositiveTo(attributes);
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

int Item::originAttr(int index) const { return AsGear().OfType(TheTables()).at(index).base; }
int Item::bonusAttr(int index) const { return iBonus * AsGear().OfType(TheTables()).at(index).perEnhanceLevel; }

float Item::CalculatePowerByKey(const AttributeMap& dict, std::string_view key) {
    return PowerRates::Of(TheTables()).OfItem(PowerRates::KindOf(key), WithDerived(AttributeHundredths(dict)));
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
    return PowerRates::Of(TheTables()).OfItem(WithDerived(GetAttrSums(level.value_or(iBonus))));
}

int Item::GetEnchancePower(int level) const {
    return PowerRates::Of(TheTables()).OfItem(WithDerived(AttributeHundredths(GetEnchanceAttr(level))));
}
