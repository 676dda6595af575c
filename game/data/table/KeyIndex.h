#pragma once
#include "game/data/table/Cells.h"

/// A map that also keeps its keys as a list, in the order of their arrival, to hand out without copying.
template<class K, class V> class KeyIndex {
public:
    const List<K>& Keys() const { return m_keys; }
    int Count() const { return m_keys.size(); }
    const V* Find(TableKey<K> key) const { return m_values.find(key); }
    /// Raises a `Fault` for a missing key.
    const V& At(TableKey<K> key) const { return m_values.at(key); }

    /// False when the key is taken; its value then stays.
    bool TryAdd(TableKey<K> key, V value) {
        if (!m_values.tryAdd(key, std::move(value))) return false;
        m_keys.add(K(key));
        return true;
    }
    V& FindOrAdd(TableKey<K> key) {
        V& value = m_values[key];
        if (m_keys.size() < m_values.size()) m_keys.add(K(key));
        return value;
    }

private:
    List<K> m_keys;
    Dictionary<K, V> m_values;
};
