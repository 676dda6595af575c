#pragma once
#include "game/data/table/Cells.h"

/// Base of the records that a `GUtTableLoader` fills from its rows.
class GUtTableEntry : public Object {
public:
    /// Reads the fields from the cells of a row. A `Fault` ends this row only.
    virtual void Serialize(const List<std::string>& /*sRow*/) {}

    /// Raises a `Fault` when the cell is not a T.
    template<class T> static T Convert(std::string_view value) {
        if (const std::optional<T> converted = ConvertCell<T>(value)) return *converted;
        throw Fault(concat("\"", value, "\" is not a number of the expected kind"));
    }
    template<class T> static T ConvertOrDefault(std::string_view value, T defaultValue) {
        return ConvertCell<T>(value).value_or(defaultValue);
    }
};
