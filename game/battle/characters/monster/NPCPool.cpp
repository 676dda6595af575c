#include "game/battle/characters/monster/NPCPool.h"

DESCRIBE(NPCPool)

void NPCPool::whenCreated() {
    NewObjectPool::whenCreated();
    NumToAllocate = 0;
    MaxPoolLimit = 25;
    isNPCPool = true;
}
