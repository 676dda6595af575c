#include "game/fx/rendering/LightingEffect.h"

#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "tests/support/BareStage.h"

using NearLight = BareStage;

TEST_F(NearLight, OnlyTheSceneryAboutTheHeroIsLit) {
    const Ref<SceneObject> room = spawn(R"(Room
  Near layer=Lighting at=2,0,0
    + MeshRenderer shape=cube
  Far layer=Lighting at=12,0,0
    + MeshRenderer shape=cube
  Cellar layer=Lighting at=0,-4,0
    + MeshRenderer shape=cube
  Plain at=1,0,0
    + MeshRenderer shape=cube)");
    const auto lit = [&] {
        List<std::string> names;
        for (const Ref<SceneObject>& piece : room->children())
            if (piece->layer() == layerNumber("Lighting")) names.add(piece->name);
        return names;
    };
    const Ref<LightingEffect> effect = hero->add<LightingEffect>();
    effect->Init(room->add<DungeonRoom>());
    EXPECT_THAT(lit(), IsEmpty());

    effect->DoUpdateTheFirstTime();
    EXPECT_THAT(lit(), ElementsAre("Near"));
    hero->setPosition({10, 0, 0});
    effect->DoUpdateTheFirstTime();
    EXPECT_THAT(lit(), ElementsAre("Far"));
}
