#include "game/data/table/TableLines.h"

namespace {

constexpr std::string_view tableIdMark = "Table:";
constexpr std::string_view dimensionMark = "Dimension:";

std::string_view WithoutFirstCharacter(std::string_view text) {
    std::size_t position = 0;
    if (!text.empty()) nextCodePoint(text, position);
    return text.substr(position);
}

} // namespace

bool TableLines::Next() {
    if (m_end == m_text.size()) return false;
    m_start = m_end;
    const std::size_t stop = std::min(m_text.find('\n', m_start), m_text.size());
    m_end = std::min(stop + 1, m_text.size());
    m_line = m_text.substr(m_start, stop - m_start);
    if (m_line.find('\r') != m_line.npos) std::erase(m_line, '\r');
    if (++m_number == 1 && !m_line.starts_with('T')) m_line = std::string(WithoutFirstCharacter(m_line));
    return true;
}

TableLines::Kind TableLines::GetKind() const {
    if (m_line.starts_with(tableIdMark)) return Kind::tableId;
    if (m_line.starts_with(dimensionMark)) return Kind::dimension;
    return m_line.empty() || m_line.starts_with("RawData:") ? Kind::skipped : Kind::row;
}

Result<int> TableLines::TableId() const {
    if (const auto id = parseInt(WithoutFirstCharacter(Text().substr(tableIdMark.size())))) return *id;
    return Failure{"\"Table:\" needs a blank and a number"};
}

Result<TableDimension> TableLines::Dimension() const {
    List<std::string> cells = SplitCells(Text().substr(dimensionMark.size()));
    cells.resize(3);
    const std::optional<int> keys = parseInt(cells[0]), rows = parseInt(cells[1]), columns = parseInt(cells[2]);
    if (!keys || !rows || !columns) return Failure{"\"Dimension:\" needs three numbers"};
    return TableDimension{*keys, *rows, *columns};
}
