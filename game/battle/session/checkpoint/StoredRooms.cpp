#include "game/battle/session/checkpoint/StoredRooms.h"

#include "engine/assets/Preferences.h"
#include "game/battle/dungeon/data/DungeonRoomObjectData.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/session/checkpoint/PlayerPrefsKey.h"
#include "game/battle/session/checkpoint/StoredList.h"
#include "game/net/CJsonValue.h"

namespace StoredRooms {

namespace {

using Key = PlayerPrefsKey;
using Records = DungeonRoom::Records;

StoredList RoomIDs() { return {Key::RoomCachesName, Key::RoomCachesWaveStateName, Key::DictKeyName}; }
std::string WaveKeyOf(std::string_view roomID) { return concat(Key::RoomCachesWaveStateName, Key::IndexName, roomID); }
StoredList FlatList(const char* key) { return {key, concat(key, Key::ListCountName)}; }

/// The count of groups lies under the bare key, and each group is a list of its own.
int GroupCount() { return FlatList(Key::RoomObjectDataDobjectName).Count(); }
StoredList Group(int index) {
    constexpr const char* key = Key::RoomObjectDataDobjectName;
    return {concat(key, Key::ListCountName, index), concat(key, Key::IndexName, index, Key::IndexName)};
}

List<std::string> TextsOf(const Records& records) {
    List<std::string> texts;
    for (const Ref<DungeonRoomObjectData>& record : records) texts.add(toJson(record->ToData()));
    return texts;
}

Records RecordsOf(const List<std::string>& texts) {
    Records records;
    for (const std::string& text : texts) {
        const CJsonValue data(text);
        if (data.GetMap().empty()) continue;
        try {
            records.add(make<DungeonRoomObjectData>(data.GetMap()));
        } catch (const Fault& fault) {
            logWarning("The checkpoint has a damaged record: ", fault.what());
        }
    }
    return records;
}

} // namespace

void Write(const ZephMainController& battle) {
    Delete();
    Dictionary<std::string, RoomCache> caches = battle.Dungeon->RoomsCaches;
    if (const Ref<DungeonRoom> room = battle.CurrentRoom(); room->IsWaveDone()) caches[room->RoomID].Wave_Done = true;
    RoomIDs().Write(caches.keys());
    for (const auto& [roomID, cache] : caches) Preferences::setInteger(WaveKeyOf(roomID), cache.Wave_Done);

    FlatList(Key::RoomObjectDataTreasureName).Write(TextsOf(battle.TreasureObjectData));
    FlatList(Key::RoomObjectDataChestName).Write(TextsOf(battle.ChestData));
    Preferences::setInteger(Key::RoomObjectDataDobjectName, battle.DObjectData.size());
    for (int i = 0; i < battle.DObjectData.size(); ++i) Group(i).Write(TextsOf(battle.DObjectData[i]));
    ValueList traps;
    for (const std::string& text : TextsOf(battle.TrapData)) traps.add(text);
    Preferences::setText(Key::TrapData, toJson(traps));
}

void Read(ZephMainController& battle) {
    for (const std::string& roomID : RoomIDs().Read())
        battle.Dungeon->RoomsCaches.tryAdd(roomID, {.Wave_Done = Preferences::integer(WaveKeyOf(roomID)) == 1});

    battle.TreasureObjectData = RecordsOf(FlatList(Key::RoomObjectDataTreasureName).Read());
    battle.ChestData = RecordsOf(FlatList(Key::RoomObjectDataChestName).Read());
    battle.DObjectData.clear();
    for (int i = 0, count = GroupCount(); i < count; ++i) battle.DObjectData.add(RecordsOf(Group(i).Read()));
    List<std::string> traps;
    for (const Value& text : CJsonValue(Preferences::text(Key::TrapData)).GetList())
        traps.add(CJsonValue::Cast<std::string>(text));
    battle.TrapData = RecordsOf(traps);
}

void Delete() {
    for (const std::string& roomID : RoomIDs().Read()) Preferences::remove(WaveKeyOf(roomID));
    RoomIDs().Delete();
    FlatList(Key::RoomObjectDataTreasureName).Delete();
    FlatList(Key::RoomObjectDataChestName).Delete();
    for (int i = 0, count = GroupCount(); i < count; ++i) Group(i).Delete();
    Preferences::remove(Key::RoomObjectDataDobjectName);
    Preferences::remove(Key::TrapData);
}

} // namespace StoredRooms
