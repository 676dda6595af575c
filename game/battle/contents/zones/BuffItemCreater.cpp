#include "game/battle/contents/zones/BuffItemCreater.h"

#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/contents/zones/BuffItemManager.h"
#include "game/battle/dungeon/navigation/geometry/MathFormula.h"
#include "game/battle/dungeon/placements/DungeonBuffItemCreater.h"

DESCRIBE(BuffItemCreater, buffItemIDs, waitingTime, ("private"), buffItem, time_)

void BuffItemCreater::Init(const DungeonBuffItemCreater& settings) {
    buffItemIDs = settings.buffItemIDs;
    waitingTime = settings.waitingTime;
}

void BuffItemCreater::CreateBuffItem() {
    time_ = 0;
    if (buffItemIDs.empty()) return logErrorOnce("No buff items are listed for ", object().path());
    buffItem = BuffItemManager::Instance()->CreateBuffItem(Random::shared().pick(buffItemIDs));
    if (buffItem) buffItem->setPosition(object().position());
}

void BuffItemCreater::update() {
    constexpr float reach = 1;
    if (!buffItem) {
        if (time_ > waitingTime) CreateBuffItem();
        else time_ += BattleFrameSeconds();
        return;
    }
    const ActorList& party = BattleActors().PCTeam;
    for (int i = party.size() - 1; i >= 0; --i) {
        // The fallen and those in reserve still have the place at which they were last seen.
        if (!party[i] || party[i]->IsDead() || !party[i]->object().isActive()) continue;
        if (MathFormula::Magnitude2D(party[i]->Position(), object().position()) >= reach) continue;
        return BuffItemManager::Instance()->Interact(party[i].as<CharController>(), std::exchange(buffItem, nullptr));
    }
}
