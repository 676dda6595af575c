#include "game/data/table/GameTables.h"

GameTables::GameTables() { m_bundleTables.append(FeatureTables()); }
GameTables::~GameTables() = default;

List<GUtTable*> GameTables::AllTables() const {
    List<GUtTable*> all = m_resourceTables;
    all.append(m_startupTables);
    all.append(m_bundleTables);
    return all;
}

std::string GameTables::GetCompleteTablePath(std::string_view folder, std::string_view file) {
    const bool needsSlash = !folder.empty() && !folder.ends_with('/') && !folder.ends_with('\\');
    return replaceAll(concat(folder, needsSlash ? "/" : "", file), "\\", "/");
}
