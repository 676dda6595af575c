#include "engine/physics/Physics.h"

#include "engine/physics/Colliders.h"
#include "engine/physics/SwingJoint.h"
#include "engine/render/Mesh.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

using Casts = EngineTest;

TEST_F(Casts, MeetEachFormWhereGeometrySays) {
    const float root2 = std::sqrt(2.f), root3 = std::sqrt(3.f);
    const struct {
        const char* collider;
        float radius;
        Vec3 point, normal;
    } cases[] = {
        {"\n  + BoxCollider size=2,4,2 center=0,1,0", 0, {0, 3, 0}, Vec3::up},
        {"at=0.5,0,0 turn=45 scale=2\n  + BoxCollider", 0, {0, root2 - 0.5f, 0}, {-1 / root2, 1 / root2, 0}},
        {"at=1.5,0,0\n  + BoxCollider size=2,2,2", 1, {0.5f, 1, 0}, {-0.5f, root3 / 2, 0}},
        {"at=1,0,0 scale=1,4,1\n  + SphereCollider", 0, {0, root3, 0}, {-0.5f, root3 / 2, 0}},
        {"\n  + CapsuleCollider height=3", 0.5f, {0, 1.5f, 0}, Vec3::up},
        {"at=0,0,2\n  + CapsuleCollider height=6 along=z", 0, {0, 0.5f, 0}, Vec3::up},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.collider);
        const Ref<SceneObject> thing = spawn(concat("Thing ", each.collider));
        const Ray down{{0, 10, 0}, -Vec3::up};
        const std::optional<CastHit> hit = Physics::cast(down, 100, {}, each.radius);
        ASSERT_TRUE(hit);
        EXPECT_THAT(hit->point, IsNear(each.point));
        EXPECT_THAT(hit->normal, IsNear(each.normal));
        EXPECT_THAT(down.at(hit->distance), IsNear(each.point + each.normal * each.radius));
        EXPECT_FALSE(Physics::cast(down, hit->distance - 0.01f, {}, each.radius));
        EXPECT_FALSE(Physics::cast({down.origin, Vec3::up}, 100, {}, each.radius));
        EXPECT_EQ(Physics::overlap(each.point + each.normal, 1.01f).size(), 1);
        EXPECT_EQ(Physics::overlap(each.point + each.normal, 0.99f).size(), 0);
        thing->destroyNow();
    }
}

TEST_F(Casts, AgainstAMeshAgreeWithTheSameBox) {
    const Ref<SceneObject> thing = spawn("Thing at=1,2,3 turn=20,50,70 scale=2,3,4\n  + BoxCollider");
    const Ref<Collider> box = thing->get<Collider>();
    thing->setActive(false);
    const Ref<MeshCollider> mesh = thing->add<MeshCollider>();
    mesh->mesh = Mesh::cube();
    thing->setActive(true);
    EXPECT_THAT(mesh->worldBounds().max, IsNear(box->worldBounds().max));

    Random random(7);
    const auto near = [&](float reach) {
        return thing->position() +
               Vec3{random.range(-1.f, 1.f), random.range(-1.f, 1.f), random.range(-1.f, 1.f)}.normalized() * reach;
    };
    int hits = 0;
    for (int i = 0; i < 300; ++i) {
        const Vec3 origin = near(8);
        const Ray ray{origin, near(2.5f) - origin};
        const auto expected = box->cast(ray, INFINITY, i % 2 * 0.5f), hit = mesh->cast(ray, INFINITY, i % 2 * 0.5f);
        ASSERT_EQ(hit.has_value(), expected.has_value()) << i;
        if (hit) EXPECT_NEAR(hit->distance, expected->distance, 0.005f) << i;
        hits += hit.has_value();
    }
    EXPECT_GT(hits, 100);
    EXPECT_LT(hits, 280);
}

TEST_F(Casts, SeeOnlyRunningCollidersOfTheirLayersAsTheyStandNow) {
    const Ref<SceneObject> row = spawn(R"(Row layer=SceneTerrain
  Far at=0,0,9
    + BoxCollider
  Near at=0,0,3
    + BoxCollider isTrigger
  Around
    + BoxCollider
  Other at=0,0,1 layer=Enemy
    + BoxCollider
  Off at=0,0,2
    + BoxCollider enabled=false)");
    const auto distances = [] {
        List<float> found;
        for (const CastHit& hit : Physics::castAll({}, 20, LayerMask::of({"SceneTerrain"}))) found.add(hit.distance);
        return found;
    };
    EXPECT_THAT(distances(), ElementsAre(2.5f, 8.5f));
    row->find("Far")->setLocalPosition({0, 0, 2});
    row->find("Near")->get<BoxCollider>()->size.z = 2;
    EXPECT_THAT(distances(), ElementsAre(1.5f, 2));
    EXPECT_EQ(Physics::cast({}, 20)->collider->object().name, "Other");
}

class Bodies : public EngineTest {
protected:
    Ref<SceneObject> floor = spawn("Floor at=0,-0.5,0\n  + BoxCollider size=40,1,40");
};

TEST_F(Bodies, FallComeToRestAndFallAgainWhenTheFloorGoes) {
    const Ref<SceneObject> crate = spawn("Crate at=0,5,0 scale=2\n  Form at=0,0.5,0\n    + BoxCollider");
    const Ref<RigidBody> body = crate->add<RigidBody>();
    runFor(0.5f);
    EXPECT_NEAR(body->velocity.y, -9.81f / 2, 0.01f);
    runFor(5);
    EXPECT_THAT(crate->position(), IsWithin(Vec3(), 0.05f));
    EXPECT_EQ(body->velocity, Vec3());

    floor->destroy();
    runFor(1);
    EXPECT_LT(crate->position().y, -3);
}

TEST_F(Bodies, MoveWithoutAskingForMemory) {
    spawn("Crate{} at=0,10,0 step=3,0,0 repeat=5\n  + RigidBody\n  + BoxCollider");
    runFor(0.2f);
    EXPECT_EQ(allocationsDuring([this] { runFor(0.2f); }), 0);
}

TEST_F(Bodies, BumpOnlyIntoTheLayersThatTheirsMeets) {
    spawn("Shoulder at=0,2,0\n  + BoxCollider size=4,1,4")->setLayer(layerNumber("Enemy"));
    const Ref<SceneObject> shard = spawn("Shard at=0,4,0\n  + RigidBody\n  + BoxCollider");
    runFor(2);
    EXPECT_NEAR(shard->position().y, 3, 0.05f);

    shard->setLayer(layerNumber("DeathCollide"));
    runFor(3);
    EXPECT_NEAR(shard->position().y, 0.5f, 0.05f);
}

TEST_F(Bodies, ObeyCodeGameTimeAndThePhysicsStep) {
    const Ref<SceneObject> ball = spawn("Ball at=0,3,0\n  + RigidBody mass=2 usesGravity=false\n  + SphereCollider");
    const Ref<RigidBody> body = ball->get<RigidBody>();
    Clocks::physicsStepSeconds = 0.01f;
    body->addImpulse({4, 0, 0});
    runFor(0.5f);
    EXPECT_THAT(ball->position(), IsNear(Vec3{1, 3, 0}));

    ball->setPosition({0, 8, 0});
    Clocks::scaled.speed = 0.5f;
    runFor(0.5f);
    EXPECT_THAT(ball->position(), IsNear(Vec3{0.5f, 8, 0}));

    body->isKinematic = body->usesGravity = true;
    runFor(0.5f);
    EXPECT_THAT(ball->position(), IsNear(Vec3{0.5f, 8, 0}));
}

TEST_F(Bodies, SpinWhenStruckBesideTheirCenter) {
    const Ref<SceneObject> crate =
        spawn("Crate at=7,3,0\n  + RigidBody usesGravity=false angularDrag=0\n  + BoxCollider");
    const Ref<RigidBody> body = crate->get<RigidBody>();
    body->addImpulseAt({0, 1, 0}, {7.5f, 3, 0});
    runFor(0.1f);
    EXPECT_THAT(body->velocity, IsNear(Vec3::up));
    EXPECT_THAT(body->angularVelocity, IsNear(Vec3{0, 0, 3}));
}

TEST_F(Bodies, PassThroughTriggersWhichTellOfIt) {
    const Ref<Collider> gate = spawn("Gate at=0,3,0\n  + BoxCollider isTrigger")->get<Collider>();
    List<std::string> told;
    gate->entered += {gate, [&](Collider& other) { told.add("in " + other.object().name); }};
    gate->left += {gate, [&](Collider& other) { told.add("out " + other.object().name); }};
    const Ref<SceneObject> ball = spawn("Ball at=0,6,0\n  + RigidBody\n  + SphereCollider");
    runFor(3);
    EXPECT_THAT(told, ElementsAre("in Ball", "out Ball"));
    EXPECT_NEAR(ball->position().y, 0.5f, 0.02f);
}

TEST_F(Bodies, OfTheSampleRagdollStayTogetherAndComeToLie) {
    const Ref<SceneObject> ragdoll = instantiate("Model/Sample/Ragdoll");
    const List<Ref<RigidBody>> parts = ragdoll->allBelow<RigidBody>();
    List<Vec3> sockets;
    for (const Ref<RigidBody>& part : parts) {
        sockets.add(part->object().localPosition());
        part->addImpulse(Vec3{sockets.size() % 2 ? 5.f : -5.f, 8, 3} * part->mass);
    }
    runFor(8);
    for (int i = 1; i < parts.size(); ++i) {
        const SceneObject& bone = parts[i]->object();
        EXPECT_THAT(bone.localPosition(), IsWithin(sockets[i], 0.03f)) << bone.name;
        EXPECT_THAT(bone.position().y, testing::AllOf(testing::Gt(0), testing::Lt(0.6f))) << bone.name;
        EXPECT_LT(parts[i]->velocity.length(), 0.1f) << bone.name;
    }
}

TEST_F(Bodies, HangOnJointsWithinLimitsThatCountFromThePoseOfConnecting) {
    const struct {
        const char* joint;
        float degrees;
    } cases[] = {
        {"twistAxis=1,0,0 swingAxis=0,0,1 swingDegrees=30 sideSwingDegrees=60 lowTwistDegrees=0 highTwistDegrees=0",
         -30},
        {"twistAxis=0,0,1 swingAxis=0,1,0 lowTwistDegrees=-20 highTwistDegrees=70", -20},
        {"twistAxis=0,0,-1 swingAxis=0,1,0 lowTwistDegrees=-20 highTwistDegrees=70", -70},
    };
    for (const auto& each : cases) {
        const Ref<SceneObject> trunk = spawn(concat(R"(Trunk at=0,5,0
  + RigidBody isKinematic
  Arm at=1,0,0
    + CapsuleCollider along=x center=0.5,0,0 radius=0.1
    + RigidBody angularDrag=3
    + SwingJoint connectedBody=Trunk )",
                                                    each.joint));
        const Ref<SceneObject> arm = trunk->find("Arm");
        arm->setLocalEuler({0, 0, 10});
        runFor(3);
        EXPECT_THAT(arm->position(), IsWithin(Vec3{1, 5, 0}, 0.02f));
        EXPECT_NEAR(turnDegrees(0, arm->euler().z), each.degrees, 2) << each.joint;

        trunk->get<RigidBody>()->destroy();
        runFor(2);
        EXPECT_LT(arm->position().y, 1);
        trunk->destroyNow();
    }
}

} // namespace
