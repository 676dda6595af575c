#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/contents/chests/ChestController.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/contents/drops/TreasureManager.h"
#include "game/battle/contents/drops/TreasureObject.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/foundation/pools/SimplePool.h"

void DungeonRoom::PrecreateTreasureManager() {
    constexpr int managersForGoblin = 10;
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    const bool mayGoblinCome = _dungeon->intoGoblinChance && _dungeon->GetRoundsCount(RoomID) > 0 && !IsWaveDone();
    const int count = battle->DropDataManager->CurrentRoomTotalDropCount / 2 + (mayGoblinCome ? managersForGoblin : 0);

    const Callback<void(Ref<TreasureManager>)> onStranger{this, &DungeonRoom::DestroyWhenChangeRoomFor};
    treasureManagerPool = make<SimplePool<TreasureManager>>(count, battle->TreasureManagerCollecter, onStranger);
    for (int i = 0; i < count; ++i) {
        const Ref<TreasureManager> manager = SceneObject::create("TreasureManager")->add<TreasureManager>();
        manager->m_Interval = 0;
        treasureManagerPool->AddNew(manager);
    }
}

Ref<TreasureManager> DungeonRoom::GetTreasureManager() {
    return treasureManagerPool ? treasureManagerPool->GetObject() : nullptr;
}

void DungeonRoom::AddTreasureManagerToPool(const Ref<TreasureManager>& manager) {
    if (treasureManagerPool) treasureManagerPool->ReturnToPool(manager);
}

void DungeonRoom::DestroyWhenChangeRoomFor(Ref<TreasureManager> manager) {
    ZephMainController::Instance()->DestroyWhenChangeRoomFor(&manager->object());
}

// A manager signs off when its last drop has been taken, so these two walk a copy.
void DungeonRoom::PickTreasures() {
    for (const Ref<TreasureManager>& manager : List(treasureManagers))
        if (manager) manager->PickAllTreasure();
}

void DungeonRoom::SaveTreasures(bool treasureFly) {
    for (const Ref<TreasureManager>& manager : List(treasureManagers))
        if (manager) manager->SaveAllTreasure(treasureFly);
}

Dictionary<std::string, int> DungeonRoom::UndroppedTreasures() const {
    Dictionary<std::string, int> amounts;
    for (const Ref<TreasureManager>& manager : treasureManagers)
        if (manager) manager->CountUndropped(amounts);
    return amounts;
}

void DungeonRoom::AutoPickGold(bool force, const PickCallback& pick) {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    const ActorList& drops = battle->iCtrlManager->Treasure();
    for (int i = drops.size() - 1; i >= 0; --i) {
        const Ref<TreasureObject> drop = drops.valueOr(i).as<TreasureObject>();
        if (drop && drop->IsGold() && (force || drop->CanAutoPick())) pick(drop, battle->MainPCCtrl());
    }
}

void DungeonRoom::GetTreasureManagerFromOpeningChest() {
    for (const Ref<ChestController>& chest : List(openingChest))
        if (chest && chest->isOpening) chest->InitTreasureManager();
}

bool DungeonRoom::CheckNoTreasure() const {
    return ZephMainController::Instance()->GetTreasureObjectCountInThisRoom() == 0;
}
