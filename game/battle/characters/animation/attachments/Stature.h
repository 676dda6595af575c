#pragma once
#include "game/foundation/Engine.h"

/// Makes a giant of a figure: enlarges its skeleton, and leaves the reach of its blows and the warnings on the ground
/// to its `Bodysize`. It watches over the size, because the pools put every bone back to its own.
class Stature : public Component {
public:
    Ref<SceneObject> Reference; ///< the skeleton's top
    float scale = 1;

private:
    static const Type description;

    void whenEnabled() override { Apply(); }
    void update() override { Apply(); }
    void Apply() const { Reference->setLocalScale(Vec3::one * scale); }
};
