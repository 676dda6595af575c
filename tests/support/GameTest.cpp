/*
 * Fills the shared `CommonData` from the local tables, then lets a test replace single tables,
 * texts or settings with its own.
 */
#include "tests/support/GameTest.h"

#include "engine/widgets/text/Translations.h"

GameTest::GameTest() {
    data.LoadLocalTables();
    data.LoadDataFromCache(false);
    data.MakeAssociation();
    // Drops the messages of loading; errors among them are kept in a separate list and still
    // count.
    logged.clear();
}

void GameTest::setTable(GUtTable& table, std::string_view rows) {
    rows = trim(rows);
    // The label line sets the width: three labels give "Dimension: 0, 0, 3".
    const int columns = SplitCells(rows.substr(0, rows.find('\n'))).size();
    if (auto* labelled = dynamic_cast<GUtTableEX*>(&table)) labelled->MayLackColumns = true;
    Translations::keysStandForThemselves = true;
    table.Reset();
    table.SetTextAsset(concat("Table: 0\nDimension: 0, 0, ", columns, "\n", rows));
}

void GameTest::setTexts(const TableContent& textsByKey) {
    std::string table = "KEY,en-US\n";
    // Quotes inside a text are doubled, as CSV needs: say "hi" is written as "say ""hi""".
    for (const auto& [key, text] : textsByKey) table += concat(key, ",\"", replaceAll(text, "\"", "\"\""), "\"\n");
    Translations::setLanguage("");
    Translations::hasRead = false;
    Translations::keysStandForThemselves = true;
    // The loader outlives this call, so it holds its own copy of the table.
    Translations::loader = {nullptr, [table] { return table; }};
    Translations::setLanguage("en-US");
}

void GameTest::setSetting(std::string_view label, std::string value) {
    data.mSettingTable.m_mapData[label] = {std::move(value)};
}
