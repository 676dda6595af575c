#pragma once
#include "game/data/table/GUtTable.h"

/// Lists of values by name, in a format of its own. Lines that don't begin with a double quote are comments.
///
///     "MaxLevel","40"                      one value
///     "Costs","10,20,30"                   three values
///     "Costs","[10,20,30]","a remark"      two values: a further column keeps the commas
///
/// A text is merged into what the table holds; a name that is there already is logged and takes the new values.
class GUtTableSetting : public GUtTable {
public:
    explicit GUtTableSetting(TablePath sPath);

    /// Empty for a name without values; nothing for a missing name.
    std::optional<std::string_view> FirstValue(std::string_view name) const;

    bool ParseText(std::string_view data) override;
    void Reset() override { m_mapData.clear(); }
    void Clear() override { m_mapData.clear(); }

    Dictionary<std::string, List<std::string>> m_mapData;

private:
    void ReadRecord(std::string_view line);
};
