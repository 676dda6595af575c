#include "engine/render/RibbonRenderer.h"
#include "tests/engine/render/RenderTest.h"
#include "tests/support/Measure.h"

namespace {

using DrawingTest = RenderTest;

/// Submits one picture of 80 by 80, as a panel of the interface would.
class PanelStandIn : public Renderer {
public:
    // Rebuilds the quad at each call, so a changed tint shows in the next picture. The entry gets
    // the mesh's address, which is why the mesh is a member and not a local that would be gone
    // when submit returns.
    void submit(DrawList& list) override {
        mesh.clear();
        mesh.addQuad({{-40, -40}, {0, 0}, tint}, {{-40, 40}, {0, 1}, tint}, {{40, 40}, {1, 1}, tint},
                     {{40, -40}, {1, 0}, tint});
        list.add({.mesh = &mesh,
                  .material = &*material(),
                  .toWorld = object().localToWorld(),
                  .texture = texture.get(),
                  .clip = clip});
    }

    Mesh mesh;
    Color tint;
    Ref<Texture> texture;
    std::optional<ClipArea> clip;
};

Ref<PanelStandIn> makePanel(std::string_view shader) {
    const auto panel = SceneObject::create("Panel")->add<PanelStandIn>();
    panel->setMaterial(Material::withShader(shader));
    return panel;
}

TEST_F(DrawingTest, ShowsAPictureUprightAndFollowsItsPatches) {
    const auto panel = makePanel("UI/Picture");
    // Each of the 4 by 4 texels covers 20 units of the panel, and nearest filtering keeps them
    // flat. Pasting counts from the top left: texel (3, 2) covers x 20 to 40 and y -20 to 0, so it
    // shows at (30, -10).
    panel->texture = make<Texture>(Image::filled(4, 4, Color::blue));
    panel->texture->filter = TextureFilter::nearest;
    panel->texture->paste(Image::filled(1, 1, Color::red), 0, 0);
    EXPECT_THAT(at(screenshot(), -30, 30), LooksLike(Color::red));

    // The screenshot above has already drawn the texture, so these patches must reach a picture
    // that is in use.
    panel->texture->paste(Image::filled(1, 1, Color::green), 3, 2);
    panel->texture->paste(Image::filled(1, 1, Color::white), 1, 1);
    const Image shot = screenshot();
    EXPECT_THAT(at(shot, 30, -10), LooksLike(Color::green));
    EXPECT_THAT(at(shot, -10, 10), LooksLike(Color::white));
    EXPECT_THAT(at(shot, -30, 30), LooksLike(Color::red));
    EXPECT_THAT(at(shot, -30, -30), LooksLike(Color::blue));
    // Two pixels from column 3 would end beyond the width of 4.
    EXPECT_THROW(panel->texture->paste(Image::filled(2, 1, Color::red), 3, 0), Fault);
}

TEST_F(DrawingTest, ClipsInTheMeshsOwnSpaceWithSoftEdges) {
    const auto panel = makePanel("UI/Picture");
    // The area is x -20 to 20 and y -10 to 10 around the mesh, so moving the panel up by 20 moves
    // the clip to y 10 to 30. Only the sides are soft, over 10 units: pixel 14 has its centre at
    // 14.5, and (20 - 14.5) / 10 = 0.55.
    panel->clip = {{-20, -10, 40, 20}, {10, 0}};
    panel->object().setLocalPosition({0, 20, 0});
    const Image shot = screenshot();
    EXPECT_THAT(at(shot, 0, 29), LooksLike(Color::white));
    EXPECT_THAT(at(shot, 0, 30), LooksLike(Color::black));
    EXPECT_THAT(at(shot, 0, 9), LooksLike(Color::black));
    EXPECT_THAT(at(shot, 14, 20), LooksLike(Color{0.55f, 0.55f, 0.55f}));
    EXPECT_THAT(at(shot, 20, 20), LooksLike(Color::black));
}

TEST_F(DrawingTest, BlendsAsItsShaderSays) {
    // Red at half alpha over blue. The plain blend halves both; the premultiplied one adds red
    // whole to half the blue; the additive one adds half the red to the whole blue; the opaque one
    // ignores alpha.
    const std::pair<const char*, Color> cases[] = {
        {"UI/Picture", {0.5f, 0, 0.5f}},
        {"UI/Picture (Gray)", {0.15f, 0.15f, 0.65f}},
        {"UI/Premultiplied Picture", {1, 0, 0.5f}},
        {"Particles/Additive", {0.5f, 0, 1}},
        {"Unlit/Opaque", Color::red},
    };
    camera->background = Color::blue;
    const auto panel = makePanel("UI/Picture");
    panel->texture = make<Texture>(Image::filled(1, 1, Color::red.withAlpha(0.5f)));
    for (const auto& [shader, expected] : cases) {
        panel->material()->setShader(Shader::named(shader));
        EXPECT_THAT(at(screenshot(), 0, 0), LooksLike(expected)) << shader;
    }
}

TEST_F(DrawingTest, ClipsEffectsToARectangleOfTheWorld) {
    // The four numbers are left, bottom, right and top in world units. The square reaches well
    // past them, so the black pixels just outside each side come from the cutoff and not from the
    // square's own edge.
    square("at=10,0 scale=80", "shader=Mobile/Particles/ScreenCutoff_Particle _ScreenSize=0,-5,20,5");
    const Image shot = screenshot();
    EXPECT_THAT(at(shot, 19, 4), LooksLike(Color::white));
    for (const auto [x, y] : {std::pair(-1, 0), {20, 0}, {10, 5}, {10, -6}})
        EXPECT_THAT(at(shot, x, y), LooksLike(Color::black));
}

TEST_F(DrawingTest, ShowsFrontFacesOnlyAlsoOfMirroredObjects) {
    square("at=-30,0 scale=20", "shader=Unlit/Opaque");
    square("at=0,0 scale=20 turn=0,180,0", "shader=Unlit/Opaque");
    // A negative scale reverses the winding of the triangles on screen, yet this is still the
    // square's front and must show, unlike the one turned by 180 degrees.
    square("at=30,0 scale=-20,20,1", "shader=Unlit/Opaque");
    const Image shot = screenshot();
    EXPECT_THAT(at(shot, -30, 0), LooksLike(Color::white));
    EXPECT_THAT(at(shot, 0, 0), LooksLike(Color::black));
    EXPECT_THAT(at(shot, 30, 0), LooksLike(Color::white));
}

TEST_F(DrawingTest, DrawsARibbonThatWidensAndChangesColour) {
    spawn("Line\n + RibbonRenderer points=[-40,0,0 40,0,0] startWidth=0 endWidth=40 startColor=1,0,0 endColor=0,0,1"
          " material={shader=Unlit/Opaque}");
    // The width grows evenly from 0 to 40. At x = -20 it is about 10, so the ribbon ends near y =
    // 5 and 8 is black; at x = 39 it is nearly 40, so 18 is still inside.
    const Image shot = screenshot();
    EXPECT_THAT(at(shot, 0, 0), LooksLike(Color{0.5f, 0, 0.5f}));
    EXPECT_THAT(at(shot, 39, 18), LooksLike(Color::blue));
    EXPECT_THAT(at(shot, -20, 8), LooksLike(Color::black));
}

TEST_F(DrawingTest, UploadsEverythingAgainToANewDisplay) {
    makePanel("UI/Picture")->texture = make<Texture>(Image::filled(2, 2, Color::green));
    screenshot();
    Display::close();
    EXPECT_THAT(at(screenshot(), 0, 0), LooksLike(Color::green));
}

TEST_F(DrawingTest, ALargePictureIsDecodedToBeDrawnAndComesBackForANewDisplay) {
    constexpr int side = 400;
    addFile("Wall.png", Image::filled(side, side, Color::green).encodePng());
    const std::int64_t before = bytesInUse();
    const Ref<Texture> wall = square("scale=20", "shader=UI/Picture _MainTex=Wall")->material()->texture();
    EXPECT_EQ(wall->size(), Vec2(side, side));
    // Decoded at four bytes a pixel the picture would take 640,000 bytes. Growth below 160,000
    // shows that loading finds the size without keeping the pixels.
    EXPECT_LT(bytesInUse() - before, side * side);
    screenshot();
    const std::int64_t drawn = bytesInUse();
    // Asking for the image decodes it again. The growth by the full 640,000 bytes shows that
    // drawing had left no decoded copy in memory.
    EXPECT_EQ(wall->image().at(9, 9), Color::green);
    EXPECT_GE(bytesInUse() - drawn, 4 * side * side);

    screenshot();
    Display::close();
    EXPECT_THAT(at(screenshot(), 0, 0), LooksLike(Color::green));
}

TEST_F(DrawingTest, NamesWhatIsMissingOrBrokenAndShowsMagenta) {
    addFile("Shader/Typo.glsl", "void main() { nonsense }");
    addFile("Torn.png", "not a picture");
    const std::string whole = Image::filled(400, 400, Color::green).encodePng();
    // Half the file still has its header but not all of its pixels, so it fails at a later point
    // than Torn.png, which is no picture from the start.
    addFile("Cut.png", whole.substr(0, whole.size() / 2));
    Shader::define("Mistyped source=Typo", "test");
    square("at=-30,0 scale=20", "shader=Unheard");
    square("at=0,0 scale=20", "shader=Mistyped");
    square("at=30,0 scale=20", "shader=UI/Picture _MainTex=Torn");
    square("at=0,30 scale=20", "shader=UI/Picture _MainTex=Cut");
    const Image shot = screenshot();
    for (const int x : {-30, 0, 22}) EXPECT_THAT(at(shot, x, 8), LooksLike(magenta)) << x;
    EXPECT_THAT(at(shot, 0, 38), LooksLike(magenta));
    EXPECT_THAT(takeErrors(), UnorderedElementsAre(HasSubstr("Unheard"), HasSubstr("Torn.png"), HasSubstr("Torn"),
                                                   HasSubstr("Mistyped"), HasSubstr("Cut.png can't be read")));
}

TEST_F(DrawingTest, RefusesAMeshWithAnIndexOutOfRange) {
    const auto renderer = square("scale=20", "shader=Unlit/Opaque");
    // Works on a copy, so the bad index doesn't get into the mesh that Mesh::quad() returned.
    renderer->mesh = make<Mesh>(*Mesh::quad());
    renderer->mesh->indices.back() = 1000000;
    EXPECT_THAT(at(screenshot(), 0, 0), LooksLike(Color::black));
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("an index without a vertex")));
}

} // namespace
