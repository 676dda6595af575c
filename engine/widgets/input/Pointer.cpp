#include "engine/widgets/input/Pointer.h"

#include "engine/widgets/FlatPose.h"

namespace engine {

Vec2 Pointer::positionIn(const SceneObject& space) const {
    return FlatPose::inWorld(space).inverse().point(worldPosition);
}

Vec2 Pointer::deltaIn(const SceneObject& space) const { return FlatPose::inWorld(space).inverse().vector(worldDelta); }

} // namespace engine
