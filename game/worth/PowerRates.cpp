#include "game/worth/PowerRates.h"

#include "game/data/table/GameTables.h"
#include "game/rules/CalculateAttr.h"
#include "game/worth/PowerKeys.h"

namespace {

constexpr const char* powerKindKeys[] = {"ATK", "DEF", "HEAL"};

template<class Sums> float ArmorOf(const Sums& base) {
    using enum ItemAttribute;
    return CalculateAttr::CalculateAR(base[AR], base[Str], base[Int], base[Vit], base[Dex]);
}

template<class Sums> float MagicResistanceOf(const Sums& base) {
    using enum ItemAttribute;
    return CalculateAttr::CalculateMR(base[MR], base[Int], base[Str], base[Dex]);
}

} // namespace

template<int perPoint> AttributeSums<perPoint> WithDerived(AttributeSums<perPoint> base) {
    using enum ItemAttribute;
    const int STR = base[Str], AGI = base[Dex], INT = base[Int], VIT = base[Vit];
    base[HP] = CalculateAttr::CalculateHP(base[HP], EMainAttr::None, STR, VIT, AGI, INT);
    base[AD] = CalculateAttr::CalculateAD(base[AD], EMainAttr::None, STR, INT, AGI, VIT);
    base[AP] = CalculateAttr::CalculateAP(base[AP], EMainAttr::None, STR, INT, AGI, VIT);
    base[AR] = truncateToInt(ArmorOf(base));
    base[MR] = truncateToInt(MagicResistanceOf(base));
    base[AD_Penetrate] = CalculateAttr::CalculateARP(base[AD_Penetrate], AGI, STR, VIT);
    base[AP_Penetrate] = CalculateAttr::CalculateMRP(base[AP_Penetrate], AGI, INT, VIT);
    base[Crit] = CalculateAttr::CalculateCRI(base[Crit], INT, AGI);
    base[CR] = CalculateAttr::CalculateCR(base[CR], STR, INT, AGI, VIT);
    return base;
}
template AttributePoints WithDerived(AttributePoints);
template AttributeHundredths WithDerived(AttributeHundredths);

float ExactArmor(const AttributePoints& base) { return ArmorOf(base); }
float ExactMagicResistance(const AttributePoints& base) { return MagicResistanceOf(base); }

float PowerRate(GameTables& tables, std::string_view kind, std::string_view column) {
    const TableRow divisors = tables.mHeroPowerTable.Row("Per");
    const float divisor = divisors.Get(column, 1.f);
    if (divisor == 0) divisors.ReportCell(column, "a divisor");
    return divisor == 0 ? 0 : tables.mHeroPowerTable.GetValue(kind, column, 0.f) / divisor;
}

const PowerRates& PowerRates::Of(GameTables& tables) {
    static DerivedFromTable<PowerRates> kept;
    return kept.Get(tables.mHeroPowerTable, [&](PowerRates& read) {
        for (std::size_t kind = 0; kind < std::size(powerKindKeys); ++kind)
            for (const auto& [attribute, label] : powerKeys)
                read.rates[kind][static_cast<int>(attribute)] = PowerRate(tables, powerKindKeys[kind], label);
    });
}

PowerKind PowerRates::KindOf(std::string_view key) {
    for (const PowerKind kind : everyPowerKind)
        if (key == powerKindKeys[static_cast<int>(kind)]) return kind;
    throw Fault(concat("There is no power of the kind \"", key, "\"."));
}

float PowerRates::OfHero(PowerKind kind, const AttributePoints& base, const AttributePoints& bonus) const {
    using enum ItemAttribute;
    const AttributePoints total = WithDerived(base) + bonus;
    float power = 0;
    for (const auto& [attribute, label] : powerKeys) {
        const float value = attribute == AR   ? ExactArmor(base) + bonus.InPoints(AR)
                            : attribute == MR ? ExactMagicResistance(base) + bonus.InPoints(MR)
                                              : total.InPoints(attribute);
        power += value * Rate(kind, attribute);
    }
    return power;
}

float PowerRates::OfItem(PowerKind kind, const AttributeHundredths& derived) const {
    using enum ItemAttribute;
    float power = 0;
    for (const ItemAttribute attribute : {HP, AD, AP, AR, MR, AD_Penetrate, AP_Penetrate, Crit, CR, AD_Crit_Damage,
                                          AP_Crit_Damage, HP_Restore, MP_Restore})
        power += derived.InPoints(attribute) * Rate(kind, attribute);
    return power;
}

int PowerRates::OfItem(const AttributeHundredths& derived) const {
    int power = 0;
    for (const PowerKind kind : everyPowerKind) power += truncateToInt(OfItem(kind, derived));
    return power;
}

float PowerRates::OfBonus(const AttributePoints& derived) const {
    float power = 0;
    for (const auto& [attribute, label] : powerKeys) {
        if (derived[attribute] < 1) continue;
        float ofAttribute = 0;
        for (const PowerKind kind : everyPowerKind) ofAttribute += derived.InPoints(attribute) * Rate(kind, attribute);
        power += ofAttribute;
    }
    return power;
}

int PowerRates::OfList(const AttributeMap& derived) const {
    int power = 0;
    for (const PowerKind kind : everyPowerKind) {
        float ofKind = 0;
        for (const auto& [attribute, label] : powerKeys)
            if (const int* hundredths = derived.find(attribute)) ofKind += *hundredths / 100.f * Rate(kind, attribute);
        power += truncateToInt(ofKind);
    }
    return power;
}
