#include "engine/physics/Colliders.h"
#include "engine/physics/Physics.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

using PhysicsBench = EngineTest;

TEST_F(PhysicsBench, HeightsOfTenThousandCells) {
    spawn("Room\n  Floor{} layer=SceneTerrain repeat=10 step=10,0,0\n    + BoxCollider size=10,1,100\n"
          "  Actor{} layer=Enemy repeat=60 step=1,0,0\n    + CapsuleCollider");
    const LayerMask terrain = LayerMask::of({"SceneTerrain"});
    const auto measure = [&] {
        for (float x = 0; x < 100; ++x)
            for (float z = -50; z < 50; ++z) Physics::castAll({{x, 5, z}, -Vec3::up}, 16, terrain, 0.5f);
    };
    reportBudget("10,000 sphere casts", millisecondsOf(measure, 5), 15);
}

TEST_F(PhysicsBench, TwentyRagdolls) {
    spawn("Field\n  + BoxCollider size=100,1,100 center=0,-0.5,0\n"
          "  Body{} from=Model/Sample/Ragdoll repeat=20 at=-30,1,0 turn=20,0,10 step=3,0,0");
    reportBudget("a step of 20 falling ragdolls", millisecondsOf([&] { frame(Clocks::physicsStepSeconds); }, 75), 2);
}

} // namespace
