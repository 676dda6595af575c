#include "game/data/table/GUtTableEX.h"

#include "game/data/table/TableLines.h"

GUtTableEX::GUtTableEX(TablePath sPath, int keyColumns, bool alwaysExist)
    : GUtTable(std::move(sPath)), m_iIDCount(keyColumns) {
    m_bAlwaysExist = alwaysExist;
}

bool GUtTableEX::HasLabel(std::string_view label) {
    ParseText_();
    return m_Label.Find(label);
}

const List<std::string>& GUtTableEX::GetLabelList() {
    ParseText_();
    return m_Label.Keys();
}

int GUtTableEX::GetLabelIndex(std::string_view label) {
    if (HasLabel(label)) return m_Label.At(label);
    logError(m_sPath, " Not Label:", label);
    return 0;
}

void GUtTableEX::SetTextAsset(std::string text) {
    if (m_bAlwaysExist) {
        if (!text.empty()) ParseText(text);
        return;
    }
    if (std::exchange(m_awaitsText, false) || m_state == State::damaged) DropRows();
    textAsset = std::move(text);
    ++m_revision;
}

bool GUtTableEX::ParseText(std::string_view data) {
    if (std::exchange(m_awaitsText, false) || m_state != State::parsed) {
        Parse(data);
        ++m_revision;
    }
    return m_state == State::parsed;
}

void GUtTableEX::Clear() {
    if (!m_bAlwaysExist) DropRows();
}

Failure GUtTableEX::BadKey(const List<std::string>& sParams) const {
    return {concat("the key \"", join(sParams, ","), "\" is not made of integers")};
}

void GUtTableEX::LogKeyConflict(int index) const { logError(m_sPath, " Key Conflict: line ", m_Data[index].line); }

void GUtTableEX::Parse(std::string_view data) {
    DropRows();
    m_iNum = 0;
    m_state = ReadLines(data) ? State::parsed : State::damaged;
}

void GUtTableEX::DropRows() {
    m_Label = {};
    m_Data = {};
    ClearIndex();
    m_state = State::unparsed;
}

Result<> GUtTableEX::ReadRow(List<std::string> cells, const TableLines& line) {
    return m_Label.Count() == 0 ? SetLabels(cells) : SetData_(std::move(cells), line);
}

Result<> GUtTableEX::SetLabels(const List<std::string>& cells) {
    for (int i = m_iIDCount; i < cells.size(); ++i)
        if (!m_Label.TryAdd(cells[i], i - m_iIDCount)) return Failure{concat("two columns are named ", cells[i])};
    return {};
}

Result<> GUtTableEX::SetData_(List<std::string> cells, const TableLines& line) {
    if (m_iNum < std::max(m_iIDCount, 1)) return Failure{"no \"Dimension:\" line before it gives the columns"};
    if (!HasCellCount(cells, m_iNum, line)) return {};

    List<std::string> keys;
    while (keys.size() < m_iIDCount) keys.add(cells.removeAt(0));
    m_Data.add({std::move(cells), line.Number()});
    return SetID_(m_Data.size() - 1, keys);
}
