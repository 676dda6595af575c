#pragma once
#include "game/worth/Attributes.h"

class GameTables;

/// The three parts of which power is the sum.
enum class PowerKind { ATK, DEF, HEAL };

inline constexpr PowerKind everyPowerKind[] = {PowerKind::ATK, PowerKind::DEF, PowerKind::HEAL};

/// The same attributes with what the four main ones give added to the derived ones. Armour and magic resistance lose
/// their fractions.
template<int perPoint> AttributeSums<perPoint> WithDerived(AttributeSums<perPoint> base);
/// Armour and magic resistance with their fractions.
float ExactArmor(const AttributePoints& base);
float ExactMagicResistance(const AttributePoints& base);

/// One cell of the table "HeroPower", divided by what it counts for.
float PowerRate(GameTables& tables, std::string_view kind, std::string_view column);

/// What a point of each attribute is worth, and the ways in which attributes are valued.
///
/// Only thirteen derived attributes carry power, so a hero's main attribute has no say. The sums are taken in single
/// precision, and their order decides on which side of a whole number some of them end.
class PowerRates {
public:
    /// Those of the table "HeroPower".
    static const PowerRates& Of(GameTables& tables);
    /// The kind that the table calls "ATK", "DEF" or "HEAL". Any other key raises a `Fault`.
    static PowerKind KindOf(std::string_view key);

    /// A hero's own power. `base` holds its main attributes and the base values of the derived ones, `bonus` what is
    /// added to the derived ones afterwards. Negative values take power away.
    float OfHero(PowerKind kind, const AttributePoints& base, const AttributePoints& bonus) const;
    /// An item's power, from attributes that have been through `WithDerived`.
    float OfItem(PowerKind kind, const AttributeHundredths& derived) const;
    /// All three kinds of an item's power, each without its fraction.
    int OfItem(const AttributeHundredths& derived) const;
    /// All three kinds of a bonus, from attributes that have been through `WithDerived`. Negative values don't count.
    float OfBonus(const AttributePoints& derived) const;
    /// All three kinds of a list of hundredths, each without its fraction. Only what is listed counts: what the main
    /// attributes give to others is lost.
    int OfList(const AttributeMap& derived) const;
    /// A skill's power. Only full steps of levels count.
    static int OfSkill(int level, int levelsPerStep, int powerPerStep) {
        return levelsPerStep == 0 ? 0 : powerPerStep * (level / levelsPerStep);
    }

private:
    float Rate(PowerKind kind, ItemAttribute attribute) const {
        return rates[static_cast<int>(kind)][static_cast<int>(attribute)];
    }

    float rates[std::size(everyPowerKind)][static_cast<int>(ItemAttribute::Max)] = {};
};
