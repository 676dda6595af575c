#pragma once
#include "game/data/table/GUtTable.h"
#include "game/data/table/KeyIndex.h"
#include "game/data/table/TableRow.h"

/// A table that stores its rows, as texts, under column labels. Its first columns may be keys, which only feed the
/// index of the views in KeyedViews.h and can't be read.
///
/// It takes one text and ignores later ones until `Reset`. Unless it always exists, it keeps that text and parses it
/// at the first query, and `Clear` frees the rows until the next.
class GUtTableEX : public GUtTable {
public:
    explicit GUtTableEX(TablePath sPath, int keyColumns = 0, bool alwaysExist = true);

    bool HasLabel(std::string_view label);
    /// The labels behind the key columns, in column order.
    const List<std::string>& GetLabelList();
    /// Changes whenever the table takes a text: what is derived from its rows can be kept until then.
    int Revision() const { return m_revision; }

    void SetTextAsset(std::string text) override;
    /// True without reading when the table is parsed already.
    bool ParseText(std::string_view data) override;
    /// The rows go on answering until the new text comes.
    void Reset() override { m_awaitsText = true; }
    void Clear() override;

    /// For a made-up table, as in a test: reading a column that it lacks is then no error.
    bool MayLackColumns = false;

protected:
    /// Every query begins with it.
    void ParseText_() {
        if (m_state == State::unparsed && !textAsset.empty()) Parse(textAsset);
    }
    /// Logs a missing label and answers 0.
    int GetLabelIndex(std::string_view label);

    /// Enters the row that was just stored into the index. `sParams` holds its key cells.
    virtual Result<> SetID_(int /*index*/, const List<std::string>& /*sParams*/) { return {}; }
    virtual void ClearIndex() {}

    TableRow RowAt(const int* position) const { return position ? TableRow(*this, *position) : TableRow(); }
    Failure BadKey(const List<std::string>& sParams) const;
    void LogKeyConflict(int index) const;

private:
    friend class TableRow;

    enum class State { unparsed, parsed, damaged };
    struct StoredRow {
        List<std::string> cells;
        int line = 0;
    };

    Result<> ReadRow(List<std::string> cells, const TableLines& line) override;
    Result<> SetLabels(const List<std::string>& cells);
    Result<> SetData_(List<std::string> cells, const TableLines& line);
    void Parse(std::string_view data);
    void DropRows();

    const int m_iIDCount;
    State m_state = State::unparsed;
    bool m_awaitsText = false;
    int m_revision = 0;
    KeyIndex<std::string, int> m_Label;
    List<StoredRow> m_Data;
};

/// An index or memo that is worked out from a table's rows, and kept until the table takes another text.
template<class T> class DerivedFromTable {
public:
    /// `fill(T&)` gets an empty T whenever the kept one is out of date.
    template<class F> T& Get(const GUtTableEX& table, F fill) {
        if (m_revision != table.Revision()) {
            m_value = T();
            fill(m_value);
            m_revision = table.Revision();
        }
        return m_value;
    }

private:
    T m_value;
    int m_revision = -1;
};
