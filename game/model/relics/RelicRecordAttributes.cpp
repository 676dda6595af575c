#include "game/data/CommonData.h"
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

void AddRelicRow(AttributeMap& dict, const TableRow& row, float rate) {
    for (const RelicColumn& column : relicColumns)
        dict[column.attribute] += truncateToInt(row.Get(column.label, 0.f) * rate);
}

} // namespace

void RelicRecord::getAllAttr(AttributeMap& dict, EMainAttr MainAttr, const RelicMap& relics) {
    using AccountWorth::RelicState;
    for (const auto& [position, relic] : relics) getRelicAttr(dict, *relic, MainAttr, true);
    const List<RelicState> states = StatesOf(relics);
    if (const auto level = AccountWorth::LowestOf(states, &RelicState::level))
        updateResonanceAttr(dict, *level, LevelResonanceID());
    if (const auto star = AccountWorth::LowestOf(states, &RelicState::star))
        updateResonanceAttr(dict, *star, StarResonanceID());
}

void RelicRecord::getRelicAttr(AttributeMap& dict, const Relic& relic, EMainAttr MainAttr, bool checkRune) {
    const auto rows = AccountWorth::RelicRows::Of(TheTables(), relic.State());
    if (!rows) return;
    const float rate = rows->Share() * (relic.mainAttr == MainAttr ? 2 : 1) + AccountWorth::truncationGuard;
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
    const TableRow step = AccountWorth::ResonanceStep(TheTables(), resonanceID, value);
    if (step) AddRelicRow(dict, step, 1);
    return step.Get("ResLV", 0);
}

int RelicRecord::getAllPower(const RelicMap& relics) {
    return AccountWorth::PowerOfRelics(TheTables(), StatesOf(relics), LevelResonanceID(), StarResonanceID());
}

int RelicRecord::getPower(const Relic& relic) { return AccountWorth::PowerOfRelic(TheTables(), relic.State()); }

std::string RelicRecord::getAttrString(const AttributeMap& dict, bool hasTitle) {
    List<std::string> lines;
    for (const auto& [attribute, value] : dict)
        if (value >= 1)
            lines.add(concat(hasTitle ? "[FFE300]" + CommonData::ItemAttrToString(attribute) : "", "[FFFFFF]",
                             formatText("{0:0.0}", static_cast<float>(value) / 100)));
    return join(lines, "\n");
}
