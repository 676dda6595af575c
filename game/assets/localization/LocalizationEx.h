#pragma once
#include "game/foundation/Engine.h"

/// Gathers the tables of texts, one built in and fifteen downloadable, and hands them to `Translations`, where labels
/// and screens look their keys up. Newly loaded texts show from the next `ReloadTableFiles` on.
///
/// With `asyncParse` one table is converted a frame, for as long as the scene lasts.
class LocalizationEx {
public:
    /// Texts by the name of their table.
    using Tables = Dictionary<std::string, std::string>;
    using FnOnFinish = Callback<void(const Tables& converted)>;

    static constexpr std::string_view BuiltInTable = "Table/Localization/LocalString";

    /// Also drops what `SetResourceTable` has put in.
    static void LoadResourceTable(bool asyncParse);
    /// The callback hears whether all fifteen came; those that did are installed in any case.
    static void LoadAssetBundleTable(Callback<void(bool complete)> callBack, bool asyncParse);
    /// Puts a newer text in place of a built-in table.
    static void SetResourceTable(std::string_view fileName, std::string_view content);
    static bool ResourceLoaded() { return m_ResourceTable.has_value(); }
    static bool AssetBundleLoaded() { return m_AssetbundleTables.has_value(); }

    static void SetLanguage(std::string_view code);
    static void ReloadTableFiles();

    /// A table's lines without its header and without commas at their ends.
    static std::string ConvertTableToCSV(std::string_view text);
    static List<std::string> RemoveTableHeaders(List<std::string> allLines);
    static void FormatTableData(Tables tableText, const FnOnFinish& onFinish);
    static void FormatTableDataAsync(Tables tableText, FnOnFinish onFinish);

private:
    static std::string defaultLoadFunction();

    static inline std::optional<Tables> m_ResourceTable;
    static inline std::optional<Tables> m_AssetbundleTables;
};
