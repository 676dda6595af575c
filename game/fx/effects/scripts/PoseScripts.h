#pragma once
// Components with which an object moves itself, on game time.
#include "game/foundation/Engine.h"

namespace engine {
class Camera;
class RigidBody;
} // namespace engine

/// Spins its object.
class sfx_rotateThis : public Component {
public:
    /// Degrees a second.
    float rotationSpeedX = 90, rotationSpeedY = 0, rotationSpeedZ = 0;
    /// About its own axes; else about the world's.
    bool local = true;

private:
    static const Type description;

    void whenEnabled() override { update(); }
    void update() override;
};

/// Turns its object towards the main camera, and keeps it upright.
class CameraFacingBillboard : public Component {
    static const Type description;

    void update() override;

    Ref<Camera> cameraToLookAt;
};

/// Brings a flying fragment to rest when it reaches the height 0, whether there is a floor or not.
class RigidFly : public Component {
    static const Type description;

    void whenStarted() override;
    void lateUpdate() override;

    Ref<RigidBody> body;
};

/// Marks the effect of gained money; it does nothing.
class MoneyGain : public Component {
    static const Type description;
};
