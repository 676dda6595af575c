#pragma once
#include "game/data/table/Cells.h"

class GUtTableEX;

/// One row of a table, or the lack of one, for reading several of its columns. Use it at once: it doesn't outlast
/// the table's `Clear` or a new text.
///
///     const TableRow level = tables.mLevelTable.Row(id);
///     cost = level.Get("StaminaCost", 0);
///     name = level.Get("LevelNameID", "");
class TableRow {
public:
    TableRow() = default;
    TableRow(const GUtTableEX& table, int position) : m_table(&table), m_position(position) {}

    explicit operator bool() const { return m_table; }

    /// The cell as the type of `df`: a text, `int`, `unsigned`, `std::int64_t`, `float` or an enumeration by number.
    /// It is `df` when the row is missing, and for a number also when the cell is empty. A column that the table lacks,
    /// and a cell that is no such number, are logged once with their place, and are `df` too.
    template<class T> CellValue<T> Get(std::string_view label, const T& df) const {
        if constexpr (std::is_enum_v<T>) return static_cast<T>(Number(label, static_cast<int>(df)));
        else if constexpr (std::is_arithmetic_v<T>) return Number(label, df);
        else return Text(label, df);
    }
    /// The same for a column that a table may well do without.
    template<class T> CellValue<T> GetOptional(std::string_view label, const T& df) const {
        return Find(label) ? Get(label, df) : CellValue<T>(df);
    }
    /// The cell as it is stored; nullptr when the row or column is missing.
    const std::string* Find(std::string_view label) const;
    /// The cells behind the key columns; nullptr when the row is missing.
    const List<std::string>* Cells() const;

    /// Logs, once, that a cell of this row isn't what its reader `expects`: "a list of numbers".
    void ReportCell(std::string_view label, std::string_view expects) const;

private:
    const std::string* FindOrReport(std::string_view label) const;
    template<class T> T ReadNumber(std::string_view label, T df, const char* expects) const;
    int Number(std::string_view label, int df) const;
    unsigned Number(std::string_view label, unsigned df) const;
    std::int64_t Number(std::string_view label, std::int64_t df) const;
    float Number(std::string_view label, float df) const;
    template<class T> T Number(std::string_view label, T df) const = delete;
    std::string Text(std::string_view label, std::string_view df) const;

    const GUtTableEX* m_table = nullptr;
    int m_position = 0;
};
