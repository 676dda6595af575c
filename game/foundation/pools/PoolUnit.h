#pragma once
#include "game/foundation/Engine.h"

/// Base of everything that a `NewObjectPool` keeps for reuse, among it every actor of a battle.
class PoolUnit : public Component {
public:
    /// Called when the object is handed to a pool, before it is put away: the place to drop what its last use left.
    virtual void OnPool() {}

    /// True from the hand-in until it is taken out again.
    bool isPooled = false;
    /// The name of its queue; the pool sets it.
    std::string sourceName;
    /// Its shadow. Once that is known, a pool resets the scale of every other descendant.
    Ref<SceneObject> Blob;

private:
    friend class ObjectPoolBase;
    static const Type description;

    enum class PoolPlace : std::uint8_t { outside, queued, discarded };

    PoolPlace poolPlace = PoolPlace::outside;
};
