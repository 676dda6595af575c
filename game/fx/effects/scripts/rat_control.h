#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class ClipState;
}

/// A small animal of the scenery, which scurries from spot to spot and now and then stops to nibble. Its clips are
/// "run" and "eat".
class rat_control : public Component {
public:
    /// Its ground: as wide and deep as that object's box collider, around the object's position.
    Ref<SceneObject> range;
    /// Units a second; it draws a new speed in every frame.
    float runspeed_min = 1, runspeed_max = 8;

private:
    static const Type description;

    void whenStarted() override;
    void update() override;

    /// Decides what to do next.
    void Decide();
    Ref<ClipState> Loop(std::string_view clip) const;
    Vec3 DrawSpot();

    Random chance;
    std::optional<Vec3> goal; ///< nothing while it eats
};
