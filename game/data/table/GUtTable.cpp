#include "game/data/table/GUtTable.h"

#include "game/data/table/TableLines.h"

namespace {

/// Made by the first table that joins, whichever source that is in.
List<GUtTable*>& EnrolledTables() {
    static List<GUtTable*> tables;
    return tables;
}

} // namespace

TablePath FeatureTable(const char* name) { return {name, &EnrolledTables()}; }

const List<GUtTable*>& FeatureTables() { return EnrolledTables(); }

GUtTable::GUtTable(TablePath sPath) : m_sPath(std::move(sPath.name)) {
    if (sPath.group) sPath.group->add(this);
}

void GUtTable::SetTextAsset(std::string text) {
    if (!m_bAlwaysExist) textAsset = text;
    ParseText(text);
}

bool GUtTable::ParseText(std::string_view data) {
    m_labelRow.reset();
    return !data.empty() && ReadLines(data);
}

TableContent GUtTable::MakeContent(const List<std::string>& sLabel, const List<std::string>& sParams) const {
    TableContent content;
    for (int i = 0; i < std::min(sLabel.size(), sParams.size()); ++i)
        if (!content.tryAdd(sLabel[i], sParams[i])) logError(m_sPath, " Error: two columns are named ", sLabel[i]);
    return content;
}

bool GUtTable::ReadLines(std::string_view data) {
    if (data.find_first_not_of('\r') == data.find('\n')) {
        logError(m_sPath, " Error: line 1: it is empty");
        return false;
    }
    for (TableLines line(data); line.Next();) {
        if (const Result<> read = ReadLine(line); !read) {
            logError(m_sPath, " Error: line ", line.Number(), ": ", read.error());
            return false;
        }
    }
    return true;
}

Result<> GUtTable::ReadLine(const TableLines& line) {
    const TableLines::Kind kind = line.GetKind();
    if (kind == TableLines::Kind::row) return ReadRow(SplitCells(line.Text()), line);
    if (kind == TableLines::Kind::tableId) {
        const Result<int> id = line.TableId();
        if (!id) return Failure{id.error()};
        m_iTableID = *id;
    } else if (kind == TableLines::Kind::dimension) {
        const Result<TableDimension> dimension = line.Dimension();
        if (!dimension) return Failure{dimension.error()};
        m_iDimension = dimension->keys;
        m_iRows = dimension->rows;
        m_iNum = dimension->columns;
    }
    return {};
}

Result<> GUtTable::ReadRow(List<std::string> cells, const TableLines& line) {
    if (!m_labelRow) {
        if (smallTable) SetSLabel(cells);
        m_labelRow = std::move(cells);
    } else if (HasCellCount(cells, m_labelRow->size(), line) && !cells.empty()) {
        if (smallTable) return RegLine(cells[0], line.Number(), line.Start(), line.End());
        MakeEntry_(m_labelRow->front(), MakeContent(*m_labelRow, cells));
    }
    return {};
}

bool GUtTable::HasCellCount(const List<std::string>& cells, int count, const TableLines& line) const {
    if (cells.size() == count) return true;
    logError(m_sPath, " Error: line ", line.Number(), ": ", cells.size(), " cells instead of ", count);
    return false;
}
