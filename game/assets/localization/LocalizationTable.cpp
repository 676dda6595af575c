#include "game/assets/localization/LocalizationTable.h"

// The handler refers back to this table, so it is set only for as long as the reading lasts.
bool LocalizationTable::ParseText(std::string_view text, bool replace_comma) {
    m_ParseEntry = {this, &LocalizationTable::ParseRow_};
    const bool parsed = GUtTableLoader::ParseText(text, replace_comma);
    m_ParseEntry = nullptr;
    return parsed;
}

bool LocalizationTable::ParseRow_(const List<std::string>& row) {
    List<std::string> cells = row;
    const std::string first = cells.removeAt(0);
    if (!languges && first == "Languges") languges = std::move(cells);
    else allMappingData[first] = std::move(cells);
    return true;
}
