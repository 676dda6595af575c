#pragma once
#include "game/data/table/GUtTable.h"
#include "game/data/table/TableContainer.h"

/// A large table of which few rows are needed: it keeps its text and makes a row's map when the row is first read.
/// The first column is the key, and is in the map too. Of two rows with one key the first counts.
template<class T> class SmallTableDictionary : public GUtTable {
public:
    explicit SmallTableDictionary(TablePath sPath) : GUtTable(std::move(sPath)) { SmallTableDictionary::Reset(); }

    /// `df` when the row, the column or the cell's text is missing; also, and logged once, when it doesn't convert.
    template<class V> CellValue<V> GetValue(TableKey<T> id, std::string_view label, const V& df) {
        const TableContent* row = m_mapEntry.TryGetValue(id);
        const std::string* cell = row ? row->find(label) : nullptr;
        if (!cell || cell->empty()) return CellValue<V>(df);
        if (auto value = ConvertCell<CellValue<V>>(*cell)) return *value;
        logErrorOnce(m_sPath, " Error: row ", id, ", column ", label, ": \"", *cell, "\" is not a number");
        return CellValue<V>(df);
    }

    /// The lines of an earlier text go with it.
    void SetTextAsset(std::string text) override {
        Reset();
        GUtTable::SetTextAsset(std::move(text));
    }
    void Reset() override {
        smallTable = true;
        m_mapEntry = {};
        m_mapEntry.MakeEntryFun = {nullptr, [this](TableKey<T>, LineRecord line) { return MakeEntryFun(line); }};
    }
    void Clear() override { m_mapEntry = {}; }

    TableContainer<T, TableContent> m_mapEntry;

private:
    void SetSLabel(const List<std::string>& labels) override { sLabel = labels; }
    Result<> RegLine(const std::string& sKey, int lineno, int linestart, int lineend) override {
        const std::optional<T> key = ConvertCell<T>(sKey);
        if (!key) return Failure{concat("the key \"", sKey, "\" is not an integer")};
        m_mapEntry.RegLine(*key, lineno, linestart, lineend);
        return {};
    }
    TableContent MakeEntryFun(LineRecord line) const {
        std::string text = textAsset.substr(line.start, line.end - line.start);
        std::erase_if(text, [](char character) { return character == '\r' || character == '\n'; });
        return MakeContent(sLabel, SplitCells(text));
    }

    List<std::string> sLabel;
};
