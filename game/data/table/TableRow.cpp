#include "game/data/table/TableRow.h"

#include "game/data/table/GUtTableEX.h"

template<class T> T TableRow::ReadNumber(std::string_view label, T df, const char* expects) const {
    const std::string* cell = FindOrReport(label);
    if (!cell || cell->empty()) return df;
    if (const std::optional<T> number = ConvertCell<T>(*cell)) return *number;
    ReportCell(label, expects);
    return df;
}

const std::string* TableRow::FindOrReport(std::string_view label) const {
    const std::string* cell = Find(label);
    if (!cell && m_table && !m_table->MayLackColumns && !m_table->m_Label.Find(label))
        logErrorOnce(m_table->m_sPath, " has no column \"", label, "\".");
    return cell;
}

const std::string* TableRow::Find(std::string_view label) const {
    const int* column = m_table ? m_table->m_Label.Find(label) : nullptr;
    if (!column) return nullptr;
    const List<std::string>& cells = m_table->m_Data[m_position].cells;
    return cells.hasIndex(*column) ? &cells[*column] : nullptr;
}

const List<std::string>* TableRow::Cells() const { return m_table ? &m_table->m_Data[m_position].cells : nullptr; }

void TableRow::ReportCell(std::string_view label, std::string_view expects) const {
    if (!m_table) return;
    logErrorOnce(m_table->m_sPath, " Error: line ", m_table->m_Data[m_position].line, ", column ", label, ": \"",
                 Text(label, ""), "\" is not ", expects);
}

int TableRow::Number(std::string_view label, int df) const { return ReadNumber(label, df, "an integer"); }

unsigned TableRow::Number(std::string_view label, unsigned df) const {
    return ReadNumber(label, df, "an unsigned integer");
}

std::int64_t TableRow::Number(std::string_view label, std::int64_t df) const {
    return ReadNumber(label, df, "an integer");
}

float TableRow::Number(std::string_view label, float df) const { return ReadNumber(label, df, "a number"); }

std::string TableRow::Text(std::string_view label, std::string_view df) const {
    const std::string* cell = FindOrReport(label);
    return cell ? *cell : std::string(df);
}
