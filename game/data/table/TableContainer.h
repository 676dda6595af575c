#pragma once
#include "game/data/table/Cells.h"

/// Where a row lies in its table's text.
struct LineRecord {
    int number = 0;
    int start = 0;
    int end = 0; ///< behind the line break
};

/// A map whose entries are made from their registered lines when they are first read. Without a maker it is a plain
/// map. Making an entry moves the others: keep no reference across a read.
template<class T1, class T2> class TableContainer {
public:
    /// False when the key is registered already; its first line then stays.
    bool RegLine(TableKey<T1> k, int lineno, int linestart, int lineend) {
        return _mKeyLineno.tryAdd(k, {lineno, linestart, lineend});
    }

    bool ContainsKey(TableKey<T1> k) const { return MakeEntryFun ? _mKeyLineno.contains(k) : m_built.contains(k); }
    List<T1> Keys() const { return MakeEntryFun ? _mKeyLineno.keys() : m_built.keys(); }
    int Count() const { return MakeEntryFun ? _mKeyLineno.size() : m_built.size(); }

    /// nullptr for a missing key.
    const T2* TryGetValue(TableKey<T1> key) {
        if (!m_built.contains(key) && ContainsKey(key)) m_built.tryAdd(key, MakeEntryFun(key, _mKeyLineno.at(key)));
        return m_built.find(key);
    }
    /// Sees only the entries that have been made.
    const T2* TryGetValueBase(TableKey<T1> key) const { return m_built.find(key); }
    /// Raises a `Fault` for a missing key.
    const T2& operator[](TableKey<T1> k) {
        if (const T2* entry = TryGetValue(k)) return *entry;
        throw Fault(concat(k));
    }
    void Set(TableKey<T1> k, T2 value) {
        m_built[k] = std::move(value);
        _mKeyLineno[k] = {};
    }

    Callback<T2(TableKey<T1>, LineRecord)> MakeEntryFun;

private:
    Dictionary<T1, LineRecord> _mKeyLineno;
    Dictionary<T1, T2> m_built;
};
