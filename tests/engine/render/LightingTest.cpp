/*
 * Checks how surfaces are shaded by the sun, lamps, ambient and baked light, fog, shadows and sky,
 * and that the catalogue's shaders compile. The fixture leaves a single white wall under a single
 * sun, so a test can change one thing and work out the brightness of the middle pixel. Much of the
 * state is global, in Atmosphere::current() and GraphicsQuality, and is read when the next
 * screenshot is drawn; settings must therefore be made before it.
 */
#include "engine/render/Atmosphere.h"
#include "engine/render/GraphicsQuality.h"
#include "engine/render/Light.h"
#include "engine/render/gpu/Program.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/TreeText.h"
#include "tests/engine/render/RenderTest.h"

namespace {

constexpr Color grey(float brightness) { return {brightness, brightness, brightness}; }

/// A white wall that faces the camera, lit by a sun at 60 degrees to it and by nothing else.
class LightingTest : public RenderTest {
protected:
    // Ambient goes to black first, so the wall's brightness is the sun's share alone: the cosine
    // of 60 degrees, 0.5.
    LightingTest() {
        Atmosphere::current().ambient = Color::black;
        wall = square("scale=90", "shader=Diffuse");
        sun = spawn("Sun turn=0,60,0\n + Light")->get<Light>();
    }

    Color middle() { return at(screenshot(), 0, 0); }

    Ref<Renderer> wall;
    Ref<Light> sun;
};

TEST_F(LightingTest, AddsSunAmbientAndLampsOfTheRenderersLayer) {
    EXPECT_THAT(middle(), LooksLike(grey(0.5f)));
    Atmosphere::current().ambient = {0.4f, 0, 0};
    // The lamp is 10 from the middle and adds 0.225 to the sun's 0.5 in green. The pixel at x = 30
    // is about 32 away, outside the range of 20, and stays at 0.5. The second lamp lights only
    // another layer, so blue doesn't rise.
    spawn("Lamp at=0,0,-10\n + Light kind=point range=20 color=0,0.4,0");
    spawn("Other at=0,0,-10\n + Light kind=point range=20 layers=Player");
    EXPECT_THAT(middle(), LooksLike(Color{0.84f, 0.725f, 0.5f}));
    EXPECT_THAT(at(screenshot(), 30, 0), LooksLike(Color{0.84f, 0.5f, 0.5f}));
}

TEST_F(LightingTest, LetsThroughWhatTheAirDoesOfTheSun) {
    Atmosphere::current().sunlight = {0.5f, 1, 0};
    EXPECT_THAT(middle(), LooksLike(Color{0.25f, 0.5f, 0}));
    // The wall is in the Default layer, so it now gets the sun as it was before the air's tint.
    sun->untintedLayers = LayerMask::of({"Default"});
    EXPECT_THAT(middle(), LooksLike(grey(0.5f)));
}

TEST_F(LightingTest, StaysReadableWithoutASun) {
    sun->setEnabled(false);
    EXPECT_GT(middle().r, 0.2f);
}

TEST_F(LightingTest, TakesBakedLightFromTheRenderersPlaceInItsMap) {
    Image map = Image::filled(2, 1, Color::black);
    map.set(1, 0, {0.5f, 0.1f, 0});
    Atmosphere::current().lightMaps = {Texture::white(), make<Texture>(map)};
    wall->lightMapIndex = 1;
    // The first two numbers scale the wall's map coordinates and the last two shift them. The
    // wall's middle, 0.5, lands at 0.5 * 0.5 + 0.5 = 0.75, the centre of the right pixel.
    wall->lightMapArea = {0.5f, 1, 0.5f, 0};
    // The result is twice the map's value, and blue stays 0, so the sun's 0.5 isn't added on top.
    EXPECT_THAT(middle(), LooksLike(Color{1, 0.2f, 0}));
    // There are only two maps. An index beyond them leaves the wall lit as if it had none.
    wall->lightMapIndex = 7;
    EXPECT_THAT(middle(), LooksLike(grey(0.5f)));
}

TEST_F(LightingTest, FadesIntoFogByItsMode) {
    // The small wall keeps its corners nearly as far from the eye as its middle, 100 units. Linear
    // fog then leaves (105 - 100) / (105 - 80) = 0.2, and the exponential ones work on 0.005 * 100
    // = 0.5. As the fog is black, it just dims the wall's 0.5.
    wall->object().setLocalScale({4, 4, 1});
    Atmosphere& air = Atmosphere::current();
    air.fog = true;
    air.fogColor = Color::black;
    air.fogDensity = 0.005f;
    air.fogStart = 80;
    air.fogEnd = 105;
    const std::pair<FogMode, float> cases[] = {{FogMode::linear, 0.2f},
                                               {FogMode::exponential, std::exp(-0.5f)},
                                               {FogMode::exponentialSquared, std::exp(-0.25f)}};
    for (const auto& [mode, clearness] : cases) {
        air.fogMode = mode;
        EXPECT_THAT(middle(), LooksLike(grey(0.5f * clearness)));
    }
}

TEST_F(LightingTest, CastsShadowsUnlessSomethingForbidsIt) {
    camera->object().setPosition({0, 0, -40});
    GraphicsQuality::shadowDistance = 60;
    // Sunlight travels along (0.87, 0, 0.5). From z = -10 it takes 20 units to reach the wall and
    // moves 17.3 to the right meanwhile, so the shadow falls on the middle. It is 8 high, which
    // leaves y = 10 lit.
    const auto caster = square("at=-17.3,0,-10 scale=8", "shader=Diffuse");
    sun->shadowLayers = {};
    EXPECT_THAT(middle(), LooksLike(grey(0.1f)));
    EXPECT_THAT(at(screenshot(), 0, 10), LooksLike(grey(0.5f)));

    // Changes one setting, expects the wall fully lit, and puts the old value back, so that each
    // case differs from the shadowed scene in one respect only.
    const auto expectNoShadowWith = [this](auto& setting, auto value) {
        const auto before = std::exchange(setting, value);
        EXPECT_THAT(middle(), LooksLike(grey(0.5f)));
        setting = before;
    };
    expectNoShadowWith(GraphicsQuality::level, 0);
    expectNoShadowWith(caster->castsShadows, false);
    expectNoShadowWith(wall->receivesShadows, false);
    expectNoShadowWith(sun->shadowLayers, LayerMask::of({"Player"}));
    expectNoShadowWith(caster->materials[0], Material::withShader("Custom/Dye"));
    GraphicsQuality::shadowDistance = 20;
}

TEST_F(LightingTest, ShowsTheSkyBehindEverythingUntilItsSceneIsLeft) {
    camera->orthographic = false;
    // Loading a scene would otherwise take the camera away, and the last screenshot needs it.
    camera->object().keepAcrossScenes();
    Atmosphere::current().sky = Material::fromSettings(
        {{"shader", "Sky/Gradient"}, {"_Zenith", "#0000ff"}, {"_Horizon", "#808080"}, {"_Ground", "#ff0000"}});
    wall->materials = {Material::withShader("Unlit/Opaque")};
    const Image shot = screenshot();
    EXPECT_THAT(at(shot, 0, 49), LooksLike(Color::blue));
    EXPECT_THAT(at(shot, 0, -50), LooksLike(Color::red));
    EXPECT_THAT(at(shot, 0, 0), LooksLike(Color::white));

    addFile("Scenes/Bare.scene", "Nothing");
    Scenes::load("Bare");
    EXPECT_THAT(at(screenshot(), 0, 49), LooksLike(Color::black));
}

TEST_F(LightingTest, DissolvesFromWholeToNothing) {
    camera->background = Color::blue;
    wall->setMaterial(Material::withShader("Dissolve/Dissolve_TexturCoords"));
    // Samples the 40 by 40 pixels up and right of the middle, which lie within the wall, and
    // returns the share that isn't the blue background.
    const auto shareLeftAt = [this](float amount) {
        wall->material()->setNumber("_Amount", amount);
        const Image shot = screenshot();
        int left = 0;
        for (int i = 0; i < 1600; ++i) left += at(shot, i % 40, i / 40) != Color::blue;
        return left / 1600.f;
    };
    EXPECT_EQ(shareLeftAt(0), 1);
    EXPECT_NEAR(shareLeftAt(0.5f), 0.5f, 0.3f);
    EXPECT_EQ(shareLeftAt(1), 0);
}

void collectShaderNames(const List<TreeNode>& entries, List<std::string>& names) {
    for (const TreeNode& entry : entries) {
        // Names in parentheses, such as "(Surfaces)", are headings and not shaders; their children
        // are still collected.
        if (!entry.name.starts_with('(')) names.add(entry.name);
        collectShaderNames(entry.children, names);
    }
}

TEST_F(LightingTest, AnOutlineRunsAroundAFigureAndNotOverItsFace) {
    // The wall stands at the origin, where the figure is placed, and would get in its way.
    wall->object().destroyNow();
    Atmosphere::current().ambient = Color::white;
    const auto hero = instantiate("Model/Sample/Hero");
    hero->setLocalRotation(Quat::fromEuler({0, 180, 0}));
    const Ref<Material> material = hero->getBelow<Renderer>()->ownMaterial();
    material->setNumber("_Outline", 0.025f);
    material->setColor("_OutlineColor", magenta);

    // Counts magenta pixels in a view of the given centre and half height: (1, 1) shows heights 0
    // to 2, and (1.43, 0.13) only 1.3 to 1.56.
    const auto outlinedPixels = [&](float height, float halfHeight) {
        camera->halfHeight = halfHeight;
        camera->object().setPosition({0, height, -10});
        const Image image = screenshot();
        int count = 0;
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x) count += testing::Value(image.at(x, y), LooksLike(magenta));
        return count;
    };
    EXPECT_GT(outlinedPixels(1, 1), 100) << "the whole figure";
    EXPECT_EQ(outlinedPixels(1.43f, 0.13f), 0) << "the face alone";
}

// One that doesn't compile is logged, which fails the test.
TEST_F(LightingTest, EveryShaderOfTheCatalogueCompiles) {
    Display::resize(960, 640);
    wall->object().destroyNow();
    camera->halfHeight = 5.5f;
    camera->background = grey(0.25f);
    camera->object().setPosition({0, 0, -10});
    Atmosphere::current().ambient = grey(0.5f);
    Atmosphere::current().fog = true;
    sun->shadowLayers = {};
    spawn("Lamp\n + Light kind=point range=100 intensity=0.1");

    List<std::string> names;
    collectShaderNames(*parseTreeText(*Resources::read("Shader/Catalogue.txt")), names);
    // Sky shaders are drawn as the atmosphere's sky and not on a figure; one has its turn at the
    // end.
    names.removeIf([](const std::string& name) { return Shader::find(name)->source == "Sky"; });
    for (int i = 0; i < names.size(); ++i) {
        const auto hero = instantiate("Model/Sample/Hero");
        // Lays the figures out in rows of 11. The division is between integers: figure 12 is the
        // second in the second row, at x = 1.45 - 7.2 = -5.75 and y = 3.3 - 2.1 = 1.2.
        hero->setLocalPose(Vec3(i % 11 * 1.45f - 7.2f, 3.3f - i / 11 * 2.1f, 0), Quat::fromEuler({0, 160, 0}));
        const Ref<Material> material = hero->getBelow<Renderer>()->ownMaterial();
        material->setShader(Shader::find(names[i]));
        material->setTexture("_MainTex", Texture::white());
        material->setNumber("_Amount", 0.35f);
        material->setNumber("_Outline", 0.025f);
        material->setColor("_OutlineColor", Color::red);
    }
    screenshot("shaders");
    for (const std::string& name : names)
        for (const unsigned features : {0u, ~featureTextured}) Program::use(*Shader::find(name), features);

    camera->orthographic = false;
    Atmosphere::current().sky = Material::fromSettings({{"shader", "Sky/Panorama"}, {"_MainTex", "Textures/Emblem"}});
    screenshot();
}

} // namespace
