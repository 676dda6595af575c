/*
 * Mirrors one rigid body in the solver. The constructor joins the solids into a compound around
 * their mass centre, readScene() carries pose, velocities and pushes in before a step, and
 * writeScene() carries the result back after it. The pose version noted at the end of each write
 * tells the next read whether anything else has moved the object since.
 */
#include "engine/physics/SimulatedBody.h"

#include "engine/physics/Conversions.h"
#include "engine/physics/Physics.h"

namespace engine {

namespace {

/// The solver takes the share that is lost in a whole second.
float dampingOf(float drag) { return 1 - std::exp(-drag); }

} // namespace

SimulatedBody::SimulatedBody(btDynamicsWorld& world, RigidBody& body)
    : body(&body), world(world), solids(body.solids), mass(body.mass), isKinematic(body.isKinematic) {
    const Quat intoBody = body.object().rotation().inverse();
    // The mass centre is the plain average of the centres of the solids' bounds, whatever their
    // size: centres at x = 0 and 4 give 2. Without solids it stays at the object's origin.
    const auto placeOf = [&](const Solid& solid) { return intoBody * (solid.center - body.object().position()); };
    for (const Ref<Solid>& solid : solids)
        massCenter += intoBody * (solid->bounds().center() - body.object().position()) / solids.size();
    for (const Ref<Solid>& solid : solids)
        form.addChildShape(toSolver(placeOf(*solid) - massCenter, intoBody * solid->rotation),
                           isKinematic ? &solid->standingForm() : &solid->movingForm());

    // Mass 0 makes a body immovable for the solver, so a free one gets at least a tiny mass.
    const float solverMass = isKinematic ? 0 : std::max(mass, 1e-4f);
    btVector3 inertia = btVector3(1, 1, 1) * solverMass;
    if (!solids.empty()) form.calculateLocalInertia(solverMass, inertia);
    static btEmptyShape noForm;
    solverBody.emplace(solverMass, nullptr, solids.empty() ? static_cast<btCollisionShape*>(&noForm) : &form, inertia);
    solverBody->setCenterOfMassTransform(poseInScene());
    solverBody->setFlags(BT_DISABLE_WORLD_GRAVITY);
    solverBody->setFriction(0.8f);
    solverBody->setSleepingThresholds(0.15f, 0.5f);
    if (isKinematic) solverBody->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
    solverBody->setUserIndex(body.object().layer());
    world.addRigidBody(&*solverBody);
}

SimulatedBody::~SimulatedBody() { world.removeRigidBody(&*solverBody); }

bool SimulatedBody::stillFits() const {
    return body->mass == mass && body->isKinematic == isKinematic && body->solids == solids &&
           body->object().layer() == solverBody->getUserIndex();
}

void SimulatedBody::readScene() {
    const bool wasMoved = body->object().poseVersion() != writtenPose;
    if (wasMoved) solverBody->setCenterOfMassTransform(poseInScene());

    const btVector3 gravity = toSolver(body->usesGravity ? Physics::gravity : Vec3());
    // The last step wrote these velocities to the body, so a difference means that code has
    // changed them. A sleeping body would ignore the change unless woken.
    const bool wasPushed = body->velocity != fromSolver(solverBody->getLinearVelocity()) ||
                           body->angularVelocity != fromSolver(solverBody->getAngularVelocity());
    if (wasMoved || (!isKinematic && (wasPushed || gravity != solverBody->getGravity()))) solverBody->activate(true);
    if (isKinematic) return;
    solverBody->setGravity(gravity);
    solverBody->setDamping(dampingOf(body->drag), dampingOf(body->angularDrag));
    solverBody->setLinearVelocity(toSolver(body->velocity));
    solverBody->setAngularVelocity(toSolver(body->angularVelocity));

    // Moves the summed moment from the world's origin to the mass centre: an impulse of 1 along y
    // at x = 3, with the centre at x = 2, gives 3 - 2 = 1 around z.
    const Vec3 center = fromSolver(solverBody->getCenterOfMassPosition());
    const Vec3 moment =
        std::exchange(body->offCenterMoment, {}) - cross(center, std::exchange(body->offCenterImpulse, {}));
    solverBody->applyTorqueImpulse(toSolver(moment));
}

void SimulatedBody::writeScene() {
    SceneObject& object = body->object();
    // A sleeping body is written too if its object has moved, as when its parent was written just
    // before; this puts it back where the solver has it.
    if (!isKinematic && (solverBody->isActive() || object.poseVersion() != writtenPose)) {
        const Quat rotation = fromSolver(solverBody->getOrientation());
        object.setRotation(rotation);
        object.setPosition(fromSolver(solverBody->getCenterOfMassPosition()) - rotation * massCenter);
    }
    writtenPose = object.poseVersion();
    body->velocity = fromSolver(solverBody->getLinearVelocity());
    body->angularVelocity = fromSolver(solverBody->getAngularVelocity());
}

btTransform SimulatedBody::poseInScene() const {
    const Quat rotation = body->object().rotation();
    return toSolver(body->object().position() + rotation * massCenter, rotation);
}

} // namespace engine
