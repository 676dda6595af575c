#include "server/Tables.h"

namespace server {

namespace {

std::string findContentFolder() {
    std::string folder = programFolder();
    while (!folder.empty() && !fileExists(folder + "/content/Layers.txt")) folder.resize(folder.rfind('/'));
    return folder + "/content/";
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

int setting(std::string_view name) {
    const std::string text = settingText(name);
    if (const std::optional<int> number = parseInt(text)) return *number;
    throw Fault(concat("The setting \"", name, "\" is no whole number: ", text));
}

int settingEntry(std::string_view name, std::int64_t index) {
    const Value entries = *parseJson(settingText(name));
    return valueAs<int>(entries.list()[std::min<std::int64_t>(index, entries.list().size() - 1)]);
}

const Value& samples() {
    static const Value loaded = readContentJson("Server/Samples.json");
    return loaded;
}

Value translated(const Value& text, std::string_view language) {
    if (!text.isMap()) return text;
    return text[language].isNone() ? text["en-US"] : text[language];
}

Result<std::string> readContentFile(std::string_view path) {
    static const std::string folder = findContentFolder();
    return readFile(concat(folder, path));
}

Value readContentJson(std::string_view path) {
    const Result<Value> content = parseJson(*readContentFile(path));
    if (!content) throw Fault(concat(path, ": ", content.error()));
    return *content;
}

Result<std::string> readTableFile(std::string_view name) { return readContentFile(concat("Table/", name, ".txt")); }

} // namespace server
