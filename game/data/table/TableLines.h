#pragma once
#include "game/data/table/Cells.h"

/// The three numbers of a table's "Dimension:" line.
struct TableDimension {
    int keys = 0;
    int rows = 0;
    int columns = 0; ///< key columns included
};

/// Walks the lines of a table's text, whatever its line ends, and tells their kinds apart.
class TableLines {
public:
    enum class Kind { tableId, dimension, skipped, row };

    /// The text must outlive the walk.
    explicit TableLines(std::string_view text) : m_text(text) {}

    /// Steps to the next line, at first to the first; false at the end.
    bool Next();

    Kind GetKind() const;
    /// Without carriage returns. The first line also loses a first character other than "T": a byte-order mark.
    std::string_view Text() const { return m_line; }
    /// Counted from 1.
    int Number() const { return m_number; }
    /// Where the line and the one after it begin, in bytes of the text as it is.
    int Start() const { return static_cast<int>(m_start); }
    int End() const { return static_cast<int>(m_end); }

    Result<int> TableId() const;
    Result<TableDimension> Dimension() const;

private:
    std::string_view m_text;
    std::string m_line;
    int m_number = 0;
    std::size_t m_start = 0;
    std::size_t m_end = 0;
};
