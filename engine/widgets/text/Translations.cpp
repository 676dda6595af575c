/*
 * Reads a table of comma-separated text when a lookup first needs it and answers keys from the
 * column of the current language. Lookups and a change of language share one store, whose column
 * index must be searched anew whenever the language or the labels change. A new language moves
 * that index first and then has the labels look up their keys again.
 */
#include "engine/widgets/text/Translations.h"

#include "engine/assets/Preferences.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/World.h"
#include "engine/widgets/text/Label.h"

namespace engine {

namespace {

constexpr std::string_view languagePreference = "Language";

struct TextStore {
    std::string language;
    List<std::string> columnLabels;
    Dictionary<std::string, List<std::string>> rows; ///< with the key as their first cell
    // Indexes the cells of a row, in which 0 is the key and 1 the first language. A row without
    // this cell, or with an empty one, falls back to cell 1.
    int column = -1;
} textStore;

/// Reads up to the next comma or line end outside quotes.
std::string takeCell(std::string_view& rest) {
    std::string cell;
    bool quoted = rest.starts_with('"');
    // Drops the opening quote, then stops at the separator without taking it, since takeRow has to
    // see which one it is. The cell "a,""b""" in quotes becomes a,"b": the comma is kept, each
    // doubled quote gives one, and the last quote ends the quoting.
    for (rest.remove_prefix(quoted); !rest.empty() && (quoted || (rest[0] != ',' && rest[0] != '\n'));) {
        const bool isPair = rest.starts_with("\\n") || (quoted && rest.starts_with("\"\""));
        if (isPair) cell += rest[0] == '"' ? '"' : '\n';
        else if (quoted && rest[0] == '"') quoted = false;
        else if (rest[0] != '\r') cell += rest[0];
        rest.remove_prefix(isPair ? 2 : 1);
    }
    return cell;
}

List<std::string> takeRow(std::string_view& rest) {
    List<std::string> cells;
    for (bool goesOn = true; goesOn;) {
        cells.add(takeCell(rest));
        goesOn = rest.starts_with(',');
        // Takes the comma or the line break, so that reading always moves on. A blank line thus
        // gives a single empty cell, and a comma at the very end one more empty cell.
        rest.remove_prefix(!rest.empty());
    }
    return cells;
}

void readTextsIfNone() {
    if (!textStore.rows.empty() || Translations::hasRead || !Translations::loader) return;
    const std::string table = Translations::loader();
    if (table.empty()) return;
    // Set only once there is text, so that after an empty answer the next lookup asks the loader
    // again.
    Translations::hasRead = true;
    std::string_view rest = table;
    textStore.columnLabels = takeRow(rest);
    textStore.column = textStore.columnLabels.indexOf(Translations::language());
    while (!rest.empty()) {
        List<std::string> cells = takeRow(rest);
        // The key is copied because its cell is moved away with the others. Lines without a key,
        // such as blank ones, are dropped.
        if (const std::string key = cells.front(); !key.empty()) textStore.rows[key] = std::move(cells);
    }
}

const FrameHook forgetTranslations(FramePhase::shutdown, [] {
    textStore = {};
    Translations::loader = nullptr;
    Translations::hasRead = Translations::keysStandForThemselves = false;
});

} // namespace

std::string Translations::text(std::string_view key) {
    readTextsIfNone();
    const List<std::string>* row = textStore.rows.find(key);
    if (!row && !key.empty() && !textStore.rows.empty() && !keysStandForThemselves)
        logErrorOnce("There is no text for the key \"", key, "\".");
    if (!row) return std::string(key);
    if (row->hasIndex(textStore.column) && !(*row)[textStore.column].empty()) return (*row)[textStore.column];
    return row->valueOr(1);
}

bool Translations::has(std::string_view key) {
    readTextsIfNone();
    return textStore.rows.contains(key);
}

std::string Translations::language() {
    return textStore.language.empty() ? Preferences::text(languagePreference, "English") : textStore.language;
}

void Translations::setLanguage(std::string_view code) {
    if (code.empty()) {
        textStore = {};
        return Preferences::remove(languagePreference);
    }
    if (code == textStore.language) return;
    textStore.language = code;
    readTextsIfNone();
    // Reading selects the column only when it happens just now; with rows already held, it has to
    // be searched here.
    textStore.column = textStore.columnLabels.indexOf(code);
    Preferences::setText(languagePreference, code);
    // Inactive labels are included, or they would still show the former language once activated.
    for (const Ref<Label>& label : World::all<Label>(Search::includeInactive)) label->setKey(label->key());
}

} // namespace engine
