/*
 * Checks which renderers a camera gathers and in what order, and how materials, shaders and static
 * batches behave behind them. Order is read from the draw list itself through drawnNames(), while
 * screenshots confirm that batching doesn't change the picture. Materials are shared between
 * instances until one asks for its own, and several tests depend on telling the shared one from
 * the copy.
 */
#include "tests/engine/render/RenderTest.h"
#include "tests/support/Measure.h"

namespace {

class RendererTest : public RenderTest {
protected:
    // Gathers as the camera does for a picture, but draws nothing; the names come in drawing
    // order.
    List<std::string> drawnNames() {
        DrawList list;
        camera->gather(list);
        List<std::string> names;
        for (const DrawList::Entry* entry : list.entries()) names.add(entry->renderer->object().name);
        return names;
    }
};

TEST_F(RendererTest, IsOrderedBySortingOrderThenQueueThenDistance) {
    // Leaves the GUI layer out, so OtherLayer isn't gathered. Aside is missing for another reason:
    // it spans x 50.5 to 51.5, just past the view's edge at 50.
    camera->layers = LayerMask::of({"Default"});
    spawn(R"(All
      Topmost at=0,0,9
        + MeshRenderer shape=quad sortingOrder=1 material={shader=UI/Picture queue=2900}
      NearGlass at=0,0,1
        + MeshRenderer shape=quad material={shader=UI/Picture}
      LateGlass at=0,0,5
        + MeshRenderer shape=quad material={shader=UI/Picture queue=3001}
      FarGlass at=0,0,2
        + MeshRenderer shape=quad material={shader=UI/Picture}
      FarWall at=0,0,8
        + MeshRenderer shape=quad material={shader=Diffuse}
      NearWall at=0,0,7
        + MeshRenderer shape=quad material={shader=Diffuse}
      Aside at=51,0,0
        + MeshRenderer shape=quad
      OtherLayer layer=GUI
        + MeshRenderer shape=quad
      Disabled
        + MeshRenderer shape=quad enabled=false)");
    // Topmost comes last despite its low queue, because sorting order counts first. LateGlass
    // follows the nearer glass because of its queue. Within a queue the walls go from near to far,
    // and the glass from far to near so that it blends over what is behind it.
    EXPECT_THAT(drawnNames(), ElementsAre("NearWall", "FarWall", "FarGlass", "NearGlass", "LateGlass", "Topmost"));
    EXPECT_TRUE(World::find("FarWall")->get<Renderer>()->isInView());
    for (const char* unseen : {"Aside", "OtherLayer", "Disabled"})
        EXPECT_FALSE(World::find(unseen)->get<Renderer>()->isInView()) << unseen;
}

TEST_F(RendererTest, SharesItsMaterialUntilAskedForItsOwn) {
    addFile("Paint.material", "Diffuse _Color=#ff0000 queue=2100");
    addFile("Box.tree", "Box\n + MeshRenderer shape=cube material=Paint");
    const auto first = instantiate("Box")->get<Renderer>(), second = instantiate("Box")->get<Renderer>();
    EXPECT_EQ(first->material(), second->material());

    const Ref<Material> own = first->ownMaterial();
    own->setColor("_Color", Color::blue);
    // The copy is made once; asking again returns the same one, with the queue from the file. An
    // instance of the first box gets a copy of its own.
    EXPECT_EQ(first->ownMaterial(), own);
    EXPECT_EQ(own->queue(), 2100);
    EXPECT_EQ(second->material()->color(), Color::red);
    EXPECT_NE(instantiate(&first->object())->get<Renderer>()->ownMaterial(), own);
}

TEST_F(RendererTest, KeepsAMaterialsPropertiesAcrossShaders) {
    const auto material = Material::withShader("Custom/Rim");
    material->setColor("_RimColor", Color::green);
    material->setShader(Shader::named("Transparent/Diffuse"));
    // has() answers for the current shader only. The value itself is kept, and shows again below
    // under a shader that knows the property.
    EXPECT_FALSE(material->has("_RimColor"));
    EXPECT_EQ(material->queue(), RenderQueue::transparent);
    EXPECT_EQ(material->color(), Color::white);

    material->setShader(Shader::named("Dissolve/Dissolve_TexturCoords"));
    EXPECT_TRUE(material->has("_Amount") && material->has("_DissolveSrc"));
    EXPECT_EQ(material->color("_RimColor"), Color::green);
}

TEST_F(RendererTest, FindsAShaderByPathAsByName) {
    EXPECT_EQ(Resources::load<Shader>("Shader/Dye"), Shader::find("Custom/Dye"));
    EXPECT_EQ(Shader::find("Custom/Dye")->name, "Custom/Dye");
    EXPECT_FALSE(Shader::find("(Surfaces)"));
}

TEST_F(RendererTest, ReportsAPropertyThatTheShaderLacks) {
    addFile("Paint.material", "Diffuse _Colour=1,0,0 _Color=0,0,1");
    // The misspelt property is reported with its file, and the rest of the line still applies.
    EXPECT_EQ(Resources::load<Material>("Paint")->color(), Color::blue);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Paint.material: _Colour")));
}

TEST_F(RendererTest, DrawsAStaticBatchInOneGoWhileItsPiecesStayFree) {
    addFile("Stone.material", "Diffuse");
    // The bricks stand at x = -30, -10, 10 and 30. Their mirrored scale and their turn make sure
    // the batch keeps winding and shading right.
    const auto wall = spawn("Wall\n Brick{} repeat=4 at=-30,0 step=20,0 scale=-10,12,8 turn=20,30,0\n  + MeshRenderer "
                            "shape=cube material=Stone");
    const Image apart = screenshot();
    MeshRenderer::batchStatic(*wall);
    // The whole batch is drawn under its first piece.
    EXPECT_THAT(drawnNames(), ElementsAre("Brick0"));
    const Image together = screenshot();
    for (int x = -40; x < 40; x += 3) EXPECT_THAT(at(together, x, 2), LooksLike(at(apart, x, 2))) << x;

    wall->find("Brick1")->destroyNow();
    wall->find("Brick3")->setLocalPosition({30, 30, 0});
    // The moved brick is drawn by itself. The two left in the batch no longer lie next to each
    // other, so they take a draw each.
    EXPECT_THAT(drawnNames(), ElementsAre("Brick3", "Brick0", "Brick2"));
    const Image changed = screenshot();
    EXPECT_THAT(at(changed, -10, 0), LooksLike(Color::black));
    EXPECT_THAT(at(changed, 30, 0), LooksLike(Color::black));
    // With an orthographic camera the moved brick looks just as it did at its old place.
    EXPECT_THAT(at(changed, 30, 30), LooksLike(at(apart, 30, 0)));
}

TEST_F(RendererTest, GathersAFrameWithoutAllocating) {
    const auto hero = instantiate("Model/Sample/Hero");
    instantiate("SFX/Sample/Burst");
    frame();
    DrawList list;
    // The first gather may allocate while the list grows. Moving the hero then makes the second
    // one deal with a changed position, still without allocating.
    camera->gather(list);
    hero->setPosition({1, 0, 0});
    EXPECT_EQ(allocationsDuring([&] { camera->gather(list); }), 0);
    EXPECT_EQ(list.entries().size(), 4);
}

} // namespace
