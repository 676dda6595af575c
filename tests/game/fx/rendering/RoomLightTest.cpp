#include "engine/render/MeshRenderer.h"
#include "game/fx/rendering/MeshRenderer3DTree.h"
#include "game/fx/rendering/SceneSettings.h"
#include "tests/support/EngineTest.h"

using RoomLight = EngineTest;

TEST_F(RoomLight, TheNewestRoomsLightMapsAreInForce) {
    const Ref<SceneObject> first = spawn(R"(First
  + SceneSettings lightmap=Textures/Particles/Glow,Textures/Particles/Rays
      lightmapInfoList={renderer=Floor lightmapIndex=1 lightmapScaleOffset=0.5,0.5,0,0.5}
  Floor
    + MeshRenderer shape=quad)");
    EXPECT_EQ(Atmosphere::current().lightMaps.size(), 2);
    EXPECT_EQ(first->getBelow<MeshRenderer>()->lightMapIndex, 1);
    EXPECT_EQ(first->getBelow<MeshRenderer>()->lightMapArea, (Vec4{0.5f, 0.5f, 0, 0.5f}));

    const Ref<SceneObject> second = spawn("Second\n  + SceneSettings lightmap=Textures/Particles/Glow");
    frame();
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("The duplicate one attached on \"Second")));
    EXPECT_FALSE(second->get<SceneSettings>());

    spawn("Third\n  + SceneSettings loadLightmapInGame=false");
    EXPECT_EQ(Atmosphere::current().lightMaps.size(), 1);
}

TEST_F(RoomLight, TheTreeFindsWhatAPlainSearchFinds) {
    Random chance(7);
    const auto anywhere = [&] {
        return Vec3{chance.range(-20.f, 20.f), chance.range(-5.f, 5.f), chance.range(-20.f, 20.f)};
    };
    MeshRenderer3DTree::Nodes nodes;
    for (int i = 0; i < 300; ++i) nodes.add({.position = anywhere(), .InstanceID = i});
    MeshRenderer3DTree tree(nodes, 3);

    for (int search = 0; search < 20; ++search) {
        const Vec3 place = anywhere();
        List<int> expected, found;
        for (const MeshRendererNode& node : nodes)
            if (distance(node.position, place) < 6 && node.position.y > place.y - 3) expected.add(node.InstanceID);
        for (const MeshRendererNode& node : tree.RangeSearch(place, 6, place.y)) found.add(node.InstanceID);
        EXPECT_THAT(found, testing::UnorderedElementsAreArray(expected));
    }
}
