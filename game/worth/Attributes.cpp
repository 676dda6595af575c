#include "game/worth/Attributes.h"

#include "game/data/table/TableRow.h"

#include <charconv>

namespace {

/// In the order of the attributes' numbers.
constexpr std::array<const char*, everyAttribute.size()> attributeCodes{
    "STR",  "DEX",         "INT",    "VIT", "AD",      "ArP",       "ADCriD", "ADLifeSteal", "AP",
    "MP",   "APLifeSteal", "APCriD", "Cri", "AS",      "AR",        "MR",     "RR",          "HP",
    "Mana", "HPR",         "ManaR",  "CDR", "KillHPR", "KillManaR", "BH",     "CostDown",    "CR"};

} // namespace

ItemAttribute AttributeOfCode(std::string_view code) {
    const auto found = std::ranges::find(attributeCodes, code);
    return found == attributeCodes.end() ? ItemAttribute::None : everyAttribute[found - attributeCodes.begin()];
}

std::string AttributeColumns::Label(ItemAttribute attribute) const {
    return concat(attribute <= ItemAttribute::Vit ? mainPrefix : otherPrefix,
                  attributeCodes.at(static_cast<int>(attribute) - 1));
}

template<class Sums> Sums AttributeColumns::Read(const TableRow& row) const {
    Sums sums;
    for (const ItemAttribute attribute : everyAttribute) sums[attribute] = row.Get(Label(attribute), 0);
    return sums;
}
template AttributePoints AttributeColumns::Read(const TableRow&) const;
template AttributeHundredths AttributeColumns::Read(const TableRow&) const;

void AddAttributes(const AttributeMap& source, AttributeMap& target) {
    for (const auto& [attribute, value] : source) target[attribute] += value;
}

std::string AttributeNumberText(float value) {
    char digits[32];
    return {digits, std::to_chars(digits, std::end(digits), value, std::chars_format::general, 7).ptr};
}
