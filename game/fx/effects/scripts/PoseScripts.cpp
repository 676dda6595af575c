#include "game/fx/effects/scripts/PoseScripts.h"

#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"

DESCRIBE(sfx_rotateThis, rotationSpeedX, rotationSpeedY, rotationSpeedZ, local)
DESCRIBE(CameraFacingBillboard, ("private"), cameraToLookAt)
DESCRIBE(RigidFly, ("private"), body)
DESCRIBE(MoneyGain)

void sfx_rotateThis::update() {
    const Quat step = Quat::fromEuler(Vec3{rotationSpeedX, rotationSpeedY, rotationSpeedZ} * Clocks::scaled.delta());
    if (local) object().setLocalRotation(object().localRotation() * step);
    else object().setRotation(step * object().rotation());
}

void CameraFacingBillboard::update() {
    if (!cameraToLookAt) cameraToLookAt = Camera::main();
    if (!cameraToLookAt) return;
    const Vec3 eye = cameraToLookAt->object().position();
    object().lookAt({eye.x, object().position().y, eye.z});
}

void RigidFly::whenStarted() { body = object().get<RigidBody>(); }

void RigidFly::lateUpdate() {
    constexpr float restingHeight = 0.1f;
    const Vec3 place = object().position();
    if (!body || place.y > 0) return;
    body->usesGravity = false;
    body->velocity = {};
    object().setPosition({place.x, restingHeight, place.z});
}
