/*
 * Works the on-screen developer tools as a person would, with keys, taps, drags and touches, and
 * looks for the resulting text with DevGui::find. The console, watches, inspector, profiler, log
 * and swipe detector are tested in turn. A game button named Target notes "game" when it is
 * clicked, which tells whether a tap went through to the game or was held back by an overlay.
 * Heights from DevGui::find grow upwards, while those in drag steps grow downwards.
 */
#include "engine/devgui/DevGui.h"
#include "engine/devgui/RichText.h"
#include "engine/render/Camera.h"
#include "game/devtools/DevTools.h"
#include "game/devtools/console/CommandLine.h"
#include "game/devtools/console/CommandLineUI.h"
#include "game/devtools/console/MProfile.h"
#include "game/devtools/gui/Swipe.h"
#include "game/devtools/inspector/DebugMain.h"
#include "game/devtools/inspector/Inspector.h"
#include "game/foundation/logging/GUtDebug.h"
#include "game/session/Configuration.h"
#include "tests/support/Notes.h"
#include "tests/support/WindowTest.h"

namespace {

using WithoutDevTools = WindowTest;

TEST_F(WithoutDevTools, NoKeyOrSwipeOpensAnything) {
    // The same key and a drag from the top edge open the console in the tests below, where the
    // Development flag is set; here nothing may react.
    DevTools::Start({});
    play("key f12\ndrag 400 5 400 400 0.1\nwait 0.5");
    EXPECT_FALSE(CommandLineUI::hasInstance() || DebugMain::isActive() || FrameLoop::runsGuiUndrawn);
}

class Overlays : public WindowTest, public WithNotes {
protected:
    Overlays() {
        DevTools::Start(Configuration::Parse("Flags = Development;"));
        spawn("Target from=UI/Kit/Button at=0,200", windows.GetUICamera())->get<Button>()->onClick += noting("game");
        frames(2);
    }
    /// Each step is followed by the few frames that a GUI needs to show its outcome.
    void act(std::string_view steps) { play(replaceAll(steps, "\n", "\nwait 0.05\n") + "\nwait 0.05"); }
    void openConsole() { act("key f12\nwait 0.3"); }
    static bool shows(std::string_view text) { return DevGui::find(text).has_value(); }
    static std::string takeLog() {
        // The text is copied before ClearLog empties the log.
        const std::string log(trim(withoutTags(CommandLine::log())));
        CommandLine::ClearLog();
        return log;
    }
    void inspect(const std::string& name) {
        CommandLine::Execute("ins");
        act(concat("wait 0\ntap @SearchField\ntype ", name, "\ntap @", name));
    }
};

TEST_F(Overlays, TheConsoleCompletesExecutesRecallsAndKeepsTheInputFromTheGame) {
    openConsole();
    // Drops whatever opening the console has logged, so that the next answer stands alone.
    takeLog();
    act("type call Scre");
    screenshot("ConsoleCompletion");
    act("type en\ntype .\ntype wi\nkey tab\nkey enter");
    EXPECT_EQ(takeLog(), "Screen.width() ==> 960");

    // Enter on an unfinished name only completes it, so nothing is logged. The p that follows goes
    // into the field and must not pause the game.
    act("type swipes\nkey enter");
    EXPECT_EQ(takeLog(), "");
    act("key p");
    EXPECT_EQ(Clocks::scaled.speed, 1);
    act("key up\ntap @Execute");
    EXPECT_EQ(takeLog(), "Screen.width() ==> 960");

    // Enter with shift held breaks the line instead of executing. Home then goes to the start of
    // the whole text, so np lands on the line above bighead and runs first.
    act("tap @CommandField\ntype bighead\nkey home\npress shift\nkey enter\nlift shift\nkey home\ntype np\nkey enter");
    EXPECT_EQ(takeLog(), "NonPublic On\nbighead on");

    act("key escape");
    const Image before = screenshot();
    runFor(0.8f);
    EXPECT_NE(screenshot().encodePng(), before.encodePng()) << "The empty field's text pulses.";

    // The first tap meets the open console and is kept from the game. F12 closes it and the second
    // tap gets through, so one note is expected and not two.
    act("tap Target\nkey f12\nwait 0.3\ntap Target");
    EXPECT_EQ(takeNotes(), "game");
}

TEST_F(Overlays, TheConsoleFollowsAFingerFromTheTopEdge) {
    const CommandLineUI& console = *CommandLineUI::Instance();
    // A drag that starts 60 below the top edge does nothing, one that starts at 10 takes hold. Let
    // go slowly, the console stays where the finger left it; a quick flick sends it all the way,
    // closed when upwards and fully open when downwards.
    act("drag 400 60 400 400 0.1\nwait 0.3");
    EXPECT_FALSE(console.visible());
    act("drag 400 10 400 210 2");
    EXPECT_NEAR(640 - DevGui::find("Execute")->y, 185, 15);
    act("drag 400 205 400 100 0.05\nwait 0.3");
    EXPECT_FALSE(console.visible());
    act("drag 400 10 400 200 0.05\nwait 0.3");
    EXPECT_LT(DevGui::find("Execute")->y, 50);
}

TEST_F(Overlays, AWatchFollowsItsValueUntilThatFails) {
    const Ref<SceneObject> thing = spawn("Thing\n  + TestDrop DropCount=4");
    CommandLine::Execute("w TestDrop.DropCount");
    CommandLine::Execute("c TestDrop.DropCount 5");
    frames(3);
    EXPECT_TRUE(shows("TestDrop.DropCount = 5"));
    const float top = DevGui::find("Watch")->y;
    act("drag 300 10 300 210 0.5");
    EXPECT_NEAR(DevGui::find("Watch")->y, top - 200, 20);
    // Once its object is destroyed the watch can no longer be read and disappears. The next watch
    // starts at the original height, not where the old one was dragged.
    thing->destroyNow();
    frames(3);
    EXPECT_FALSE(shows("Watch"));
    CommandLine::Execute("w Time.frameCount");
    frames(2);
    EXPECT_EQ(DevGui::find("Watch")->y, top);
}

TEST_F(Overlays, TheInspectorEditsOnlyWhatIsTypedAndOutlivesItsObject) {
    // This value has more digits than a field is likely to show, so writing back the displayed
    // text would change it. It must stay exactly equal until Enter confirms the 40.
    const Ref<SceneObject> crate = spawn("Crate at=1,2,3\n  + Camera fieldOfView=33.333332\n  Lid off");
    const Ref<Camera> camera = crate->get<Camera>();
    inspect("Crate");
    act("tap @##P.1\ntype 7.5\ntap @+##Camera\ntap @##fieldOfView\ntype 40");
    EXPECT_THAT(crate->localPosition(), IsNear(Vec3{1, 7.5f, 3}));
    EXPECT_EQ(camera->fieldOfView, 33.333332f);
    act("key enter\ntap @##orthographic");
    EXPECT_EQ(camera->fieldOfView, 40);
    EXPECT_TRUE(camera->orthographic);
    screenshot("Inspector");

    // Lid is switched off and still takes over the layer.
    act("tap @##Layer\ntype GUI\nkey enter\ntap @Yes, change children");
    EXPECT_EQ(crate->find("Lid")->layer(), layerNumber("GUI"));
    act("tap @x##Camera\ntap @Add Component\ntype TestDro\nkey enter");
    EXPECT_TRUE(!camera && crate->get(*Type::find("TestDrop")));

    act("tap 100 500");
    EXPECT_FALSE(Inspector::Instance()->targetGameObject());
    // The object is destroyed while its tag is being typed. The half-typed word must not be
    // written to it, and the tap on Target must not reach the game, since the inspector still
    // covers it.
    act("tap @Crate\ntap @Crate\ntap @##Tag\ntype Half");
    crate->destroyNow();
    act("tap Target");
    EXPECT_TRUE(shows("No GameObjects selected."));
    EXPECT_EQ(crate->tag + takeNotes(), "");
    act("tap @-##Inspector\ntap Target");
    EXPECT_EQ(takeNotes(), "game");
}

TEST_F(Overlays, TheSearchGoesByNameOrByComponent) {
    using enum Hierarchy::SearchType;
    const Ref<SceneObject> drop = spawn("Loot off\n  + TestDrop"), named = spawn("MyTestDrops");
    // Case is ignored. All matches names and components, and the prefix t: narrows it to
    // components; with Type chosen the prefix counts as part of the name, so nothing is found.
    EXPECT_THAT(Hierarchy::Find("testDROP", All), ElementsAre(drop, named));
    EXPECT_THAT(Hierarchy::Find("t: testdrop", All), ElementsAre(drop));
    EXPECT_THAT(Hierarchy::Find("testdrop", Name), ElementsAre(named));
    EXPECT_THAT(Hierarchy::Find("t:testdrop", Type), IsEmpty());
}

TEST_F(Overlays, AListThatIsFlungRunsOnAndSelectsNothing) {
    spawn("Many\n  Item{} repeat=90");
    CommandLine::Execute("ins");
    act("wait 0\ntap @+##Many\ndrag 200 500 200 400 0.1");
    const float justLetGo = DevGui::find("Item3")->y;
    runFor(0.1f);
    EXPECT_GT(DevGui::find("Item3")->y, justLetGo + 20);

    // The pointer has to be over the list first; then even a tiny scroll ends the run.
    Input::postMouseMove({200, 300});
    Input::postScroll(0.01f);
    frames(2);
    const float stopped = DevGui::find("Item3")->y;
    runFor(0.1f);
    EXPECT_NEAR(DevGui::find("Item3")->y, stopped, 1);
    EXPECT_FALSE(Inspector::Instance()->targetGameObject());
}

TEST_F(Overlays, TheProfilerMeasuresFramesAndMarksNewAssets) {
    MProfile::Active(true);
    act("wait 0\ntap @+");
    for (int i = 0; i < 200; ++i, frame()) {
        MProfile::Begin("Work");
        MProfile::End("Work");
    }
    // The frames last 1/60 s, and 1000 / 60 gives the 16.67 ms.
    EXPECT_TRUE(shows("60.00 FPS (16.67 ms/frame)"));
    EXPECT_TRUE(shows("1.000     0.0"));
    screenshot("Profiler");

    GLib::GUtDebug::AttachEvent([](const std::string& dump, GLib::DebugLevel) { notes.add(dump); });
    Resources::load<Texture>("Textures/Logo");
    // Logo is marked as new in the first dump and no longer in the second, because the first has
    // already listed it.
    act("tap @m\ntap @w\ntap @m");
    EXPECT_THAT(notes[0], HasSubstr("new  Logo"));
    EXPECT_THAT(notes[2], HasSubstr("     Logo"));

    // A drag that ends where it began is a long press; held for 3.1 seconds it closes the
    // profiler.
    play("drag 10 20 10 20 3.1");
    EXPECT_FALSE(MProfile::IsActive());
}

TEST_F(Overlays, FourRestingFingersBringTheLogWithItsFilters) {
    logInfo("a plain line");
    logWarning("a warning");
    for (int finger = 0; finger < 4; ++finger) Input::postTouch(finger + 1, Touch::Phase::began, {100.f * finger, 300});
    // The fingers must rest for about five seconds: after 4.9 nothing shows, and after 5.2 the log
    // is there.
    runFor(4.9f);
    EXPECT_FALSE(shows("a warning"));
    runFor(0.3f);
    for (int finger = 0; finger < 4; ++finger) Input::postTouch(finger + 1, Touch::Phase::ended, {100.f * finger, 300});
    frames(2);
    EXPECT_TRUE(shows("a warning") && !shows("a plain line"));
    act("tap @Show logs");
    EXPECT_TRUE(shows("a plain line"));
    // One entry as long as the limit pushes the older ones out.
    logInfo(std::string(DebugMain::textLimit, 'x'));
    frames(2);
    EXPECT_FALSE(shows("a warning"));
}

TEST_F(Overlays, ASwipeIsAFastReleaseAndACancelledTouchEnds) {
    Swipe::Instance()->eventHandler +=
        [](const Swipe& finger) { notes.add(std::string(enumeratorName(finger.state))); };
    act("drag 300 300 200 300 0.1");
    EXPECT_EQ(takeNotes(), "touch_began touch_stationary touch_moved swipe_left touch_ended");
    Input::postTouch(1, Touch::Phase::began, {300, 300});
    frames(2);
    // The cancelled touch jumps 300 to the right, yet it counts neither as a move nor as a swipe.
    Input::postTouch(1, Touch::Phase::cancelled, {600, 300});
    frames(3);
    EXPECT_EQ(takeNotes(), "touch_began touch_stationary touch_ended");
}

} // namespace
