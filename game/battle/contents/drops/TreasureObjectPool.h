#pragma once
#include "game/battle/contents/drops/TreasureObject.h"
#include "game/foundation/pools/NewObjectPool.h"

/// Keeps idle drops by the names of their models, below its own object.
class TreasureObjectPool : public NewObjectPool<TreasureObject> {
public:
    /// Where the models of items, and those of heal balls, are read from.
    static constexpr std::string_view ItemFolder = "Model/drop/", HealBallFolder = "SFX/";

    /// Adds that many idle drops to the scene's pool. False when there is no such model, or no pool.
    static bool Stock(std::string_view folder, std::string_view model, int count);
    /// An idle drop, which is made now if need be; nothing when there is no such model.
    static Ref<TreasureObject> TakeOrMake(std::string_view folder, std::string_view model);

private:
    static const Type description;

    void whenCreated() override;
};
