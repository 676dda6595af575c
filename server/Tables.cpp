#include "server/Tables.h"

namespace server {

namespace {

std::string findTableFolder() {
    std::string folder = programFolder();
    while (!folder.empty() && !fileExists(folder + "/content/Layers.txt")) folder.resize(folder.rfind('/'));
    return folder + "/content/Table";
}

struct LoadedTables : GameTables {
    LoadedTables() {
        for (GUtTable* table : AllTables()) {
            if (Result<std::string> text = readTableFile(table->m_sPath)) table->SetTextAsset(std::move(*text));
            else logError(text.error());
        }
    }
};

} // namespace

GameTables& tables() {
    static LoadedTables loaded;
    return loaded;
}

std::string settingText(std::string_view name) {
    if (const auto value = tables().mSettingTable.FirstValue(name)) return std::string(*value);
    if (const auto value = tables().mLocalSettingTable.FirstValue(name)) return std::string(*value);
    throw Fault(concat("The setting \"", name, "\" is missing."));
}

int setting(std::string_view name) { return valueAs<int>(settingText(name)); }

int settingEntry(std::string_view name, std::int64_t index) {
    const Value entries = *parseJson(settingText(name));
    return valueAs<int>(entries.list()[std::min<std::int64_t>(index, entries.list().size() - 1)]);
}

Result<std::string> readTableFile(std::string_view name) {
    static const std::string folder = findTableFolder();
    return readFile(concat(folder, '/', name, ".txt"));
}

} // namespace server
