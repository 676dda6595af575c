#include "game/battle/contents/drops/TreasureObjectPool.h"

#include "game/battle/dungeon/placements/DungeonObject.h"

DESCRIBE(TreasureObjectPool)

void TreasureObjectPool::whenCreated() {
    NewObjectPool::whenCreated();
    ParentFolder = &object();
    NumToAllocate = 1;
    MaxPoolLimit = 500;
}

bool TreasureObjectPool::Stock(std::string_view folder, std::string_view model, int count) {
    const Ref<NewObjectPool> pool = Instance();
    if (!pool || model.empty()) return false;
    if (!pool->IsContainsSource(model)) {
        const Ref<SceneObject> original =
            instantiate(DungeonObject::LoadAsset(concat(folder, model), true).as<SceneObject>());
        if (!original) return false;
        original->name = model;
        const Ref<TreasureObject> source = original->getOrAdd<TreasureObject>();
        source->InitAtPrecreate();
        pool->AddSource(model, source);
    }
    // A copy's references lead to its own parts, so it is as ready as its source.
    pool->AllocateFromSource(model, count);
    return true;
}

Ref<TreasureObject> TreasureObjectPool::TakeOrMake(std::string_view folder, std::string_view model) {
    const Ref<NewObjectPool> pool = Instance();
    return pool && (pool->IsContainsSource(model) || Stock(folder, model, 1)) ? pool->Get(model) : nullptr;
}
