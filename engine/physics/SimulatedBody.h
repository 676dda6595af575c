#pragma once
#include "engine/physics/RigidBody.h"
#include "engine/physics/Solid.h"

#include <btBulletDynamicsCommon.h>

namespace engine {

/// The solver's side of a rigid body with a given form. Internal to the physics layer.
class SimulatedBody final : public Object {
public:
    SimulatedBody(btDynamicsWorld& world, RigidBody& body);
    ~SimulatedBody() override;

    /// False once the body has changed so much that it must be built anew.
    bool stillFits() const;
    /// Before a step: takes over what code has done to the body and its object.
    void readScene();
    /// After a step, parents first.
    void writeScene();

    const Ref<RigidBody> body;
    /// In the axes of the object, at the scale of the world.
    Vec3 massCenter;
    std::optional<btRigidBody> solverBody;

private:
    btTransform poseInScene() const;

    btDynamicsWorld& world;
    const List<Ref<Solid>> solids;
    const float mass;
    const bool isKinematic;
    btCompoundShape form{false};
    std::uint32_t writtenPose = 0;
};

} // namespace engine
