// A room is destroyed when the party leaves it. The records of its chests, traps, breakable objects and drops stay with
// the battle, so that the room can be built again as it was left, and so that the checkpoint can store it.
#include "game/battle/ai/core/iAI.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/contents/chests/ChestController.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/contents/drops/TreasureObject.h"
#include "game/battle/dungeon/data/DungeonRoomObjectData.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/rooms/BattleRooms.h"
#include "game/battle/hud/HUDGameUI.h"

#include <functional>

namespace {

using RoomRecord = Ref<DungeonRoomObjectData>;
using RoomRecords = List<RoomRecord>;
enum class Where { thisRoom, otherRooms };

auto LiesIn(const Scene3D& battle, Where where) {
    return [room = battle.CurrentRoom(), where](const RoomRecord& record) {
        return (room && record->belongToRoomID == room->RoomID) == (where == Where::thisRoom);
    };
}

RoomRecords RecordsIn(const Scene3D& battle, Where where, RoomRecords records) {
    records.removeIf(std::not_fn(LiesIn(battle, where)));
    return records;
}

List<RoomRecords> GroupsIn(const Scene3D& battle, Where where, List<RoomRecords> groups) {
    for (RoomRecords& group : groups) group.removeIf(std::not_fn(LiesIn(battle, where)));
    return groups;
}

bool AnyInThisRoom(const Scene3D& battle, const RoomRecords& records) {
    return std::ranges::any_of(records, LiesIn(battle, Where::thisRoom));
}

} // namespace

RoomRecords ZephMainController::GetTreasureObjectInThisRoom() const {
    return RecordsIn(*this, Where::thisRoom, TreasureObjectData);
}

RoomRecords ZephMainController::GetTreasureObjectNotInThisRoom() const {
    return RecordsIn(*this, Where::otherRooms, TreasureObjectData);
}

RoomRecords ZephMainController::GetTrapInThisRoom() const { return RecordsIn(*this, Where::thisRoom, TrapData); }

RoomRecords ZephMainController::GetChestDataInThisRoom() const { return RecordsIn(*this, Where::thisRoom, ChestData); }

RoomRecords ZephMainController::GetChestDataNotInThisRoom() const {
    return RecordsIn(*this, Where::otherRooms, ChestData);
}

List<RoomRecords> ZephMainController::GetDObjectInThisRoom() const {
    return GroupsIn(*this, Where::thisRoom, DObjectData);
}

List<RoomRecords> ZephMainController::GetDObjectNotInThisRoom() const {
    return GroupsIn(*this, Where::otherRooms, DObjectData);
}

bool ZephMainController::IsThisRoomHaveTrapData() const { return AnyInThisRoom(*this, TrapData); }

bool ZephMainController::IsThisRoomHaveDObjectData() const {
    return std::ranges::any_of(DObjectData, [this](const RoomRecords& group) { return AnyInThisRoom(*this, group); });
}

int ZephMainController::GetTreasureObjectCountInThisRoom() const {
    return std::ranges::count_if(TreasureObjectData, LiesIn(*this, Where::thisRoom));
}

bool ZephMainController::TreasureObjectContains(const DungeonRoomObjectData& record) const {
    return std::ranges::any_of(TreasureObjectData, [&record](const RoomRecord& known) {
        return known->belongToRoomID == record.belongToRoomID && known->ObjectID == record.ObjectID;
    });
}

void ZephMainController::RemoveTreasureObject(const RoomRecord& record) { TreasureObjectData.remove(record); }

int ZephMainController::ThisRoomChestCount() {
    const auto canBeOpened = [](const RoomRecord& chest) {
        return chest->thisRoomChestController && chest->isCanInterAct;
    };
    int& count = rooms->thisRoomChestCount;
    if (count == BattleRooms::NotCounted) count = std::ranges::count_if(ChestData, canBeOpened);
    return count;
}

void ZephMainController::ResetRoomChestCount() { rooms->thisRoomChestCount = BattleRooms::NotCounted; }

void ZephMainController::ToggleOffAllChestRadar() {
    for (const RoomRecord& chest : ChestData)
        if (chest->thisRoomChestController) chest->thisRoomChestController->ToggleRadar(false);
}

void ZephMainController::DestroyWhenChangeRoomFor(const Ref<SceneObject>& object) {
    if (object) object->setParent(InactivatedObjects());
}

void ZephMainController::ClearAllInactivatedObject() {
    for (const Ref<SceneObject>& folder : {InactivatedObjects(), DObjectCollecter, TreasureManagerCollecter})
        folder->destroyChildren();
}

void ZephMainController::PickOneTreasure(const Ref<TreasureObject>& listed, const Ref<PCController>& hero) {
    // Being picked up takes it out of the list in which the caller may have found it.
    const Ref<TreasureObject> treasure = listed;
    if (!treasure->CanInterAct()) return;
    for (const Ref<IController>& member : iCtrlManager->PCTeam)
        if (const Ref<iAI> mind = member.as<PCController>()->AI;
            mind && mind->isEnabled() && mind->Target() == treasure)
            mind->SetTarget(nullptr);

    DropDataManager->AddItemToCurrentCollection(treasure->itemID, treasure->gold);
    if (!treasure->IsGold() && !treasure->IsHealBall()) GameUI->ShowPickTreasureInfo(treasure);
    InterActiveInfo pickUp = InterActiveInfo::Default();
    pickUp.m_Activer = hero;
    treasure->InterAct(pickUp);
}

void ZephMainController::AutoPickGold(bool force) {
    if (AutoPickMoney) CurrentRoom()->AutoPickGold(force, {this, &ZephMainController::PickOneTreasure});
}
