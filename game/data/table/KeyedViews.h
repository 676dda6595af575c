#pragma once
#include "game/data/table/GUtTableEX.h"

// The five shapes of table that the game reads. Keys are `int`, `std::int64_t` or `std::string`.
//
// `GetValue(keys…, label, df)` reads one cell by the rules of `TableRow::Get`, so a missing key, row or column is never
// a failure; `Row(keys…)` serves to read several. Keys and rows come in the order of the text, and lists of keys are
// the table's own, not copies. Of two rows with the same keys the first counts and the second is logged.

/// Rows by position.
class GUtTableKey0List : public GUtTableEX {
public:
    explicit GUtTableKey0List(TablePath sPath) : GUtTableEX(std::move(sPath)) {}

    int Count() const { return m_iCount; }
    TableRow Row(int index) const { return RowAt(index >= 0 && index < m_iCount ? &index : nullptr); }
    template<class V> CellValue<V> GetValue(int index, std::string_view sLabel, const V& df) const {
        return Row(index).Get(sLabel, df);
    }

private:
    Result<> SetID_(int, const List<std::string>&) override {
        ++m_iCount;
        return {};
    }
    void ClearIndex() override { m_iCount = 0; }

    int m_iCount = 0;
};

/// What the views with keys share: an index from the first key to an `Entry`.
template<class T, class Entry> class GUtTableKeyed : public GUtTableEX {
public:
    /// The number of different first keys.
    int Count() { return Index().Count(); }
    const List<T>& GetIDList() { return Index().Keys(); }

protected:
    using GUtTableEX::GUtTableEX;

    const KeyIndex<T, Entry>& Index() {
        ParseText_();
        return m_ID;
    }

    KeyIndex<T, Entry> m_ID;

private:
    void ClearIndex() override { m_ID = {}; }
};

/// One row for a key.
template<class T> class GUtTableKey1 : public GUtTableKeyed<T, int> {
public:
    explicit GUtTableKey1(TablePath sPath, bool alwaysExist = false)
        : GUtTableKeyed<T, int>(std::move(sPath), 1, alwaysExist) {}

    bool HasKey(TableKey<T> id) { return this->Index().Find(id); }
    TableRow Row(TableKey<T> id) { return this->RowAt(this->Index().Find(id)); }
    template<class V> CellValue<V> GetValue(TableKey<T> id, std::string_view sLabel, const V& df) {
        return Row(id).Get(sLabel, df);
    }
    /// The stored cells of the key's row; nullptr when the key is missing.
    const List<std::string>* GetDataList(TableKey<T> id) { return Row(id).Cells(); }

private:
    Result<> SetID_(int index, const List<std::string>& sParams) override {
        const auto id = ConvertCell<T>(sParams[0]);
        if (!id) return this->BadKey(sParams);
        if (!this->m_ID.TryAdd(*id, index)) this->LogKeyConflict(index);
        return {};
    }
};

/// Any number of rows for a key, counted from 0.
template<class T> class GUtTableKey1List : public GUtTableKeyed<T, List<int>> {
public:
    explicit GUtTableKey1List(TablePath sPath) : GUtTableKeyed<T, List<int>>(std::move(sPath), 1) {}

    bool HasKey(TableKey<T> id) { return this->Index().Find(id); }
    /// The number of the key's rows.
    int GetIDCount(TableKey<T> id) {
        const List<int>* positions = this->Index().Find(id);
        return positions ? positions->size() : 0;
    }
    TableRow Row(TableKey<T> id, int index) {
        const List<int>* positions = this->Index().Find(id);
        return this->RowAt(positions && positions->hasIndex(index) ? &(*positions)[index] : nullptr);
    }
    /// All rows of the key.
    List<TableRow> GetDataList(TableKey<T> id) {
        List<TableRow> rows;
        if (const List<int>* positions = this->Index().Find(id))
            for (const int position : *positions) rows.add({*this, position});
        return rows;
    }
    template<class V> CellValue<V> GetValue(TableKey<T> id, int index, std::string_view sLabel, const V& df) {
        return Row(id, index).Get(sLabel, df);
    }
    /// One column of the key's rows, with 0 for an empty number; empty when the key or column is missing.
    template<class V> List<V> GetValueList(TableKey<T> id, std::string_view sLabel) {
        List<V> values;
        if (this->HasLabel(sLabel))
            for (const TableRow& row : GetDataList(id)) values.add(row.Get(sLabel, V()));
        return values;
    }
    /// An `R(id, index)` for each of the key's rows; a reference to it when R is an `Object`.
    template<class R> auto MakeRecords(const T& id) {
        constexpr bool isShared = std::derived_from<R, Object>;
        List<std::conditional_t<isShared, Ref<R>, R>> records;
        for (int index = 0; index < GetIDCount(id); ++index) {
            if constexpr (isShared) records.add(make<R>(id, index));
            else records.add(R(id, index));
        }
        return records;
    }

private:
    Result<> SetID_(int index, const List<std::string>& sParams) override {
        const auto id = ConvertCell<T>(sParams[0]);
        if (!id) return this->BadKey(sParams);
        this->m_ID.FindOrAdd(*id).add(index);
        return {};
    }
};

/// What the views with two and three keys share.
template<class T1, class T2, class Entry> class GUtTableKeyedTwice : public GUtTableKeyed<T1, KeyIndex<T2, Entry>> {
public:
    /// The number of second keys under `id`.
    int GetIDCount(TableKey<T1> id) {
        const auto* second = this->Index().Find(id);
        return second ? second->Count() : 0;
    }
    /// Raises a `Fault` when `id` is missing.
    const List<T2>& GetID2List(TableKey<T1> id) { return this->Index().At(id).Keys(); }

protected:
    using GUtTableKeyed<T1, KeyIndex<T2, Entry>>::GUtTableKeyed;

    const Entry* Find(TableKey<T1> id, TableKey<T2> id2) {
        const auto* second = this->Index().Find(id);
        return second ? second->Find(id2) : nullptr;
    }
};

/// One row for a pair of keys.
template<class T1, class T2> class GUtTableKey2 : public GUtTableKeyedTwice<T1, T2, int> {
public:
    explicit GUtTableKey2(TablePath sPath) : GUtTableKeyedTwice<T1, T2, int>(std::move(sPath), 2) {}

    bool HasKey(TableKey<T1> id, TableKey<T2> id2) { return this->Find(id, id2); }
    TableRow Row(TableKey<T1> id, TableKey<T2> id2) { return this->RowAt(this->Find(id, id2)); }
    template<class V> CellValue<V> GetValue(TableKey<T1> id, TableKey<T2> id2, std::string_view sLabel, const V& df) {
        return Row(id, id2).Get(sLabel, df);
    }

private:
    Result<> SetID_(int index, const List<std::string>& sParams) override {
        const auto id = ConvertCell<T1>(sParams[0]);
        const auto id2 = ConvertCell<T2>(sParams[1]);
        if (!id || !id2) return this->BadKey(sParams);
        if (!this->m_ID.FindOrAdd(*id).TryAdd(*id2, index)) this->LogKeyConflict(index);
        return {};
    }
};

/// One row for three keys.
template<class T1, class T2, class T3> class GUtTableKey3 : public GUtTableKeyedTwice<T1, T2, KeyIndex<T3, int>> {
public:
    explicit GUtTableKey3(TablePath sPath) : GUtTableKeyedTwice<T1, T2, KeyIndex<T3, int>>(std::move(sPath), 3) {}

    bool HasKey(TableKey<T1> id, TableKey<T2> id2, TableKey<T3> id3) { return static_cast<bool>(Row(id, id2, id3)); }
    /// The number of third keys under the pair.
    int GetID2Count(TableKey<T1> id, TableKey<T2> id2) {
        const auto* third = this->Find(id, id2);
        return third ? third->Count() : 0;
    }
    /// Raises a `Fault` when the pair is missing.
    const List<T3>& GetID3List(TableKey<T1> id, TableKey<T2> id2) { return this->Index().At(id).At(id2).Keys(); }
    TableRow Row(TableKey<T1> id, TableKey<T2> id2, TableKey<T3> id3) {
        const auto* third = this->Find(id, id2);
        return this->RowAt(third ? third->Find(id3) : nullptr);
    }
    template<class V>
    CellValue<V> GetValue(TableKey<T1> id, TableKey<T2> id2, TableKey<T3> id3, std::string_view sLabel, const V& df) {
        return Row(id, id2, id3).Get(sLabel, df);
    }

private:
    Result<> SetID_(int index, const List<std::string>& sParams) override {
        const auto id = ConvertCell<T1>(sParams[0]);
        const auto id2 = ConvertCell<T2>(sParams[1]);
        const auto id3 = ConvertCell<T3>(sParams[2]);
        if (!id || !id2 || !id3) return this->BadKey(sParams);
        if (!this->m_ID.FindOrAdd(*id).FindOrAdd(*id2).TryAdd(*id3, index)) this->LogKeyConflict(index);
        return {};
    }
};
