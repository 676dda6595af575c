#include "game/model/heroes/Attributes.h"

#include "game/data/table/TableRow.h"

#include <charconv>

std::string AttributeColumns::Label(ItemAttribute attribute) const {
    static constexpr std::array<const char*, everyAttribute.size()> codes{
        "STR",  "DEX",         "INT",    "VIT", "AD",      "ArP",       "ADCriD", "ADLifeSteal", "AP",
        "MP",   "APLifeSteal", "APCriD", "Cri", "AS",      "AR",        "MR",     "RR",          "HP",
        "Mana", "HPR",         "ManaR",  "CDR", "KillHPR", "KillManaR", "BH",     "CostDown",    "CR"};
    return concat(attribute <= ItemAttribute::Vit ? mainPrefix : otherPrefix,
                  codes.at(static_cast<int>(attribute) - 1));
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
