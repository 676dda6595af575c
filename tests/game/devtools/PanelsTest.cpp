/*
 * Drives the developer panels and test scripts as a person would, with taps, keys and stick moves,
 * and checks what reaches the screen, the test server or the battle. Scenes are spawned from short
 * text trees, and the server gets its scripted answers before the panel that asks is used. The
 * tests then advance time in known amounts, so that each check belongs to a definite moment.
 */
#include "engine/devgui/DevGui.h"
#include "engine/display/Display.h"
#include "engine/render/Camera.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/devtools/panels/ArtTestController.h"
#include "game/devtools/panels/DebugDrawers.h"
#include "game/devtools/panels/HeroEditor.h"
#include "game/devtools/panels/TestScripts.h"
#include "game/devtools/panels/UIPrell.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "tests/support/BattleTest.h"
#include "tests/support/FeatureTest.h"

namespace {

class Panels : public FeatureTest {
protected:
    static bool shows(std::string_view text) { return DevGui::find(text).has_value(); }
};

TEST_F(Panels, TheRequestPanelPostsItsFieldsAndHidesSecretsOfTheReply) {
    spawn("Panel\n  + WebServiceTest webAPI=player/getplayer");
    server.order(
        R"(answer player/getplayer {"level": 3, "inner": [{"password": "swordfish", "Username": "swordfish"}]})");
    rest();
    tap("@Add a field");
    type("@Key", "who");
    type("@Value", "me");
    tap("@Submit");
    EXPECT_EQ(server.requests("player/getplayer").back()["params"]["who"], "me");
    // The secret sits in an object inside an array, under a lower-case and a capitalised key, so
    // hiding has to reach nested fields.
    EXPECT_TRUE(shows("\"level\"") && !shows("swordfish"));
    screenshot("WebServiceTest");
}

TEST_F(Panels, TheRequestPanelTriesALostLoginAgain) {
    // Logins made before the panel opens are counted first; the refused one and its repeat then
    // add exactly two.
    const int logins = server.requests("login/login").size();
    server.order("fail login/login");
    server.order(R"(answer login/login {"account_id": 12})");
    spawn("Panel\n  + WebServiceTest account=tester");
    rest();
    EXPECT_TRUE(shows("Trying to login as \"tester\""));
    runFor(3);
    rest();
    EXPECT_EQ(server.requests("login/login").size(), logins + 2);
    EXPECT_TRUE(shows("Account: [ 12, \"tester\" ]"));
}

TEST_F(Panels, TheListOfLoadedObjectsTurnsItsPages) {
    spawn("List\n  + MDetected _pAtlasParentList=Holder\n  Holder\n    Part{} repeat=25");
    play("wait 0.1\nkey f9\nwait 0.1");
    EXPECT_TRUE(shows("[ All Atlas Parent ]") && shows("O0: "));
    play("key f10\nkey f5\nwait 0.1");
    // With 25 parts the second page starts at O20, and the missing O19 proves that the first page
    // is gone.
    EXPECT_TRUE(shows("[ All Game Objs ]") && shows("O20: ") && !shows("O19: "));
}

TEST_F(Panels, ATestHeroWearsWhatFitsItsLevel) {
    EdHeroData& data = *spawn("Editor\n  + HeroEditor")->get<HeroEditor>()->playerData[2];
    data.SetHeroNumber(10101);
    EdItemData& helmet = *data.partItems[0];
    const int first = helmet.id;
    data.SetLevel(40);
    EXPECT_GT(helmet.id, first);

    helmet.equipment = data.partItems[1]->equipment = data.equipItems[3]->equipment = true;
    helmet.SetQuality(EQuality::Gold);
    helmet.title = 3;
    // Part 1 was equipped just above; this takes it off again, while equipment 3 keeps its flag.
    data.SetEquipType(1, 0);
    const Ref<Hero> hero = data.CreateHero();
    EXPECT_EQ(hero->m_listParts[0]->ID(), concat(helmet.id, "050300000000"));
    EXPECT_FALSE(hero->m_listParts[1]->IsEquiped());
    EXPECT_TRUE(hero->m_listEquipment[3].m_bEquip);
}

using PanelsInBattle = BattleTest;

TEST_F(PanelsInBattle, TheLevelPanelChangesTheTeamOnlyForABattleThatBegins) {
    BattleInfo::Instance()->teamGroupID = 2;
    open<UIPrell>();
    screenshot("UIPrell");
    // The refusal arrives when the level is tapped, and teamGroupID must still be 2 then; the
    // second tap, which reaches the battle, makes it 12.
    server.order(R"(answer fighting/enterinstance {"errorcode": 1})");
    tap("Level1");
    EXPECT_EQ(BattleInfo::Instance()->teamGroupID, 2);

    tap("OKBtn");
    tap("Level1");
    awaitLoadingPage();
    EXPECT_EQ(battle().LevelID(), 100102);
    EXPECT_EQ(BattleInfo::Instance()->teamGroupID, 12);
}

TEST_F(PanelsInBattle, AnArtTestWalksWhereTheStickPoints) {
    EXPECT_THROW(ArtTestController::Create(10201), Fault);
    enter();
    const Ref<ArtTestController> walker = ArtTestController::Create(10201);
    const Vec3 start = walker->Position();
    play("stick 1 0 0.7");
    // The dot product measures the walk along the camera's right axis, since the stick is read
    // relative to the view and not to the world.
    EXPECT_GT(dot(walker->Position() - start, battle().CameraMain->object().right()), 1);
    runFor(1);
    EXPECT_TRUE(walker->CharAnimation()->IsPlayingWait());
}

using TestScripts = EngineTest;

TEST_F(TestScripts, ATestDropCountsOnlyWhileItIsActiveAndNamesADrop) {
    const Ref<TestDrop> drop = spawn("TestDrop\n  + TestDrop")->get<TestDrop>();
    EXPECT_FALSE(TestDrop::Instance());
    drop->dropID = "211001";
    EXPECT_EQ(TestDrop::Instance(), drop);
    drop->object().setActive(false);
    EXPECT_FALSE(TestDrop::Instance());
}

TEST_F(TestScripts, LinesAreDrawnOnce) {
    Display::resize(200, 200);
    // The camera hangs at height 5 and looks straight down at the origin, where the line and the
    // cube appear.
    const Ref<SceneObject> eye =
        spawn("Eye tag=MainCamera at=0,5,0 turn=90,0,0\n  + Camera clear=color\n  + CameraLineMaker");
    const Image empty = screenshot();
    eye->get<CameraLineMaker>()->AddLine({-1, 0, 0}, {1, 0, 0}, Color::green);
    EXPECT_NE(screenshot().encodePng(), empty.encodePng());
    // A line lasts for one drawn frame, so the next picture equals the empty one again.
    EXPECT_EQ(screenshot().encodePng(), empty.encodePng());

    const Ref<SceneObject> cube = spawn("Cube\n  + MeshRenderer shape=cube");
    const Image bare = screenshot();
    cube->add<MeshNormalDrawer>();
    EXPECT_NE(screenshot().encodePng(), bare.encodePng());

    AtkRangeDrawer& drawer = *AtkRangeDrawer::Instance();
    const AtkRangeDrawer::DrawRangeData circle{.m_Type = AtkRangeDrawer::DrawType::Circle, .m_fRadius = 2};
    drawer.DrawCircle({}, 2);
    EXPECT_TRUE(drawer.Contains(circle));
    frame();
    EXPECT_FALSE(drawer.Contains(circle));
}

TEST_F(TestScripts, TheEffectComesOnceInEachPassOfThePose) {
    // The clip moves x from 0 to 1 in one second, so x reads as the time in the pose: held at
    // PauseTime 0.25, the character stands at 0.25.
    addFile("Wave.clip", "Wave length=1\n  + position 0=0,0,0 1=1,0,0");
    addFile("Spark.tree", "Spark");
    const Ref<SFXTest> preview = spawn("Stage\n  + SFXTest Pose=Wave SFX=@Spark WaitTime=0.5 PauseTime=0.25\n  "
                                       "Character\n    + ClipPlayer clips=Wave")
                                     ->get<SFXTest>();
    // 0.4 s is short of WaitTime 0.5, so no Spark may exist yet; the next check, at 0.9 s, is past
    // it.
    runFor(0.4f);
    EXPECT_THAT(World::allNamed("Spark"), IsEmpty());
    preview->Pause = true;
    runFor(0.5f);
    EXPECT_EQ(World::allNamed("Spark").size(), 1);
    runFor(2);
    EXPECT_NEAR(preview->Character->localPosition().x, 0.25, 0.05);
}

TEST_F(TestScripts, TheMoverStopsShortOfStraightUpAndABulletLivesTwoRealSeconds) {
    const Ref<SceneObject> mover = spawn("Mover\n  + TestCharacterMover\n  + AnimationViewer"),
                           bullet = spawn("Shot\n  + Bullet");
    play("press up\npress w\nwait 1\nkey p");
    // 0.9998 is about the sine of 89 degrees, so the pitch stops just before vertical.
    EXPECT_NEAR(mover->forward().y, 0.9998, 0.0001);
    EXPECT_GT(mover->position().y, 3);
    runFor(0.5f);
    EXPECT_NEAR(bullet->position().z, 0.85, 0.05);
    // Some 1.5 s had passed at the last check; 0.6 s more takes the bullet past its two seconds.
    runFor(0.6f);
    EXPECT_FALSE(bullet);
}

} // namespace
