#include "game/battle/characters/monster/BossKind.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/contents/drops/TreasureStock.h"
#include "game/battle/dungeon/data/DungeonKeys.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/session/checkpoint/PlayerPrefController.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/RoundInfo.h"
#include "game/model/battle/BattleInfo.h"
#include "game/net/CJsonValue.h"

namespace {

/// Those that can drop an item. Of each group, as many appear as it allows or has places for.
int CountObjects(const Value& roomData) {
    const CJsonValue room = CJsonValue::CreateFromObject(roomData);
    const auto file = room.Get<std::string>(RoomDataKey::RoomObjects);
    const CJsonValue objects =
        file.empty() ? room : CJsonValue::CreateFromObject(DungeonRoom::LoadRoomData_Static(file));
    int count = 0;
    for (const CJsonValue& group : objects.Entries(RoomDataKey::Dobjects))
        if (group.Contains(DungeonDObjectDataKey::DObjectType) &&
            !DropManager::ContainsVesselName(group.Get<std::string>(DungeonDObjectDataKey::DObjectType)))
            count += std::min(group.Get<int>(DungeonDObjectDataKey::MaxRandomCount),
                              group.Child(DungeonDObjectDataKey::Children).GetList().size());
    return count;
}

bool HasBoss(const Dungeon& dungeon) {
    for (const Ref<Game::RoundInfo>& round : dungeon.roundInfos)
        for (const Ref<Game::EnemyInfo>& entry : round->enemyInfos)
            if (entry->m_Boss == BossKind::RoundBoss || entry->m_Boss == BossKind::Uncounted) return true;
    return false;
}

/// What a kind of chest holds in a battle without a server: single coins that may be there and that surely are, and the
/// fewest heaps.
struct MadeUpChest {
    int possibleCoins, sureCoins, fewestHeaps;
};
/// By type, from 1.
constexpr std::array<MadeUpChest, DropManager::chestKindCount> madeUpChests{
    {{0, 5, 0}, {9, 1, 1}, {9, 2, 2}, {8, 3, 3}}};

} // namespace

void DropManager::InitClientData(const Ref<Dungeon>& dungeon) {
    using enum DropShares::Takers;
    constexpr int readySkillBalls = 15;
    if (!dungeon) return;
    const List<int>& monstersByRound = dungeon->mainEnemyEachRoundCounts;
    int objectCount = 0;
    for (const auto& room : dungeon->RoomsData) objectCount += CountObjects(room.value);
    // What was planned for a source that the dungeon lacks isn't lost.
    if (!HasBoss(*dungeon)) levelDrop.append(std::exchange(bossDrop, {}));
    if (dungeon->totalEliteEnemyCount() < 1) levelDrop.append(std::exchange(eliteDrop, {}));
    if (objectCount < 1) levelDrop.append(std::exchange(objectDrop, {}));
    DealToMonsters(*dungeon);
    objectShares = {objectDrop, objectCount, others};
    if (ZephMainController::Instance()->GameMode(Game::BattleType::Guild))
        for (int round = 0; round < guildRoundCount; ++round)
            guildShares.add({guildDrop[round], monstersByRound.valueOr(round), others});
    for (const std::string& ball : SkillHealBalls) TreasureStock::Add({{ball, readySkillBalls}});
}

void DropManager::DealToObjectsAfterResume(int standingHere) {
    const ZephMainController& battle = *ZephMainController::Instance();
    int objectCount = standingHere;
    for (const auto& [roomID, room] : battle.Dungeon->RoomsData)
        if (roomID != battle.CurrentRoom()->RoomID && !battle.Dungeon->RoomsCaches.contains(roomID))
            objectCount += CountObjects(room);
    objectShares = {objectDrop, objectCount, DropShares::Takers::others};
}

int DropManager::MonstersToCome(const Dungeon& dungeon, int round) {
    const std::string& resumedID = BattleInfo::Instance()->SaveController()->LoadedRoundID;
    const int resumed = dungeon.GetRoundIndex(parseInteger(resumedID).value_or(0));
    const bool isBeforeResume = round < resumed && dungeon.roundsRoomId[round] == dungeon.roundsRoomId[resumed];
    const bool isFought = isBeforeResume || dungeon.RoomsCaches.valueOr(dungeon.roundsRoomId[round]).Wave_Done;
    return isFought ? 0 : dungeon.mainEnemyEachRoundCounts[round];
}

void DropManager::DealToMonsters(const Dungeon& dungeon) {
    int monsterCount = 0;
    for (int round = 0; round < dungeon.mainEnemyEachRoundCounts.size(); ++round)
        monsterCount += MonstersToCome(dungeon, round);
    DropItems ofMonsters = levelDrop;
    ofMonsters.append(stageDrop);
    if (!monsterShares.HasLeft(GetCount(ofMonsters, true), monsterCount))
        monsterShares = {ofMonsters, monsterCount, DropShares::Takers::monsters};
}

void DropManager::InitEliteEnemyData() {
    const int eliteCount = ZephMainController::Instance()->Dungeon->totalEliteEnemyCount();
    if (eliteCount < 1) return;
    eliteTempDrop = List<DropItems>(eliteCount);
    const int each = eliteDrop.size() / eliteCount;
    for (int i = 0; i < eliteDrop.size(); ++i)
        eliteTempDrop[each == 0 ? eliteCount - 1 : std::min(i / each, eliteCount - 1)].add(eliteDrop[i]);
}

void DropManager::InitChestData() {
    Dungeon& dungeon = *ZephMainController::Instance()->Dungeon;
    if (BattleInfo::Instance()->IsPVP || dungeon.appearedChests.empty()) return;
    if (isUsingServer && ChestDrop.size() != chestKindCount) {
        if (isResumed)
            return PlayerPrefController::LoadingDataError(
                "Error loading save data! delete all save data, and return to lobby.");
        logWarning("The plan of the drops says nothing of chests, so they stay empty.");
        ChestDrop = List<DropItems>(chestKindCount);
    }

    const bool isRestored = !eachChestData.empty();
    while (eachChestData.size() < dungeon.appearedChests.size()) eachChestData.add({});
    if (isRestored) UseClientChestType(dungeon);
    else if (isUsingServer) GivenDropToEachChest(dungeon);
    if (!isUsingServer) GivenDropToEachChest_Client(dungeon);
}

// Each kind's list goes whole into one chest, which thereby becomes of that kind; the best first, while there are
// chests.
void DropManager::GivenDropToEachChest(Dungeon& dungeon) {
    List<int> freeChests;
    for (int number = 0; number < dungeon.appearedChests.size(); ++number)
        if (dungeon.appearedChests[number] != specialChest) freeChests.add(number);

    for (int kind = 0; kind < chestKindCount && !freeChests.empty(); ++kind) {
        if (ChestDrop[kind].empty()) continue;
        const int number = freeChests.removeAt(Random::shared().range(0, freeChests.size()));
        dungeon.appearedChests[number] = chestKindCount - kind;
        eachChestData[number] = ChestDrop[kind];
        for (const Ref<DropItem>& entry : ChestDrop[kind]) entry->SetChestType(chestKindCount - kind);
    }
}

void DropManager::UseClientChestType(Dungeon& dungeon) const {
    for (int number = 0; number < dungeon.appearedChests.size(); ++number) {
        int& type = dungeon.appearedChests[number];
        if (type == specialChest) continue;
        for (const Ref<DropItem>& entry : eachChestData[number]) type = std::max(type, entry->ChestType());
    }
}

void DropManager::GivenDropToEachChest_Client(const Dungeon& dungeon) {
    constexpr float coinChance = 0.25f;
    Random& random = Random::shared();
    for (int number = 0; number < dungeon.appearedChests.size(); ++number) {
        const int type = dungeon.appearedChests[number];
        if (type < 1 || type > chestKindCount) continue;
        const auto put = [&](int gold) {
            eachChestData[number].add(make<DropItem>(std::string(MoneyItemID), gold));
            ++itemLeft[static_cast<int>(DropType::ChestDrop)];
        };
        const MadeUpChest& chest = madeUpChests[type - 1];
        for (int i = 0; i < chest.possibleCoins + chest.sureCoins; ++i)
            if (i >= chest.possibleCoins || random.fraction() <= coinChance) put(1);
        for (int heaps = chest.fewestHeaps + random.range(0, 2); heaps > 0; --heaps)
            put(random.range(leastHeap, mostHeap + 1));
    }
}
