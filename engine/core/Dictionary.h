#pragma once
#include "engine/core/List.h"

#include <concepts>
#include <string>
#include <string_view>

namespace engine {

/// Where the entry with a given hash lies. Shared by all dictionaries, compiled once.
class HashIndex {
public:
    /// Goes through the places that may hold the hash, -1 at the end: start with first(), go on with next().
    int first(std::uint32_t hash, std::uint32_t& slot) const noexcept;
    int next(std::uint32_t hash, std::uint32_t& slot) const noexcept;

    /// Notes the entry just appended.
    void add(std::uint32_t hash);
    /// Later entries move one place down.
    void remove(int place);
    void clear() noexcept;

private:
    void enter(int place);
    void rebuild(int slotCount);

    List<std::uint32_t> hashes; ///< by place
    List<int> slots;            ///< place + 1, or 0 when free
};

std::uint32_t hashOf(std::string_view text) noexcept;
std::uint32_t hashOf(std::uint64_t number) noexcept;

/// A map that keeps its entries in the order in which they were added; game rules depend on that order.
/// Keys are texts, integers or enumerations. Adding or erasing moves the entries: keep no pointer across it.
template<class K, class V> class Dictionary {
    static constexpr bool byText = std::same_as<K, std::string>;
    using Key = std::conditional_t<byText, std::string_view, K>;

public:
    struct Entry {
        K key;
        V value;
        friend bool operator==(const Entry& a, const Entry& b) { return a.key == b.key && a.value == b.value; }
    };
    using value_type = Entry;
    using const_iterator = const Entry*;

    Dictionary() noexcept = default;
    Dictionary(std::initializer_list<Entry> from) {
        for (const Entry& entry : from) (*this)[entry.key] = entry.value;
    }

    int size() const noexcept { return entries.size(); }
    bool empty() const noexcept { return entries.empty(); }
    Entry* begin() noexcept { return entries.begin(); }
    Entry* end() noexcept { return entries.end(); }
    const Entry* begin() const noexcept { return entries.begin(); }
    const Entry* end() const noexcept { return entries.end(); }
    List<K> keys() const {
        List<K> all;
        for (const Entry& entry : entries) all.add(entry.key);
        return all;
    }
    List<V> values() const {
        List<V> all;
        for (const Entry& entry : entries) all.add(entry.value);
        return all;
    }

    bool contains(Key key) const noexcept { return placeOf(key) >= 0; }
    V* find(Key key) noexcept {
        const int place = placeOf(key);
        return place < 0 ? nullptr : &entries.begin()[place].value;
    }
    const V* find(Key key) const noexcept { return const_cast<Dictionary*>(this)->find(key); }
    V valueOr(Key key, V fallback = V()) const {
        const V* value = find(key);
        return value ? *value : fallback;
    }
    /// The value of a key that must exist.
    V& at(Key key) {
        if (V* value = find(key)) return *value;
        failOnMissingKey();
    }
    const V& at(Key key) const { return const_cast<Dictionary*>(this)->at(key); }

    /// The value of the key, added when missing.
    V& operator[](Key key) {
        if (V* value = find(key)) return *value;
        const std::uint32_t keyHash = hash(key);
        V& added = entries.add({K(key), V()}).value;
        index.add(keyHash);
        return added;
    }
    /// Adds the entry unless the key is there already; says whether it did.
    bool tryAdd(Key key, V value) {
        if (contains(key)) return false;
        (*this)[key] = std::move(value);
        return true;
    }
    bool erase(Key key) {
        const int place = placeOf(key);
        if (place < 0) return false;
        index.remove(place);
        entries.removeAt(place);
        return true;
    }
    void clear() noexcept {
        index.clear();
        entries.clear();
    }

    /// Equal means: the same entries in the same order.
    friend bool operator==(const Dictionary& a, const Dictionary& b) { return a.entries == b.entries; }

private:
    static std::uint32_t hash(Key key) noexcept {
        if constexpr (byText) return hashOf(key);
        else return hashOf(static_cast<std::uint64_t>(key));
    }
    int placeOf(Key key) const noexcept {
        const std::uint32_t keyHash = hash(key);
        std::uint32_t slot;
        int place = index.first(keyHash, slot);
        while (place >= 0 && !(entries.begin()[place].key == key)) place = index.next(keyHash, slot);
        return place;
    }

    List<Entry> entries; ///< comes first: run-time types walk a dictionary as the list of its entries
    HashIndex index;
};

} // namespace engine
