#pragma once
#include "game/data/table/GUtTableEntry.h"

class TableLines;

/// Reads a table's text row by row and keeps nothing itself: each row, the label row too, goes to the subclass's
/// `m_ParseEntry` or else to an entry that the subclass makes for its first cell. In a cell `\n` is a line break.
class GUtTableLoader : public Object {
public:
    using FnParseEntry = Callback<bool(const List<std::string>& row)>;

    explicit GUtTableLoader(std::string fileName = "") : FileName(std::move(fileName)) {}

    /// False for an empty text. With `replace_comma`, full-width commas in the cells become plain ones.
    virtual bool ParseText(std::string_view text, bool replace_comma = false);
    virtual bool ParseObject(const Ref<Object>& /*obj*/) { return false; }
    virtual bool Validate() { return true; }

    static int ReadInt32(std::string_view text, int defVal) { return parseInt(text).value_or(defVal); }

    std::string FileName; ///< for messages
    int m_Dimension = 0;
    int m_Rows = 0;
    int m_Column = 0;

protected:
    /// The entry to fill from the row with that first cell, or nothing to skip the row. A `Fault` here or in the
    /// entry's `Serialize` is logged with the row, and the reading goes on.
    virtual Ref<GUtTableEntry> MakeEntry_(int /*iKey*/) { return make<GUtTableEntry>(); }
    virtual Ref<GUtTableEntry> MakeEntry_(const std::string& /*iKey*/) { return make<GUtTableEntry>(); }

    /// Give it no owner, or the table would hold on to itself. A `Fault` in it ends the reading.
    FnParseEntry m_ParseEntry;

private:
    void ReadDimension(const TableLines& line);
    void FillEntry(const List<std::string>& row, const TableLines& line);
    void LogRow(std::string_view reason, const TableLines& line) const;
};
