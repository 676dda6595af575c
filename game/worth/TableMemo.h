#pragma once
#include "game/data/DataTypes.h"
#include "game/data/table/GUtTableEX.h"

/// Keeps what was worked out from single rows of a table until the table takes another text.
/// Cells are stored as texts, and one hero's power rests on about a thousand of them.
///
///     static TableMemo<AttributePoints> wings;
///     return wings.Get(table, {wingID}, [&] { return ReadWing(table.Row(wingID)); });
template<class V> class TableMemo {
public:
    /// Up to two numbers.
    struct Key {
        int first = 0;
        int second = 0;
    };

    template<class F> V Get(const GUtTableEX& table, Key key, F compute) {
        Dictionary<std::int64_t, V>& values = kept.Get(table, [](auto&) {});
        const auto packed = static_cast<std::int64_t>(key.first) << 32 | static_cast<std::uint32_t>(key.second);
        if (const V* value = values.find(packed)) return *value;
        return values[packed] = compute();
    }

private:
    DerivedFromTable<Dictionary<std::int64_t, V>> kept;
};
