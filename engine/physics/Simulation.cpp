/*
 * Steps the solver and then finds what has entered or left the triggers. While a body is free to
 * move, each step compares the running components with the mirrors of the step before, carries
 * over those that still fit, builds the others and drops the rest, whose destructors take them out
 * of the solver. Colliders come first because they give each body its solids, then bodies, then
 * the joints that link them. Poses and velocities are read in, the world advances, and the results
 * are written back. Triggers are tested last, so their handlers see the new poses.
 */
#include "engine/physics/Conversions.h"
#include "engine/physics/Physics.h"
#include "engine/physics/SimulatedBody.h"
#include "engine/physics/SwingJoint.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

namespace {

/// A collider that belongs to no body, in the solver.
struct Obstacle final : Object {
    Obstacle(btDynamicsWorld& world, Solid& solid, int layer) : world(world), solid(&solid) {
        solverObject.setUserIndex(layer);
        solverObject.setCollisionShape(&solid.standingForm());
        solverObject.setFriction(0.8f);
        follow();
        // Obstacles meet everything but their own group, so two of them never form a pair.
        world.addCollisionObject(&solverObject, btBroadphaseProxy::StaticFilter, ~btBroadphaseProxy::StaticFilter);
    }
    ~Obstacle() override { world.removeCollisionObject(&solverObject); }

    void follow() { solverObject.setWorldTransform(toSolver(solid->center, solid->rotation)); }

    btDynamicsWorld& world;
    const Ref<Solid> solid;
    btCollisionObject solverObject;
};

/// A joint between two bodies, in the solver.
struct Link final : Object {
    Link(btDynamicsWorld& world, Ref<SimulatedBody> trunk, Ref<SimulatedBody> limb)
        : world(world), trunk(trunk), limb(limb),
          constraint(*trunk->solverBody, *limb->solverBody, btTransform::getIdentity(), btTransform::getIdentity()) {
        // True stops the two linked bodies from colliding with each other. The identity frames
        // last only until applySettings().
        world.addConstraint(&constraint, true);
    }
    ~Link() override { world.removeConstraint(&constraint); }

    btDynamicsWorld& world;
    // The constraint refers to both solver bodies, so they are kept alive until it has left the
    // world.
    const Ref<SimulatedBody> trunk, limb;
    btConeTwistConstraint constraint;
};

struct TouchFinder final : btCollisionWorld::ContactResultCallback {
    btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper*, int, int,
                             const btCollisionObjectWrapper*, int, int) override {
        // The solver also reports points that are merely near, with a distance above 0.
        touches |= point.getDistance() <= 0;
        return 0;
    }
    bool touches = false;
};

/// The solver's objects carry their layers as their user index. It asks once for a pair, so one that changes its layer
/// is mirrored anew.
struct LayerFilter final : btOverlapFilterCallback {
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
        const auto layerOf = [](const btBroadphaseProxy* proxy) {
            return static_cast<const btCollisionObject*>(proxy->m_clientObject)->getUserIndex();
        };
        // A filter callback replaces the solver's own test of groups and masks, so that test is
        // repeated here.
        return (a->m_collisionFilterGroup & b->m_collisionFilterMask) &&
               (b->m_collisionFilterGroup & a->m_collisionFilterMask) && Physics::layersMeet(layerOf(a), layerOf(b));
    }
};

int depthOf(const SceneObject& object) { return object.parent() ? depthOf(*object.parent()) + 1 : 0; }

// A body that isn't running is passed over, so its colliders go to the next one above, or become
// obstacles when there is none.
Ref<RigidBody> runningBodyAbove(const SceneObject& object) {
    const Ref<RigidBody> body = object.get<RigidBody>();
    if (body && body->isRunning()) return body;
    return object.parent() ? runningBodyAbove(*object.parent()) : nullptr;
}

} // namespace

/// Mirrors the running bodies, colliders and joints in the solver and steps it. The components tell it nothing: it
/// compares at every step, keeps what still fits and drops the rest. While no body is free to move it holds nothing.
class Simulation {
public:
    Simulation() {
        world.getSolverInfo().m_numIterations = 20;
        world.getPairCache()->setOverlapFilterCallback(&layerFilter);
    }

    void step() {
        if (RigidBody::running().findIf([](const RigidBody* body) { return !body->isKinematic; })) moveBodies();
        else forgetScene();
        watchTriggers();
    }

private:
    /// By the instance ids of their components.
    template<class T> using Mirrors = Dictionary<int, Ref<T>>;

    /// Goes over to the next mirrors and ends those that aren't among them. Both keep their room for the step after.
    template<class T> static void replace(Mirrors<T>& mirrors, Mirrors<T>& next) {
        // After the swap the cleared map holds the old mirrors, so one that wasn't carried over
        // loses its reference here: going from {1, 2} to {2, 3} ends 1.
        std::swap(mirrors, next);
        next.clear();
    }

    void moveBodies() {
        mirrorColliders();
        mirrorBodies();
        mirrorJoints();
        parentsFirst.clear();
        for (const auto& [id, each] : bodies) parentsFirst.add(each);
        // Writing a parent's pose moves its children with it, so a child must be written later to
        // get its own.
        std::ranges::sort(parentsFirst, {},
                          [](const Ref<SimulatedBody>& each) { return depthOf(each->body->object()); });
        for (const Ref<SimulatedBody>& each : parentsFirst) each->readScene();
        // Zero as the limit of substeps makes the solver advance once by the whole given time,
        // instead of cutting it up by its own clock.
        world.stepSimulation(Clocks::physicsStepSeconds, 0);
        for (const Ref<SimulatedBody>& each : parentsFirst) each->writeScene();
        parentsFirst.clear();
    }

    void forgetScene() {
        links.clear();
        bodies.clear();
        obstacles.clear();
    }

    /// Also gathers the solids of each body.
    void mirrorColliders() {
        for (RigidBody* body : RigidBody::running()) body->solids.clear();
        int kept = 0;
        for (Collider* collider : Collider::running()) {
            if (collider->isTrigger) continue;
            Solid& solid = collider->solid();
            if (const Ref<RigidBody> body = runningBodyAbove(collider->object())) {
                body->solids.add(&solid);
                continue;
            }
            const int layer = collider->object().layer();
            const Ref<Obstacle> known = obstacles.valueOr(collider->instanceId());
            // A changed shape gives the collider a new solid, so comparing addresses is enough to
            // notice it.
            const bool fits = known && known->solid == &solid && known->solverObject.getUserIndex() == layer;
            kept += fits;
            (nextObstacles[collider->instanceId()] = fits ? known : make<Obstacle>(world, solid, layer))->follow();
        }
        // Fewer kept than held means that one has gone or was replaced: 3 held and 2 kept wakes
        // all, while 3 kept and 1 added wakes none.
        if (kept < obstacles.size()) wakeAll();
        replace(obstacles, nextObstacles);
    }

    void mirrorBodies() {
        int kept = 0;
        for (RigidBody* body : RigidBody::running()) {
            const Ref<SimulatedBody> known = bodies.valueOr(body->instanceId());
            const bool fits = known && known->stillFits();
            kept += fits;
            nextBodies[body->instanceId()] = fits ? known : make<SimulatedBody>(world, *body);
        }
        if (kept < bodies.size()) wakeAll();
        replace(bodies, nextBodies);
    }

    void mirrorJoints() {
        for (const auto& [id, limb] : bodies) {
            const Ref<SwingJoint> joint = limb->body->object().get<SwingJoint>();
            if (!joint || !joint->isRunning() || !joint->other) continue;
            const Ref<SimulatedBody> trunk = bodies.valueOr(joint->other->instanceId());
            if (!trunk || trunk == limb) continue;
            const Ref<Link> known = links.valueOr(id);
            Ref<Link>& link = nextLinks[id];
            // A constraint is bound to its solver bodies, so a rebuilt trunk or limb needs a new
            // link.
            link = known && known->trunk == trunk && known->limb == limb ? known : make<Link>(world, trunk, limb);
            applySettings(*joint, *link);
        }
        replace(links, nextLinks);
    }

    // The solver twists around x and swings first around z, and its twist limit is the same to both sides.
    static void applySettings(const SwingJoint& joint, Link& link) {
        // Twist axis (1, 0, 0) and swing axis (0, 0, 1) give across (0, 1, 0), and the third axis
        // is the swing axis again. Parallel axes leave across at zero, and then any frame around
        // the twist axis will do.
        const Vec3 twistAxis = joint.twistAxis.normalized(), across = cross(joint.swingAxis, twistAxis).normalized();
        const Quat axes = across == Vec3() ? Quat::between(Vec3::right, twistAxis)
                                           : Quat::fromAxes(twistAxis, across, cross(twistAxis, across));
        // The frames are turned to the middle of the twist range to make its limits even: -20 to
        // 70 degrees becomes 45 to both sides of 25.
        const Quat midTwist = Quat::aroundAxis(Vec3::right, (joint.lowTwistDegrees + joint.highTwistDegrees) / 2);
        const Vec3 anchor = joint.anchor * joint.object().worldScale();
        const Vec3 anchorOnTrunk = joint.restPosition + joint.restRotation * anchor;
        // Both frames are measured from the mass centres, where the solver has the bodies'
        // origins.
        link.constraint.setFrames(toSolver(anchorOnTrunk - link.trunk->massCenter, joint.restRotation * axes),
                                  toSolver(anchor - link.limb->massCenter, axes * midTwist.inverse()));

        // Below three degrees the solver treats a swing as a hinge, and loses the other limits.
        const auto span = [](float degrees) { return std::max(std::abs(degrees), 3.f) * radiansPerDegree; };
        link.constraint.setLimit(span(joint.swingDegrees), span(joint.sideSwingDegrees),
                                 span((joint.highTwistDegrees - joint.lowTwistDegrees) / 2));
    }

    /// What has gone may have carried a sleeping body.
    void wakeAll() {
        for (const auto& [id, each] : bodies) each->solverBody->activate();
    }

    void watchTriggers() {
        // Gathered first, because handlers may enable, disable or destroy colliders while the list
        // is gone through.
        List<Ref<Collider>> watched;
        for (Collider* collider : Collider::running())
            if (collider->isTrigger && !(collider->entered.empty() && collider->left.empty())) watched.add(collider);
        for (const Ref<Collider>& trigger : watched)
            if (trigger->isRunning()) guarded("A trigger's handler", [&] { watch(*trigger); });
    }

    void watch(Collider& trigger) {
        List<Ref<Collider>> inside;
        for (Collider* other : Collider::running())
            if (!other->isTrigger && areTouching(trigger.solid(), other->solid())) inside.add(other);
        // Stored before the handlers run, so that when one of them disables the trigger, the list
        // is cleared and stays so.
        const List<Ref<Collider>> before = std::exchange(trigger.inside, inside);
        for (const Ref<Collider>& other : before)
            if (!inside.contains(other)) trigger.left(*other);
        for (const Ref<Collider>& other : inside)
            if (other && !before.contains(other)) trigger.entered(*other);
    }

    bool areTouching(Solid& trigger, Solid& other) {
        if (!trigger.bounds().overlaps(other.bounds())) return false;
        btCollisionObject first, second;
        // The trigger takes its convex form, as the solver can't test two triangle trees against
        // each other.
        first.setCollisionShape(&trigger.movingForm());
        first.setWorldTransform(toSolver(trigger.center, trigger.rotation));
        second.setCollisionShape(&other.standingForm());
        second.setWorldTransform(toSolver(other.center, other.rotation));
        TouchFinder finder;
        world.contactPairTest(&first, &second, finder);
        return finder.touches;
    }

    // Members are destroyed from the last to the first, so the world goes before the parts that it
    // points to.
    LayerFilter layerFilter;
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};

    // Below the world, because the mirrors take themselves out of it when they are destroyed.
    Mirrors<Obstacle> obstacles, nextObstacles;
    Mirrors<SimulatedBody> bodies, nextBodies;
    Mirrors<Link> links, nextLinks;
    List<Ref<SimulatedBody>> parentsFirst;
};

namespace {

std::unique_ptr<Simulation> simulation;

const FrameHook stepSimulation(FramePhase::physics, [] {
    // Once it exists it is stepped even in an empty scene, so that mirrors of vanished components
    // are dropped.
    if (!simulation && RigidBody::running().empty() && Collider::running().empty()) return;
    if (!simulation) simulation = std::make_unique<Simulation>();
    simulation->step();
});

const FrameHook endSimulation(FramePhase::shutdown, [] { simulation = nullptr; });

} // namespace

} // namespace engine
