#pragma once
#include "game/data/table/GameTables.h"
#include "server/Sheet.h"

namespace server {

/// The client's own tables, read from its content on first use: `tables().mItemTable.Row(id).Get("Item_Type", 0)`.
///
/// Both sides read the same files, so a price that changes there changes on both. A rule on top of them that both need
/// belongs to `game/rules` or `game/worth`. What only a server knows, such as the calendar, is JSON below
/// "content/Server".
GameTables& tables();

// A setting that is missing or of another kind raises a `Fault`.

std::string settingText(std::string_view name);
int setting(std::string_view name);
/// An entry of a setting such as "[10,20,50]", from 0; the last one for every place beyond the end.
int settingEntry(std::string_view name, std::int64_t index);

/// "Server/Samples.json": what an operator would enter, such as news, the welcome mail and gift codes.
const Value& samples();

/// Of an operator's text in several languages, the one asked for, or else the English one. A plain text stays.
Value translated(const Value& text, std::string_view language);

Result<std::string> readContentFile(std::string_view path);
/// Raises a `Fault` that names the file when it is damaged.
Value readContentJson(std::string_view path);
/// The text of "Table/NAME.txt".
Result<std::string> readTableFile(std::string_view name);

} // namespace server
