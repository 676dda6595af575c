/*
 * Checks the order in which a frame tells components things, and how scene loads, physics steps,
 * delayed calls, messages and routines fit into it. Tracer components write their handlers into
 * one shared static trace, which a test empties before it looks at the next stretch of time.
 * RoutineHost does the same for coroutines with its string of steps. Expected strings therefore
 * spell out a whole order, and a handler added or moved in the loop changes them.
 */
#include "engine/scene/Scenes.h"
#include "tests/engine/scene/Tracer.h"
#include "tests/support/Measure.h"

namespace {

class FrameLoopTest : public EngineTest {
protected:
    // Taking the trace empties it, so the result also holds what was noted between the previous
    // take and this step.
    std::string traceOfFrame(Drawing drawing = Drawing::skip) {
        FrameLoop::step(0.02f, drawing);
        return Tracer::takeTrace();
    }
};

TEST_F(FrameLoopTest, TwoScenesFollowTheTimeline) {
    addFile("Scenes/First.scene",
            "A\n  + Tracer ticks\n  Child\n    + Tracer\nKept\n  + Tracer\nAsleep off\n  + Tracer");
    addFile("Scenes/Second.scene", "B\n  + Tracer ticks");
    Scenes::loaded += [](const std::string& name, SceneMode) { Tracer::trace.add("loaded:" + name); };

    Scenes::load("First");
    // Loading only queues the scene: its objects are created in the next frame.
    EXPECT_EQ(Tracer::takeTrace(), "");
    // Only A ticks, and Asleep is switched off, so its Tracer isn't even created. A.routine is
    // missing because live() waits for the frame's end first and then for the next frame.
    EXPECT_EQ(traceOfFrame(), "A.created Child.created Kept.created A.enabled Child.enabled Kept.enabled loaded:First "
                              "A.started Child.started Kept.started A.physics A.update A.late A.frameEnd");

    // These three show up at different points of the next frame: the call with delay 0 rings
    // between update and the routine, Child goes after frameEnd, and Kept matters only at the next
    // load.
    World::find("Kept")->keepAcrossScenes();
    World::find("Child")->destroy();
    World::find("A")->get<Tracer>()->callAfter("ring", 0);
    openDisplay();
    EXPECT_EQ(traceOfFrame(Drawing::draw),
              "A.physics A.update A.ring A.routine A.late A.gui A.frameEnd Child.disabled Child.destroyed");

    // The load replaces A but not Kept, which notes nothing here since it doesn't tick.
    const Ref<SceneLoad> load = Scenes::load("Second");
    EXPECT_EQ(
        traceOfFrame(),
        "A.disabled A.destroyed B.created B.enabled loaded:Second B.started B.physics B.update B.late B.frameEnd");
    EXPECT_TRUE(load->isDone());
    EXPECT_EQ(Scenes::currentName(), "Second");

    FrameLoop::setFocused(false);
    FrameLoop::setPaused(true);
    // Pausing again changes nothing, so the trace holds one "paused" for each object. On shutdown
    // both hear of quitting before the first is disabled.
    FrameLoop::setPaused(true);
    FrameLoop::shutDown();
    EXPECT_EQ(Tracer::takeTrace(), "Kept.unfocused B.unfocused Kept.paused B.paused Kept.quitting B.quitting "
                                   "Kept.disabled Kept.destroyed B.disabled B.destroyed");
}

TEST_F(FrameLoopTest, AdditiveHeldAndBrokenScenes) {
    addFile("Scenes/Base.scene", "Ground");
    addFile("Scenes/Extra.scene", "Tower");
    addFile("Scenes/Broken.scene", "Ruin\n  + Tracer failsIn=\"open");
    Scenes::load("Base");
    // Broken would replace Base, but as its load fails, Ground stays. Extra waits for as long as
    // it is held, however many frames pass.
    const Ref<SceneLoad> broken = Scenes::load("Broken"), extra = Scenes::load("Extra", SceneMode::additive);
    extra->held = true;
    frames(2);
    EXPECT_TRUE(broken->hasFailed());
    EXPECT_THAT(takeErrors(), ElementsAre("The scene Broken can't be loaded: line 2: a quotation mark is missing"));
    EXPECT_FALSE(World::find("Tower"));

    extra->held = false;
    frame();
    EXPECT_TRUE(World::find("Ground") && World::find("Tower"));
    // An additive scene doesn't become the current one.
    EXPECT_EQ(Scenes::currentName(), "Base");
}

TEST_F(FrameLoopTest, AFailingHandlerOrRoutineStopsNothingElse) {
    spawn("Top\n  Bad\n    + Tracer ticks failsIn=update\n  Worse\n    + Tracer ticks failsIn=frameEnd");
    traceOfFrame();
    // Bad's fault leaves its later handlers running. Worse's fault is raised inside live(), which
    // ends that routine, so the next frame has no Worse.routine or Worse.frameEnd.
    EXPECT_THAT(takeErrors(), ElementsAre("Top/Bad (Tracer) update: on purpose", "Tracer routine live: on purpose"));
    EXPECT_EQ(traceOfFrame(),
              "Bad.physics Worse.physics Bad.update Worse.update Bad.routine Bad.late Worse.late Bad.frameEnd");
    takeErrors();
}

TEST_F(FrameLoopTest, PhysicsRunsOnItsOwnStep) {
    spawn("A\n  + Tracer ticks");
    const auto stepsIn = [&](float seconds) {
        frame(seconds);
        return std::ranges::count(std::exchange(Tracer::trace, {}), "A.physics");
    };
    // Braces evaluate from left to right, so time adds up in this order. The counts fit a step of
    // 0.02: 0.015 gives none, 0.03 gives one and leaves 0.01, and 0.06 gives three.
    EXPECT_THAT((List{stepsIn(0.015f), stepsIn(0.015f), stepsIn(0.05f)}), ElementsAre(0, 1, 3));
    Clocks::scaled.speed = 0;
    EXPECT_EQ(stepsIn(0.1f), 0);
}

TEST_F(FrameLoopTest, DelayedCallsRepeatDontStackAndEndWithTheirComponent) {
    const Ref<Tracer> bell = spawn("Bell\n  + Tracer")->get<Tracer>();
    const auto ringsIn = [&](float seconds) {
        runFor(seconds);
        return std::ranges::count(std::exchange(Tracer::trace, {}), "Bell.ring");
    };
    bell->callAfter("ring", 0.1f);
    // The second call replaces the first, so nothing rings at 0.1. Switching the object off
    // doesn't hold up the call that is pending.
    bell->callAfter("ring", 0.5f);
    bell->object().setActive(false);
    EXPECT_EQ(ringsIn(0.45f), 0);
    EXPECT_EQ(ringsIn(0.05f), 1);
    EXPECT_FALSE(bell->isCallPending("ring"));
    bell->callAfter("ring", 0.1f);
    // With EarlierCall::kept both calls stand, and ring at 0.1 and 0.2.
    bell->callAfter("ring", 0.2f, EarlierCall::kept);
    EXPECT_EQ(ringsIn(0.2f), 2);

    bell->callRepeatedly("ring", 0.5f, 0.25f);
    // Rings at 0.5, 0.75 and 1.
    EXPECT_EQ(ringsIn(1), 3);
    bell->cancelCall("ring");
    EXPECT_EQ(ringsIn(1), 0);
    bell->callRepeatedly("ring", 0.5f, 0.25f);
    bell->destroy();
    EXPECT_EQ(ringsIn(1), 0);

    // An unknown operation is reported when the call is asked for, before any time passes.
    bell->callAfter("toll", 1);
    EXPECT_THAT(takeErrors(), ElementsAre("Bell (Tracer) has no operation toll."));
}

TEST_F(FrameLoopTest, MessagesReachTheNamedActiveObject) {
    spawn("Bridge\n  + Tracer\n  + Tracer");
    Tracer::takeTrace();
    EXPECT_TRUE(World::send("Bridge", "note", {"hello"}));
    // The operation ring takes no parameters, and the message still reaches it without its
    // argument. Both Tracers of the object answer.
    EXPECT_TRUE(World::send("Bridge", "ring", {"ignored"}));
    EXPECT_EQ(Tracer::takeTrace(), "Bridge.hello Bridge.hello Bridge.ring Bridge.ring");
    EXPECT_FALSE(World::send("Bridge", "toll"));
    EXPECT_FALSE(World::send("Nobody", "ring"));
    EXPECT_EQ(takeErrors().size(), 2);
}

class RoutineHost : public Component {
public:
    std::string steps;
    Routine current;
    static const Type description;

    // The parameter is taken by value because the coroutine outlives the call, and a reference
    // could dangle after the first wait.
    Routine blink(std::string last) {
        steps += "0";
        co_await nextFrame();
        steps += "1";
        co_await seconds(0.5f);
        steps += last;
    }
    // A fault in the inner routine comes out of co_await here, as if it had been called directly.
    Routine around(Routine inner) {
        steps += "(";
        try {
            co_await inner;
        } catch (const Fault&) {
            steps += "!";
        }
        steps += ")";
    }
    Routine fail() {
        co_await nextFrame();
        throw Fault("on purpose");
    }
    Routine switchOff() {
        co_await nextFrame();
        object().setActive(false);
        steps += "finishes its step";
        // The object is already off, so this wait isn't entered: not even the "0" of blink is
        // added.
        co_await blink("never");
    }
    Routine awaitThenSleep(Ref<Pending> pending) {
        co_await pending;
        steps += "done";
        co_await realSeconds(1);
        steps += " slept";
    }
    Routine idle() {
        for (;;) co_await nextFrame();
    }
};
DESCRIBE(RoutineHost, ("private"), steps, current)

class RoutineTest : public EngineTest {
protected:
    const Ref<RoutineHost> host = SceneObject::create("Host")->add<RoutineHost>();
};

TEST_F(RoutineTest, StartsAtOnceAndCarriesOnWhenItsPartEnds) {
    const Routine routine = host->run(host->around(host->blink("b")));
    EXPECT_EQ(host->steps, "(0");
    host->setEnabled(false);
    // The first frame adds "1" and starts the half second, which takes 30 more frames, so "b"
    // falls due in frame 31. Disabling the component doesn't stop its routines.
    frames(30);
    EXPECT_EQ(host->steps, "(01");
    frame();
    EXPECT_EQ(host->steps, "(01b)");
    EXPECT_TRUE(routine.isDone());
}

TEST_F(RoutineTest, APartFailsAndStopsWithItsWhole) {
    host->run(host->around(host->fail()));
    frame();
    // Stopping the outer routine ends the inner one too: "(0" is written at once, and no "1"
    // follows.
    host->run(host->around(host->blink("b"))).stop();
    runFor(1);
    EXPECT_EQ(host->steps, "(!)(0");
}

TEST_F(RoutineTest, WhoWaitsForAStoppedRoutineGoesOn) {
    const Routine other = host->run(host->blink("b"));
    host->run(host->around(other));
    other.stop();
    frame();
    // A stopped routine counts as ended, not as failed: its waiter goes on to ")" without "!".
    EXPECT_EQ(host->steps, "0()");
}

TEST_F(RoutineTest, EndsWhenItsObjectIsSwitchedOff) {
    host->run(host->switchOff());
    frame();
    // On an inactive object run() logs an error and returns a routine that is already done.
    // Switching the object on again doesn't revive the old one.
    EXPECT_TRUE(host->run(host->blink("b")).isDone());
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Host is not active")));
    host->object().setActive(true);
    runFor(1);
    EXPECT_EQ(host->steps, "finishes its step");
}

TEST_F(RoutineTest, AwaitsWhatIsPendingAndRealTime) {
    addFile("Scenes/Extra.scene", "");
    const Ref<SceneLoad> load = Scenes::load("Extra", SceneMode::additive);
    load->held = true;
    Clocks::scaled.speed = 0;
    host->run(host->awaitThenSleep(load));
    frames(3);
    EXPECT_EQ(host->steps, "");
    load->held = false;
    // The load ends within this second and the sleep starts then, so it needs one frame more. It
    // passes although scaled time stands still.
    runFor(1);
    EXPECT_EQ(host->steps, "done");
    frame();
    EXPECT_EQ(host->steps, "done slept");
}

TEST_F(RoutineTest, WaitingAllocatesNothing) {
    host->run(host->idle());
    frames(3);
    EXPECT_EQ(allocationsDuring([&] { frames(10); }), 0);
    // Starting a routine does allocate, which shows that the count above would notice.
    EXPECT_GT(allocationsDuring([&] { host->run(host->idle()); }), 0);
}

} // namespace
