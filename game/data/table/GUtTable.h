#pragma once
#include "game/data/table/Cells.h"

class GUtTable;
class TableLines;

/// A row's cells by column label.
using TableContent = Dictionary<std::string, std::string>;

/// The file name of a table, without folder and extension, and the list that the table joins when it is made.
struct TablePath {
    TablePath(const char* name, List<GUtTable*>* group = nullptr) : name(name), group(group) {}
    TablePath(std::string name) : name(std::move(name)) {}

    std::string name;
    List<GUtTable*>* group = nullptr;
};

/// The path of a table that one feature reads. The feature's header declares the table, which enrols itself:
///
///     inline GUtTableKey1<int> mailGiftTable{FeatureTable("mail_gift")};
///
/// The client loads it with the downloaded tables, and the practice server with all others.
TablePath FeatureTable(const char* name);
/// The tables that were declared so, in no certain order. It is complete when `main` begins.
const List<GUtTable*>& FeatureTables();

/// Base of every text table: three header lines, a row of column labels and rows of comma-separated cells.
///
///     Table: 12
///     Dimension: 1, 2, 3
///     RawData:
///     ID,Name,Price
///     1,"Iron sword",100
///     2,"",250
///
/// This class only reads the text and hands its rows to hooks. A row with too many or too few cells is logged and
/// left out; any other damage ends the reading at its line, and what was read before it stays.
class GUtTable {
public:
    explicit GUtTable(TablePath sPath);
    GUtTable(const GUtTable&) = delete;
    virtual ~GUtTable() = default;

    /// Hands over the text of the table's asset. Damage is logged with the table's name and the line.
    virtual void SetTextAsset(std::string text);
    /// Reads a text now. False when it is empty or damaged.
    virtual bool ParseText(std::string_view data);
    /// Prepares for a new text, which takes the place of the earlier one.
    virtual void Reset() {}
    /// Frees what can be made again.
    virtual void Clear() {}

    /// Where its text lies among the assets.
    std::string ResourcePath() const { return "Table/" + m_sPath; }
    /// Pairs labels and cells by position; of a repeated label the first cell stays.
    TableContent MakeContent(const List<std::string>& sLabel, const List<std::string>& sParams) const;

    const std::string m_sPath;
    int m_iTableID = 0;
    int m_iDimension = 0;
    int m_iRows = 0; ///< as the header says, which nothing checks
    int m_iNum = 0;  ///< cells in a row, key cells included

protected:
    /// Receives each data row unless `smallTable` is set.
    virtual void MakeEntry_(const std::string& /*firstLabel*/, TableContent /*map*/) {}
    /// With `smallTable` set, these receive the label row and where each data row lies in the text, in bytes.
    virtual void SetSLabel(const List<std::string>& /*sLabel*/) {}
    virtual Result<> RegLine(const std::string& /*sKey*/, int /*lineno*/, int /*linestart*/, int /*lineend*/) {
        return {};
    }

    bool AlwaysExist() const { return m_bAlwaysExist; }

    /// Reads the header lines, and gives every other line to `ReadRow`. Logs what stopped it.
    bool ReadLines(std::string_view data);
    virtual Result<> ReadRow(List<std::string> cells, const TableLines& line);
    /// Logs a row that hasn't.
    bool HasCellCount(const List<std::string>& cells, int count, const TableLines& line) const;

    bool m_bAlwaysExist = false; ///< the table reads its text on arrival and doesn't keep it
    std::string textAsset;
    bool smallTable = false;

private:
    Result<> ReadLine(const TableLines& line);

    std::optional<List<std::string>> m_labelRow; ///< of the text that is being read
};
