/*
 * Turns each table row into a card and files it under its group, through the row callback that the
 * constructor hands to the loader.
 */
#include "game/data/rows/CardDropTable.h"

namespace Game {

void CardDropInfo::Serialize(const List<std::string>& sRow) {
    m_GroupID = Convert<int>(sRow[0]);
    m_CardInfoID = Convert<int>(sRow[1]);
    m_Level = Convert<int>(sRow[2]);
    m_DropChance = Convert<int>(sRow[3]);
}

CardDropTable::CardDropTable(std::string fileName) : GUtTableLoader(std::move(fileName)) {
    m_ParseEntry = {nullptr, [this](const List<std::string>& row) { return ParseRow(row); }};
}

bool CardDropTable::ParseRow(const List<std::string>& row) {
    const auto card = make<CardDropInfo>();
    card->Serialize(row);
    // The first card of a group creates its list.
    m_Data[card->m_GroupID].add(card);
    return true;
}

} // namespace Game
