#include "game/data/CommonData.h"
#include "game/model/heroes/TableMemo.h"
#include "game/model/items/Item.h"
#include "game/model/relics/RelicRecord.h"

namespace {

/// An attribute that relics give, and its column in most rows and in the rows of breaks.
struct RelicColumn {
    ItemAttribute attribute;
    const char* label;
    const char* breakLabel = label;
};

constexpr RelicColumn relicColumns[] = {{ItemAttribute::AD, "AD"},
                                        {ItemAttribute::AD_Penetrate, "ArP"},
                                        {ItemAttribute::AD_Crit_Damage, "ADCriD", "ADCBreakID"},
                                        {ItemAttribute::AP, "AP"},
                                        {ItemAttribute::AP_Penetrate, "MP"},
                                        {ItemAttribute::AP_Crit_Damage, "APCriD", "APCBreakID"},
                                        {ItemAttribute::Crit, "Cri"},
                                        {ItemAttribute::AR, "AR"},
                                        {ItemAttribute::MR, "MR"},
                                        {ItemAttribute::HP, "HP"},
                                        {ItemAttribute::CR, "CR"}};

/// Keeps a product that should be whole from being cut to the number below.
constexpr float truncationGuard = 0.000001f;

void AddRelicRow(AttributeMap& dict, const TableRow& row, float rate) {
    for (const RelicColumn& column : relicColumns)
        dict[column.attribute] += truncateToInt(row.Get(column.label, 0.f) * rate);
}

/// The rows that make up one relic. A break that hasn't been made has none.
struct RelicRows {
    TableRow item, level, star, levelBreak, starBreak;

    /// Nothing for an item that is no relic.
    static std::optional<RelicRows> Of(const Relic& relic) {
        CommonData& tables = TheTables();
        const int relicID = RelicRecord::getRelicTableID(relic.itemID);
        const int attrID = relicID != 0 ? RelicRecord::getAttrID(relicID) : 0;
        if (attrID == 0) return {};
        return RelicRows{tables.mRelic.Row(relicID), tables.mRelicLvAttr.Row(attrID, relic.level - 1),
                         tables.mRelicStarAttr.Row(attrID, relic.star - 1),
                         tables.mRelicResonanceAttr.Row(RelicRecord::getLevelBreakID(relicID), relic.levelBreakLv - 1),
                         tables.mRelicResonanceAttr.Row(RelicRecord::getStarBreakID(relicID), relic.starBreakLv - 1)};
    }

    /// How much of its values the relic passes on to a hero.
    float Share() const { return item.Get("TransPower", 100.f) * 0.01f; }
};

int RunePower(int runeID) {
    static DerivedFromTable<TableMemo<int>> memo;
    CommonData& tables = TheTables();
    return memo.Get(tables.mHeroPowerTable, [](auto&) {}).Get(tables.mEquipmentTable, {runeID}, [&] {
        AttributeMap attributes = tables.GetItemAttr(runeID, 0);
        return tables.GetChangePower(attributes, ItemAttribute::None, EMainAttr::None);
    });
}

} // namespace

void RelicRecord::getAllAttr(AttributeMap& dict, EMainAttr MainAttr, const RelicMap& relics) {
    for (const auto& [position, relic] : relics) getRelicAttr(dict, *relic, MainAttr, true);
    if (const auto level = Lowest(relics, &Relic::level)) updateResonanceAttr(dict, *level, LevelResonanceID());
    if (const auto star = Lowest(relics, &Relic::star)) updateResonanceAttr(dict, *star, StarResonanceID());
}

void RelicRecord::getRelicAttr(AttributeMap& dict, const Relic& relic, EMainAttr MainAttr, bool checkRune) {
    const auto rows = RelicRows::Of(relic);
    if (!rows) return;
    const float rate = rows->Share() * (relic.mainAttr == MainAttr ? 2 : 1) + truncationGuard;
    for (const TableRow& row : {rows->item, rows->level, rows->star}) AddRelicRow(dict, row, rate);
    for (const TableRow& row : {rows->levelBreak, rows->starBreak})
        for (const RelicColumn& column : relicColumns)
            dict[column.attribute] += truncateToInt(row.Get(column.breakLabel, 0.f));
    if (checkRune) updateAllRuneAttr(dict, relic, rate);
}

void RelicRecord::updateRelicMainAttr(AttributeMap& dict, int relicTableID, float rate) {
    AddRelicRow(dict, TheTables().mRelic.Row(relicTableID), rate);
}

void RelicRecord::updateAllRuneAttr(AttributeMap& dict, const Relic& relic, float rate) {
    for (const int rune : relic.Slot) {
        if (rune == 0) continue;
        AttributeMap attributes;
        Item::GetBareAttr(rune, 0).AddPositiveTo(attributes);
        for (const auto& [attribute, value] : attributes)
            dict[attribute] += truncateToInt(static_cast<float>(value) * rate);
    }
}

int RelicRecord::updateResonanceAttr(AttributeMap& dict, int value, int resonanceID) {
    const TableRow step = ReachedStep(resonanceID, value);
    if (step) AddRelicRow(dict, step, 1);
    return step.Get("ResLV", 0);
}

int RelicRecord::getAllPower(const RelicMap& relics) {
    int power = ReachedStep(LevelResonanceID(), Lowest(relics, &Relic::level)).Get("ADDPower", 0) +
                ReachedStep(StarResonanceID(), Lowest(relics, &Relic::star)).Get("ADDPower", 0);
    for (const auto& [position, relic] : relics) power += getPower(*relic);
    return power;
}

int RelicRecord::getPower(const Relic& relic) {
    const auto rows = RelicRows::Of(relic);
    if (!rows) return 0;
    int power = 0;
    for (const TableRow& row : {rows->item, rows->level, rows->star, rows->levelBreak, rows->starBreak})
        power += row.Get("ADDPower", 0);
    for (const int rune : relic.Slot)
        if (rune != 0) power += RunePower(rune);
    return truncateToInt((rows->Share() + truncationGuard) * static_cast<float>(power));
}

std::string RelicRecord::getAttrString(const AttributeMap& dict, bool hasTitle) {
    List<std::string> lines;
    for (const auto& [attribute, value] : dict)
        if (value >= 1)
            lines.add(concat(hasTitle ? "[FFE300]" + CommonData::ItemAttrToString(attribute) : "", "[FFFFFF]",
                             formatText("{0:0.0}", static_cast<float>(value) / 100)));
    return join(lines, "\n");
}
