#pragma once
#include "game/battle/characters/monster/NPCController.h"
#include "game/foundation/pools/NewObjectPool.h"

/// The bodies of a battle's monsters, by the names of their models. It makes none by itself: the battle fills it while
/// it loads, so that no frame of a fight has to copy a model.
class NPCPool : public NewObjectPool<NPCController> {
    static const Type description;

    void whenCreated() override;
};
