#include "game/data/table/GUtTableLoader.h"

#include "game/data/table/TableLines.h"

bool GUtTableLoader::ParseText(std::string_view text, bool replace_comma) {
    for (TableLines line(text); line.Next();) {
        if (line.GetKind() == TableLines::Kind::dimension) ReadDimension(line);
        if (line.GetKind() != TableLines::Kind::row) continue;

        List<std::string> row = SplitCells(line.Text());
        for (std::string& cell : row) {
            cell = replaceAll(cell, "\\n", "\n");
            if (replace_comma) cell = replaceAll(cell, "，", ",");
        }
        if (m_ParseEntry) m_ParseEntry(row);
        else FillEntry(row, line);
    }
    return !text.empty();
}

void GUtTableLoader::ReadDimension(const TableLines& line) {
    const Result<TableDimension> dimension = line.Dimension();
    if (!dimension) return LogRow(dimension.error(), line);
    m_Dimension = dimension->keys;
    m_Rows = dimension->rows;
    m_Column = dimension->columns;
}

void GUtTableLoader::FillEntry(const List<std::string>& row, const TableLines& line) {
    try {
        const std::optional<int> number = parseInt(row[0]);
        if (const Ref<GUtTableEntry> entry = number ? MakeEntry_(*number) : MakeEntry_(row[0])) entry->Serialize(row);
    } catch (const Fault& fault) {
        LogRow(fault.what(), line);
    }
}

void GUtTableLoader::LogRow(std::string_view reason, const TableLines& line) const {
    logError(formatText("表格({0})發生錯誤 : {1}\n資料=[{2}]", FileName, reason, line.Text()));
}
