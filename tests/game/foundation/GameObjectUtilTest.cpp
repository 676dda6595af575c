/*
 * Covers searches through scene trees, the printed listings and the counting that decides when a
 * texture or sound is unloaded. The fixture collects the debug output in one list, from which the
 * tests read what was released or not found. Whether a texture was really unloaded shows when it
 * is loaded again: a different object means that the old one had gone.
 */
#include "engine/audio/SoundClip.h"
#include "engine/render/Texture.h"
#include "game/foundation/logging/GUtDebug.h"
#include "game/foundation/scene/CGameObjectUtil.h"
#include "game/foundation/scene/TemplateMarkers.h"
#include "tests/support/EngineTest.h"

namespace {

class CountedBell : public Component {
    static const Type description;
    Ref<SoundClip> sound;
};
DESCRIBE(CountedBell, sound)

class GameObjectUtilTest : public EngineTest {
protected:
    GameObjectUtilTest() {
        GLib::GUtDebug::AttachEvent(
            {nullptr, [this](const std::string& line, GLib::DebugLevel) { printed.add(line); }});
        for (const char* name : {"banner", "black"})
            addFile(concat(name, ".png"), Image::filled(1, 1, Color::red).encodePng());
    }
    // The handler holds this, so it must be detached before the fixture goes.
    ~GameObjectUtilTest() override { GLib::GUtDebug::AttachEvent(nullptr); }

    Ref<SceneObject> showing(std::string_view texture) {
        return spawn(concat("Flag\n  + MeshRenderer shape=quad material={shader=UI/Picture _MainTex=", texture,
                            "}\n  + CGameObjectUtil"));
    }

    List<std::string> printed;
};

TEST_F(GameObjectUtilTest, SearchesChildrenFirstAndThenFromTheLastBranch) {
    const Ref<SceneObject> top = spawn(R"(Top
  First
    Near
    Far tag=enemy
  Near off
    + ObjectMarkCount objectCount=3
  Last
    Deep
      Far tag=enemy)");
    EXPECT_EQ(CGameObjectUtil::FindObjectWithName(top, "Top"), top);
    EXPECT_EQ(CGameObjectUtil::FindObjectWithName(top, "Near")->path(), "Top/Near");
    // Top/First/Far carries the tag too, but the last branch is searched first.
    EXPECT_EQ(CGameObjectUtil::FindObjectWithTag(top, "enemy")->path(), "Top/Last/Deep/Far");

    Ref<ObjectMarkCount> mark;
    // Near itself has no mark; the search goes on to "Near off", whose name merely begins the
    // same.
    ASSERT_TRUE(CGameObjectUtil::FindComponentWithName(top, "Near", mark));
    EXPECT_EQ(mark->objectCount, 3);
    EXPECT_FALSE(CGameObjectUtil::FindComponentWithName(top, "Last", mark, true));
    EXPECT_FALSE(CGameObjectUtil::FindComponentWithName(top, "Nobody", mark, true));
    EXPECT_THAT(printed, ElementsAre("can't find ObjectMarkCount in Top"));
}

TEST_F(GameObjectUtilTest, ListsAndSwitchesTrees) {
    const Ref<SceneObject> top = spawn("Top\n  A\n    B\n  C");
    CGameObjectUtil::ListObjectHierarchy(top->find("A"));
    CGameObjectUtil::ListGameObjectStrut();
    // The number in brackets counts the object with everything below it, and children are listed
    // last first.
    EXPECT_THAT(printed,
                ElementsAre(" A SceneObject", "+ B SceneObject", " Top ( 4 )", "+ C ( 1 )", "+ A ( 2 )", "++ B ( 1 )"));

    CGameObjectUtil::ActiveOnChild(top, false);
    EXPECT_FALSE(top->find("A")->isSwitchedOn());
    // Only direct children are switched; B keeps its own switch although A is off.
    EXPECT_TRUE(top->find("A/B")->isSwitchedOn());
}

TEST_F(GameObjectUtilTest, TheLastCounterUnloadsATextureButNoSharedOne) {
    const Ref<SceneObject> first = showing("banner"), second = showing("banner");
    const Ref<Texture> banner = Resources::load<Texture>("banner");
    first->destroyNow();
    // This flag is the only one showing black, yet its end releases nothing, because that texture
    // counts as shared.
    showing("black")->destroyNow();
    EXPECT_THAT(printed, IsEmpty());
    EXPECT_EQ(Resources::load<Texture>("banner"), banner);

    second->destroyNow();
    EXPECT_THAT(printed, ElementsAre("tex releaseed : banner"));
    EXPECT_NE(Resources::load<Texture>("banner"), banner);
    EXPECT_EQ(banner->image().at(0, 0), Color::red) << "whoever holds it goes on using it";
}

TEST_F(GameObjectUtilTest, ASoundThatWasNeverCountedIsUnloadedAtOnce) {
    const Ref<SceneObject> bell = spawn("Bell\n  + CountedBell sound=Sound/UI/UI_agree");
    CGameObjectUtil::ReleaseObj(bell);
    EXPECT_THAT(printed, ElementsAre("audio releaseed : UI_agree"));

    printed.clear();
    CGameObjectUtil::CountResource(bell);
    // Release leaves counted sounds alone: UI_agree is still reported with a count of 1.
    CGameObjectUtil::Release();
    CGameObjectUtil::Report();
    EXPECT_THAT(printed, ElementsAre("====texture", "====audio", "        1  UI_agree", "====animate"));
}

TEST_F(GameObjectUtilTest, AMissingTextureEmptiesTheSlot) {
    Ref<Texture> slot;
    ASSERT_TRUE(CGameObjectUtil::LoadTexture("banner", slot, true));
    const Ref<Texture> old = slot;

    EXPECT_FALSE(CGameObjectUtil::LoadTexture("nothing", slot, true));
    EXPECT_FALSE(slot);
    // The failed load also unloaded banner, so loading it again gives an object other than the one
    // still held in old.
    EXPECT_NE(Resources::load<Texture>("banner"), old);
}

} // namespace
