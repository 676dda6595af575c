/*
 * Moves a blade along x and checks the ribbon mesh that its trail builds from samples of its path.
 * A step yields a sample only if it is longer than m_minDistance, and the mesh stays empty until
 * there are four. Samples fade as they age and are gone after m_time.
 */
#include "engine/render/MeshRenderer.h"
#include "game/fx/effects/XMotionTrail.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

class MotionTrailTest : public EngineTest {
protected:
    /// A frame for each step along x.
    void move(int steps, float stride = 1) {
        for (int i = 0; i < steps; ++i, frame()) blade->setPosition(blade->position() + Vec3::right * stride);
    }
    // The vertices are stored in the blade's own space, so they move with it unless turned back
    // into world positions.
    Vec3 corner(int index) const { return blade->toWorld(mesh->vertices[index].position); }

    const Ref<SceneObject> blade = spawn("Blade\n  + XMotionTrail m_refEndPoint=0,2,0 m_time=0.5 m_minDistance=0.5");
    const Ref<XMotionTrail> trail = blade->get<XMotionTrail>();
    const Ref<Mesh> mesh = blade->find("Trail")->get<MeshRenderer>()->mesh;
};

TEST_F(MotionTrailTest, TheFourthSampleSpansARibbonThatEndsInAPoint) {
    move(3);
    move(1, 0.5f);
    EXPECT_THAT(mesh->vertices, IsEmpty());
    move(1, 0.5f);
    // Four samples have three spans of three rows with two corners each, which makes 18. Between
    // nine rows lie eight quads of six indices, which makes 48.
    ASSERT_EQ(mesh->vertices.size(), 18);
    EXPECT_EQ(mesh->indices.size(), 48);

    // The nine rows narrow evenly towards mid-height. Row 1 has lost an eighth, so its lower
    // corner is at 0.125, and row 8 has no height left.
    EXPECT_THAT(corner(0), IsNear(Vec3{4, 0, 0}));
    EXPECT_THAT(corner(1), IsNear(Vec3{4, 2, 0}));
    // A third of the way from 4 to 3, steered by 4 and 2: (-4/27 * 4 + 42/27 * 4 + 18/27 * 3 - 2/27 * 2) / 2.
    EXPECT_THAT(corner(2), IsNear(Vec3{101.f / 27, 0.125f, 0}));
    EXPECT_THAT(corner(16), IsNear(corner(17)));
    EXPECT_EQ(mesh->vertices[0].color.a, 1);
    // The second sample is two frames old.
    EXPECT_NEAR(mesh->vertices[7].uv.x, 2 * frameSeconds / 0.5f, 1e-4);
    EXPECT_NEAR(mesh->vertices[7].color.a, 1 - 2 * frameSeconds / 0.5f, 1e-4);
}

TEST_F(MotionTrailTest, ItKeepsTenSamplesAndEndsByAgeOrBySwitch) {
    move(4);
    EXPECT_EQ(allocationsDuring([&] { move(20); }), 0);
    EXPECT_EQ(mesh->vertices.size(), 2 * 3 * 9);

    trail->m_turnOn = false;
    move(3);
    EXPECT_THAT(corner(0), IsNear(Vec3{24, 0, 0}));
    runFor(0.5f);
    EXPECT_THAT(mesh->vertices, IsEmpty());

    trail->m_turnOn = true;
    move(5);
    trail->setEnabled(false);
    EXPECT_THAT(mesh->vertices, IsEmpty());
    trail->setEnabled(true);
    // Three samples are too few for a ribbon, so one could appear only if old samples had survived
    // the switch.
    move(3);
    EXPECT_THAT(mesh->vertices, IsEmpty());
}

} // namespace
