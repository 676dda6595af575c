#include "game/worth/HeroBuild.h"

#include "game/data/table/GameTables.h"
#include "game/worth/TableMemo.h"

namespace {

/// What a level adds at a star, by main attribute.
std::array<float, std::size(mainAttributes)> GrowthPerLevel(GameTables& tables, int heroID, int star) {
    static TableMemo<std::array<float, std::size(mainAttributes)>> memo;
    return memo.Get(tables.mHeroStarGrowTable, {heroID, star}, [&] {
        const TableRow row = tables.mHeroStarGrowTable.Row(heroID, star);
        return std::array{row.Get("HeroDataGrowSTR", 0.f), row.Get("HeroDataGrowDEX", 0.f),
                          row.Get("HeroDataGrowINT", 0.f), row.Get("HeroDataGrowVIT", 0.f)};
    });
}

AttributePoints BaseAtRank(GameTables& tables, int heroID, int rank) {
    static TableMemo<AttributePoints> memo;
    return memo.Get(tables.mHeroAttributeTable, {heroID, rank}, [&] {
        return heroAttributeColumns.Read<AttributePoints>(tables.mHeroAttributeTable.Row(heroID, rank));
    });
}

int RankUpItem(GameTables& tables, int heroID, int rank, int slot) {
    return tables.mHeroEquipmentTable.GetValue(heroID, rank, concat("HeroEQItemID_", slot + 1), 0);
}

/// `worn` is what the pieces give.
AttributePoints FullWith(GameTables& tables, const HeroBuild& build, const AttributeHundredths& worn,
                         const AttributeHundredths& outside) {
    AttributePoints points = build.Grown(tables);
    const AttributePoints owned =
        build.OfRankSlots(tables) + worn.WholePoints() + build.OfWings(tables) + build.OfSkins(tables);
    for (const ItemAttribute attribute : mainAttributes) {
        const float given = outside.InPoints(attribute);
        points[attribute] += owned[attribute];
        points[attribute] += attribute == ItemAttribute::Dex ? roundHalfToEven(given) : truncateToInt(given);
    }
    return WithDerived(points);
}

} // namespace

AttributePoints HeroBuild::Grown(GameTables& tables) const {
    AttributePoints points = BaseAtRank(tables, heroID, rank);
    const auto perLevel = GrowthPerLevel(tables, heroID, star);
    for (std::size_t i = 0; i < perLevel.size(); ++i)
        points[mainAttributes[i]] += roundHalfAway(perLevel[i] * static_cast<float>(level));
    return points;
}

AttributePoints HeroBuild::OfRankSlots(GameTables& tables) const {
    AttributeHundredths sums;
    for (int slot = 0; slot < rankSlots.size(); ++slot)
        if (rankSlots[slot].isFilled)
            sums += Gear::Of(tables, RankUpItem(tables, heroID, rank, slot)).Sums(tables, rankSlots[slot].level);
    return sums.WholePoints();
}

AttributePoints HeroBuild::OfSkins(GameTables& tables) const {
    AttributePoints sums;
    for (const int skin : skins) sums += BaseAtRank(tables, skin, skinBonusRank);
    return sums;
}

AttributePoints HeroBuild::OfWings(GameTables& tables) const {
    static TableMemo<AttributePoints> memo;
    auto& table = tables.mHeroWingAttribute;
    AttributePoints sums;
    for (const int wing : wings)
        sums += memo.Get(table, {wing}, [&] { return wingAttributeColumns.Read<AttributePoints>(table.Row(wing)); });
    return sums;
}

AttributeHundredths HeroBuild::OfPieces(GameTables& tables) const {
    AttributeHundredths sums;
    for (const auto& [gear, slotLevel] : pieces) sums += gear.Sums(tables, slotLevel);
    return sums;
}

AttributePoints HeroBuild::Full(GameTables& tables, const AttributeHundredths& outside) const {
    return FullWith(tables, *this, OfPieces(tables), outside);
}

AttributePoints HeroBuild::Sheet(GameTables& tables, const AttributeHundredths& outside) const {
    const AttributePoints grown = Grown(tables), owned = OfRankSlots(tables) + OfWings(tables) + OfSkins(tables);
    const AttributeHundredths worn = OfPieces(tables);
    AttributePoints sheet = FullWith(tables, *this, worn, outside);
    for (const ItemAttribute attribute : mainAttributes) sheet[attribute] = grown[attribute];
    for (const ItemAttribute attribute : everyAttribute)
        sheet[attribute] += owned[attribute] + roundHalfToEven(worn.InPoints(attribute) + outside.InPoints(attribute));
    return sheet;
}

float HeroBuild::Shared(GameTables& tables, ItemAttribute type, const AttributeHundredths& outside,
                        bool formationUse) const {
    using enum ItemAttribute;
    // Part slots count twice for the main attributes and for critical damage; the balance rests on it.
    const AttributeHundredths worn = OfPieces(tables);
    int whole = FullWith(tables, *this, worn, outside)[type];
    switch (type) {
    case Str:
    case Dex:
    case Int:
    case Vit: break;
    case AD:
    case AD_Penetrate:
    case AP:
    case AP_Penetrate:
    case Crit:
    case AR:
    case MR:
    case HP:
    case CR:
    case MP:
    case HP_Restore:
    case MP_Restore: whole += OfRankSlots(tables)[type]; break;
    case AD_Crit_Damage:
    case AP_Crit_Damage:
        whole += OfRankSlots(tables)[type] + OfWings(tables)[type] + OfSkins(tables)[type];
        for (const WornPiece& piece : pieces) whole += piece.gear.Sums(tables, piece.gear.enhanceLevel)[type];
        break;
    default: return 0;
    }
    return static_cast<float>(whole) + worn.InPoints(type) + (formationUse ? outside.InPoints(type) : 0);
}

AttributePoints PowerParts::Rated(AttributePoints grown, const AttributePoints& gear) {
    for (const ItemAttribute attribute : mainAttributes) grown[attribute] += gear[attribute];
    return grown;
}

int PowerParts::OfRank(GameTables& tables, int heroID, int rank) {
    return tables.mHeroAttributeTable.GetValue(heroID, rank, "HeroADDPower", 0);
}

int PowerParts::OfSkins(GameTables& tables, int heroID, const List<int>& skins) {
    int power = 0;
    for (const int skin : skins)
        if (skin != heroID && tables.mHeroTable.GetValue(skin, "HeroDataMainID", 0) == heroID)
            power += OfRank(tables, skin, HeroBuild::skinBonusRank);
    return power;
}

PowerParts PowerParts::Of(GameTables& tables, const HeroBuild& build) {
    const PowerRates& rates = PowerRates::Of(tables);
    const AttributePoints gear = build.OfRankSlots(tables) + build.OfWings(tables) + build.OfSkins(tables);
    const AttributePoints rated = Rated(build.Grown(tables), gear);
    const auto ofKind = [&](PowerKind kind) { return truncateToInt(rates.OfHero(kind, rated, gear)); };
    PowerParts power{.attack = ofKind(PowerKind::ATK),
                     .defence = ofKind(PowerKind::DEF),
                     .healing = ofKind(PowerKind::HEAL),
                     .rank = OfRank(tables, build.heroID, build.rank),
                     .skins = OfSkins(tables, build.heroID, build.skins)};
    List<int> worn;
    for (const auto& [piece, slotLevel] : build.pieces) {
        power.pieces += piece.Power(tables);
        worn.add(piece.tableID);
    }
    power.pieces += Suits::Power(tables, worn);
    const int levelsPerStep = tables.mHeroPowerTable.GetValue("Per", "Skill", 1),
              powerPerStep = tables.mHeroPowerTable.GetValue("ALL", "Skill", 0);
    for (const int level : build.skillLevels) power.skills += PowerRates::OfSkill(level, levelsPerStep, powerPerStep);
    return power;
}
