#include "game/battle/session/checkpoint/StoredDrops.h"

#include "engine/assets/Preferences.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/session/checkpoint/PlayerPrefsKey.h"
#include "game/battle/session/checkpoint/StoredList.h"
#include "game/net/CJsonValue.h"

// A list is stored as a JSON object whose members are named by a stem and the index.
namespace StoredDrops {

namespace {

using Key = PlayerPrefsKey;
using DropType = DropManager::DropType;

struct Counters {
    const char* key;
    List<int> DropManager::* values;
};
struct Table {
    const char* key;
    DropItems DropManager::* entries;
    DropType type;
};
struct Family {
    const char* prefix;
    List<DropItems> DropManager::* lists;
    /// Nothing for the lists that only arrange the entries of others.
    std::optional<DropType> type = {};
    const char *countMark = Key::ListCountName, *listMark = Key::ListCountName, *memberMark = Key::IndexName;

    StoredList Stored() const { return {concat(prefix, countMark), concat(prefix, listMark)}; }
    std::string MemberStem(int list) const { return concat(prefix, memberMark, list, Key::IndexName); }
};

constexpr std::array counters{Counters{Key::itemLeftName, &DropManager::itemLeft},
                              Counters{Key::moneyLeftName, &DropManager::moneyLeft}};
constexpr std::array tables{Table{Key::stageDropName, &DropManager::stageDrop, DropType::stageDrop},
                            Table{Key::levelDropName, &DropManager::levelDrop, DropType::levelDrop},
                            Table{Key::objectDropName, &DropManager::objectDrop, DropType::objectDrop},
                            Table{Key::eliteDropName, &DropManager::eliteDrop, DropType::eliteDrop},
                            Table{Key::bossDropName, &DropManager::bossDrop, DropType::bossDrop},
                            Table{Key::specChestDropName, &DropManager::specChestDrop, DropType::specChestDrop}};
constexpr std::array families{
    Family{Key::ChestDropName, &DropManager::ChestDrop, DropType::ChestDrop},
    Family{Key::eachChestDataName, &DropManager::eachChestData},
    Family{Key::intoGoblinDropName, &DropManager::intoGoblinDrop, DropType::intoGoblinDrop},
    Family{
        Key::eliteTempDropName, &DropManager::eliteTempDrop, {}, Key::ArrayCountName, Key::ArrayName, Key::ArrayName},
    Family{Key::guildDropName, &DropManager::guildDrop, DropType::guildDrop}};

std::string TextOf(const DropItems& entries, std::string_view stem) {
    ValueMap members;
    for (int i = 0; i < entries.size(); ++i) members[concat(stem, i)] = entries[i]->ToData();
    return toJson(members);
}

DropItems EntriesOf(std::string text, std::string_view stem) {
    const CJsonValue members(std::move(text));
    DropItems entries;
    for (int i = 0; i < members.GetMap().size(); ++i)
        if (const CJsonValue entry = members.Child(concat(stem, i)); entry.Contains(DropItemKey::ItemIDName))
            entries.add(make<DropItem>(entry.GetMap()));
    return entries;
}

void ReadFamily(DropManager& drops, const Family& family) {
    const List<std::string> texts = family.Stored().Read();
    if (family.type == DropType::ChestDrop && !texts.empty())
        drops.ChestDrop = List<DropItems>(DropManager::chestKindCount);
    for (int list = 0; list < texts.size(); ++list) {
        const DropItems entries = EntriesOf(texts[list], family.MemberStem(list));
        if (!family.type) (drops.*family.lists).add(entries);
        else
            for (const Ref<DropItem>& entry : entries) drops.AddDropItem(*family.type, entry, list);
    }
}

} // namespace

void Write(const DropManager& drops, const Dictionary<std::string, int>& undropped) {
    Delete();
    for (const auto& [key, values] : counters) {
        ValueMap members;
        for (const int value : drops.*values) members[concat(key, Key::IndexName, members.size())] = value;
        Preferences::setText(key, toJson(members));
    }
    for (const Table& table : tables)
        if (const DropItems& entries = drops.*table.entries; !entries.empty())
            Preferences::setText(table.key, TextOf(entries, concat(table.key, Key::IndexName)));
    for (const Family& family : families) {
        List<std::string> texts;
        for (const DropItems& entries : drops.*family.lists)
            texts.add(TextOf(entries, family.MemberStem(texts.size())));
        family.Stored().Write(texts);
    }
    ValueMap collection;
    for (const auto& [itemID, amount] : drops.GetCurrentCollection()) collection[itemID] = amount;
    for (const auto& [itemID, amount] : undropped)
        collection[itemID] = drops.GetCurrentCollection().valueOr(itemID) + amount;
    if (!collection.empty()) Preferences::setText(Key::currentDropDataName, toJson(collection));
}

void Read(DropManager& drops) {
    for (const auto& [key, values] : counters) {
        const CJsonValue members(Preferences::text(key));
        for (int i = 0; i < (drops.*values).size(); ++i)
            (drops.*values)[i] = members.Get<int>(concat(key, Key::IndexName, i));
    }
    for (const Table& table : tables)
        for (const Ref<DropItem>& entry : EntriesOf(Preferences::text(table.key), concat(table.key, Key::IndexName)))
            drops.AddDropItem(table.type, entry);
    for (const Family& family : families) ReadFamily(drops, family);
    drops.LoadCollectionData(CJsonValue::NamedIntegers(CJsonValue(Preferences::text(Key::currentDropDataName)).Root()));
}

void Delete() {
    for (const Counters& counter : counters) Preferences::remove(counter.key);
    for (const Table& table : tables) Preferences::remove(table.key);
    for (const Family& family : families) family.Stored().Delete();
    Preferences::remove(Key::currentDropDataName);
}

} // namespace StoredDrops
