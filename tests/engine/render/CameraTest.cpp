/*
 * Checks how a camera turns world points into pixels and back, and what its settings do to the
 * picture. Tests either ask the camera for numbers or change it, take a screenshot and compare
 * pixels with known colours. Most start from the fixture's orthographic camera, where one unit is
 * one pixel, so expected places can be read off the objects' positions.
 */
#include "engine/render/GraphicsQuality.h"
#include "tests/engine/render/RenderTest.h"

namespace {

using CameraTest = RenderTest;

TEST_F(CameraTest, MapsBetweenTheWorldAndTheScreen) {
    Display::resize(200, 100);
    // The eye looks along +x, so its right is -z. In the second case the point lies 10 ahead, 5 up
    // and 10 to the right; at 90 degrees half the height spans 10 units there, so x = 100 + 50 and
    // y = 50 + 25. The eye's scale of 7 must not enter into it.
    const struct {
        const char* settings;
        Vec3 world, screen;
    } cases[] = {
        {"fieldOfView=90", {11, 2, 3}, {100, 50, 10}},
        {"fieldOfView=90", {11, 7, -7}, {150, 75, 10}},
        {"fieldOfView=90 viewport=0.5,0,0.5,1", {11, -8, 13}, {100, 0, 10}},
        {"orthographic halfHeight=5", {41, 3, 1}, {120, 60, 40}},
        {"fieldOfView=90", {-9, 2, -7}, {150, 50, -10}}, // behind, to the right
    };
    for (const auto& [settings, world, screen] : cases) {
        const auto eye = spawn(concat("Eye at=1,2,3 turn=0,90,0 scale=7\n + Camera ", settings))->get<Camera>();
        EXPECT_THAT(eye->worldToScreen(world), IsNear(screen)) << settings;
        EXPECT_THAT(eye->screenToWorld(screen), IsNear(world)) << settings;
        // The ray leads forward, so it can't meet a point behind the eye.
        if (screen.z < 0) continue;
        const Ray ray = eye->rayThrough(screen.xy());
        EXPECT_THAT(ray.at(distance(ray.origin, world)), IsNear(world)) << settings;
    }
}

TEST_F(CameraTest, SmoothsEdgesAtTheHigherQualities) {
    camera->orthographic = false;
    const Ref<MeshRenderer> slanted = spawn("Slanted turn=0,0,20 scale=40\n + MeshRenderer")->get<MeshRenderer>();
    slanted->mesh = Mesh::quad();
    slanted->materials = {Material::withShader("Unlit/Opaque")};
    for (const int level : {0, 3}) {
        GraphicsQuality::level = level;
        const Image image = screenshot();
        int blended = 0;
        // Counts reds between 0.2 and 0.8, which a white square on black shows only where its edge
        // is smoothed.
        for (int y = 0; y < image.height; ++y)
            for (int x = 0; x < image.width; ++x) blended += std::abs(image.at(x, y).r - 0.5f) < 0.3f;
        EXPECT_EQ(blended > 20, level == 3) << blended;
    }
}

TEST_F(CameraTest, GivesAFinitePlaceToAPointBesideItsEye) {
    camera->orthographic = false;
    // The point is level with the eye, at depth 0, where a plain perspective division would divide
    // by zero.
    const Vec3 place = camera->worldToScreen({5, 0, -100});
    EXPECT_TRUE(std::isfinite(place.x) && std::isfinite(place.y));
    EXPECT_GT(place.x, side);
}

TEST_F(CameraTest, DrawsByDepthWithinItsViewportAndLayers) {
    const auto inset =
        spawn("Inset at=0,0,-100\n + Camera orthographic halfHeight=50 depth=1 viewport=0.5,0.5,0.5,0.5 layers=GUI"
              " background=0,0,1")
            ->get<Camera>();
    square("scale=90", "shader=Unlit/Opaque _Color=1,0,0");
    square("scale=20 at=0,0,50 layer=GUI", "shader=Unlit/Opaque _Color=0,1,0");
    EXPECT_EQ(Camera::showing(layerNumber("GUI")), inset);

    // The inset fills the upper right quarter at half a pixel per unit, so the green square covers
    // offsets 20 to 30. It stands behind the red one, whose depth hides it unless the inset clears
    // depth. At depth -1 the inset comes first and the main camera paints over it.
    const struct {
        CameraClear clear;
        int depth;
        Color middle, edge;
    } cases[] = {{CameraClear::color, 1, Color::green, Color::blue},
                 {CameraClear::depth, 1, Color::green, Color::red},
                 {CameraClear::nothing, 1, Color::red, Color::red},
                 {CameraClear::color, -1, Color::red, Color::red}};
    for (const auto& each : cases) {
        inset->clear = each.clear;
        inset->depth = each.depth;
        const Image shot = screenshot();
        EXPECT_THAT(at(shot, 25, 25), LooksLike(each.middle));
        EXPECT_THAT(at(shot, 5, 5), LooksLike(each.edge));
        EXPECT_THAT(at(shot, -5, -5), LooksLike(Color::red));
    }
}

TEST_F(CameraTest, DrawsIntoATextureOnDemandWhichCanBeBlurred) {
    square("at=0,25 scale=100,50", "shader=Unlit/Opaque");
    const auto helper = SceneObject::create("Helper")->add<Camera>();
    helper->setEnabled(false);
    helper->copyFrom(*camera);
    helper->target = make<RenderTexture>(40, 40);
    helper->drawNow(); // harmless without a display
    openDisplay();
    helper->drawNow();
    EXPECT_THAT(at(helper->target->capture(), 0, 0), LooksLike(Color::white));
    EXPECT_THAT(at(helper->target->capture(), 0, -1), LooksLike(Color::black));

    RenderTexture blurred(40, 40);
    blurred.drawFrom(*helper->target, &*Material::fromSettings({{"shader", "Blur/GaussianBlurH"}, {"_RT_W", 40}}));
    EXPECT_THAT(at(blurred.capture(), 0, -1), LooksLike(Color::black));
    // The edge is horizontal, so only the vertical pass carries white across it. The row below
    // gets less than half, as its own weight falls on black.
    blurred.drawFrom(*helper->target, &*Material::fromSettings({{"shader", "Blur/GaussianBlurV"}, {"_RT_H", 40}}));
    EXPECT_THAT(at(blurred.capture(), 0, -1), LooksLike(Color{0.39f, 0.39f, 0.39f}));
    EXPECT_THAT(at(blurred.capture(), 0, 10), LooksLike(Color::white));
}

TEST_F(CameraTest, ShowsAMirroredWorldCutOffByAnObliqueNearPlane) {
    square("at=0,10 scale=60", "shader=Unlit/Opaque");
    // The square spans y from -20 to 40 and its mirror image from -40 to 20, so -35 is white only
    // when mirrored.
    camera->ownView = camera->worldToView() * Mat4::placing({}, {}, {1, -1, 1});
    EXPECT_THAT(at(screenshot(), 0, -35), LooksLike(Color::white));
    EXPECT_THAT(at(screenshot(), 0, 10), LooksLike(Color::white));

    // The near plane becomes the mirror, y = 0.
    Mat4 rows = camera->projection().transposed();
    // The near plane keeps points where z + w >= 0. With this row the sum is -0.01 y, so only what
    // is below y = 0 in view space stays. The small factor keeps z at -0.5 even at y = -50, well
    // short of the far plane.
    rows.columns[2] = Vec4{0, -0.01f, 0, 0} - rows.columns[3];
    camera->ownProjection = rows.transposed();
    EXPECT_THAT(at(screenshot(), 0, -35), LooksLike(Color::white));
    EXPECT_THAT(at(screenshot(), 0, 10), LooksLike(Color::black));
}

TEST_F(CameraTest, LetsAHandlerDrawLinesAfterIt) {
    Mesh line;
    line.topology = MeshTopology::lines;
    // A height of 0.5 runs through the centres of pixel row 0, so the line falls into that row
    // alone.
    line.vertices = {{{-40, 0.5f}, {}, Color::green}, {{40, 0.5f}, {}, Color::green}};
    line.indices = {0, 1};
    const auto material = Material::withShader("Lines/Colored Blended");
    square("scale=60 at=0,0,1", "shader=UI/Picture");
    camera->drawn += {nullptr, [&](Camera& drawn) { drawn.drawExtra({.mesh = &line, .material = &*material}); }};
    const Image shot = screenshot();
    EXPECT_THAT(at(shot, 0, 0), LooksLike(Color::green));
    EXPECT_THAT(at(shot, 0, 2), LooksLike(Color::white));
}

} // namespace
