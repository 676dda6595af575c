/*
 * Records when deferred calls, events and singletons act, by having them write to one shared
 * timeline. An entry starts with the frame number, so a single comparison fixes both the frame and
 * the order within it. The fixture clears the timeline and lays out two scenes, Harbour with a
 * SceneClerk and Forest without one; the tests then step frames, load scenes or shut down.
 */
#include "engine/scene/Scenes.h"
#include "game/foundation/CDaemon.h"
#include "game/foundation/Singleton.h"
#include "tests/support/EngineTest.h"

namespace {

List<std::string> timeline;

void note(std::string_view what) { timeline.add(concat(Clocks::frame(), " ", what)); }
Action noting(std::string what) {
    return {nullptr, [what] { note(what); }};
}

class SessionLedger : public Singleton<SessionLedger> {
    static const Type description;

    // Instance() must already return this object while it is being created, and not make a second
    // one.
    void whenCreated() override { note(Instance() == this ? "ledger created" : "ledger doubled"); }
};
DESCRIBE(SessionLedger)

class SceneClerk : public Singleton<SceneClerk> {
    static const Type description;

    void whenDestroyed() override {
        Singleton::whenDestroyed();
        note("clerk destroyed");
    }
};
DESCRIBE(SceneClerk)

class CourierDaemon : public CDaemonOf<CourierDaemon> {
public:
    void Ring() { note("ring"); }

private:
    static const Type description;

    void whenCreated() override { EXPECT_EQ(Instance(), this); }
};
DESCRIBE(CourierDaemon)

class DaemonTest : public EngineTest {
protected:
    DaemonTest() {
        timeline.clear();
        addFile("Scenes/Harbour.scene", "Office\n  + SceneClerk");
        addFile("Scenes/Forest.scene", "Tree");
    }
};

TEST_F(DaemonTest, TwoScenesFollowTheTimeline) {
    const Ref<SessionLedger> ledger = SessionLedger::Instance();
    const Action loaded = noting("loaded");
    CDaemon::onLevelWasLoaded += loaded;
    // Adding the same Action again has no effect: each load notes "loaded" once.
    CDaemon::onLevelWasLoaded += loaded;
    CDaemon::onLevelWasLoadedOnce += noting("loaded once");
    CDaemon::calledFromMainThread += noting("queued");
    CDaemon::CallOnFrameEnd(noting("frame end"));
    CDaemon::CallAfterOneFrame(noting("one frame"));
    CDaemon::CallAfterFrames(0, noting("no frames"));
    CDaemon::CallAfterFrames(4, noting("four frames"));
    // A frame lasts 1/60 s, so a tenth of a second is due in frame 6.
    CDaemon::DelayCall(0.1f, noting("a tenth"), true);
    CDaemon::UntilCall([] { return Scenes::currentName() == "Forest"; }, noting("in the forest"));
    frame();
    // An additive load neither raises onLevelWasLoaded nor changes the current scene, so frame 2
    // leaves no entry.
    Scenes::load("Forest", SceneMode::additive);
    frame();
    Scenes::load("Harbour");
    frame();
    note(SceneClerk::Instance()->object().name);
    frame();
    Scenes::load("Forest");
    frames(3);

    EXPECT_THAT(timeline, ElementsAre("0 ledger created", "0 no frames", "1 queued", "1 one frame", "1 frame end",
                                      "3 loaded", "3 loaded once", "3 Office", "4 four frames", "5 clerk destroyed",
                                      "5 loaded", "5 in the forest", "6 a tenth"));
    EXPECT_EQ(SessionLedger::Instance(), ledger);
    EXPECT_EQ(ledger->object().name, "(singleton) SessionLedger");
    EXPECT_EQ(CDaemon::frameCount, 7);
}

TEST_F(DaemonTest, ASingletonThatWasDestroyedStaysEnded) {
    SceneClerk::Instance()->object().destroyNow();
    spawn("Office\n  + SceneClerk");
    // Drops whatever the steps above have logged, so that only the call to Instance() below is
    // measured.
    logged.clear();

    EXPECT_FALSE(SceneClerk::Instance());
    EXPECT_THAT(logged, ElementsAre(HasSubstr("Instance 'SceneClerk' already destroyed")));
}

TEST_F(DaemonTest, OfTwoSingletonsTheFirstServesAndThatIsReportedOnce) {
    spawn("Offices\n  First\n    + SceneClerk\n  Second\n    + SceneClerk");

    EXPECT_EQ(SceneClerk::Instance()->object().name, "First");
    EXPECT_EQ(SceneClerk::Instance()->object().name, "First");
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("never be more than 1 singleton")));
}

TEST_F(DaemonTest, AfterAShutDownTheAppCanStartAnew) {
    SessionLedger::Instance();
    CDaemon::Create();
    FrameLoop::shutDown();

    EXPECT_TRUE(SessionLedger::Instance());
    EXPECT_TRUE(CDaemon::Instance());
}

TEST_F(DaemonTest, DaemonsShareOneObject) {
    EXPECT_FALSE(CourierDaemon::hasInstance());
    SceneObject& home = CourierDaemon::Create()->object();

    EXPECT_EQ(&CDaemon::Instance()->object(), &home);
    EXPECT_EQ(home.name, "#Daemon");
    // One component is CDaemon, which came along with CourierDaemon; the other is CourierDaemon
    // itself.
    EXPECT_EQ(home.components().size(), 2);
}

TEST_F(DaemonTest, WhileQuittingNoDaemonIsCreated) {
    CDaemon::Create();
    CDaemon::onApplicationQuit += [] { CourierDaemon::Instance(); };
    // While quitting, destroyed() is already true, but an existing daemon can still be reached;
    // only a new one is refused.
    CDaemon::onApplicationQuit += [] { note(CDaemon::destroyed() && CDaemon::Instance() ? "saved" : "lost"); };
    FrameLoop::shutDown();

    EXPECT_THAT(takeErrors(),
                ElementsAre(HasSubstr("It is invalid to create CDaemon<CourierDaemon> after destroyed.")));
    EXPECT_THAT(timeline, ElementsAre("0 saved"));
}

TEST_F(DaemonTest, AFailingHandlerSilencesNoOther) {
    CDaemon::Create();
    for (auto* event : {&CDaemon::onApplicationPause, &CDaemon::onApplicationFocus}) {
        *event += [](bool) { throw Fault("broken"); };
        *event += [](bool flag) { note(concat(flag)); };
    }
    CDaemon::calledFromMainThread += [] { throw Fault("dropped"); };
    CDaemon::calledFromMainThread += noting("queued");
    FrameLoop::setFocused(false);
    FrameLoop::setPaused(true);
    frames(2);

    EXPECT_THAT(timeline, ElementsAre("0 false", "0 true", "1 queued"));
    // The fault thrown in calledFromMainThread leaves no error here, unlike those of the two
    // events.
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("broken"), HasSubstr("broken")));
}

TEST_F(DaemonTest, TheFrameCountWrapsToZero) {
    CDaemon::Create();
    CDaemon::frameCount = INT32_MAX;
    frame();
    // INT32_MAX + 1 would overflow, so the count has to start again from zero.
    EXPECT_EQ(CDaemon::frameCount, 0);
}

TEST_F(DaemonTest, GuiForOnceIsDrawnInOneFrame) {
    CDaemon::Create();
    CDaemon::onGUIOnce += noting("once");
    CDaemon::onGUI += noting("always");
    frame(frameSeconds, Drawing::draw);
    frame(frameSeconds, Drawing::draw);

    // onGUI runs ahead of onGUIOnce, although its handler was added later.
    EXPECT_THAT(timeline, ElementsAre("1 always", "1 once", "2 always"));
}

TEST_F(DaemonTest, OnlyRealDelaysRunWhileGameTimeStandsStill) {
    Clocks::scaled.speed = 0;
    CDaemon::DelayCall(0, noting("real at once"), false);
    CDaemon::DelayCall(0, noting("game soon"), true);
    CDaemon::DelayCall(0.5f, noting("real"), false);
    CDaemon::DelayCall(0.5f, noting("game"), true);
    // One second is 60 frames. The real 0.5 s ends in frame 30; game time starts only after frame
    // 60 and needs 30 more, hence 90. A zero delay runs at once in real time but waits a frame in
    // game time.
    runFor(1);
    Clocks::scaled.speed = 1;
    runFor(1);

    EXPECT_THAT(timeline, ElementsAre("0 real at once", "1 game soon", "30 real", "90 game"));
}

TEST_F(DaemonTest, LoopsRunUntilTheirConditionFails) {
    // Holds in frames 0 to 2. WhileCall tests and runs at once, the frame-end loop first runs in
    // frame 1, and UntilCall finds its condition met already.
    const auto early = [] { return Clocks::frame() < 3; };
    CDaemon::WhileCallOnFrameEnd(early, noting("end"));
    CDaemon::WhileCall(early, noting("step"));
    CDaemon::WhileCall([] { return false; }, noting("never"));
    CDaemon::UntilCall(early, noting("already"));
    frames(5);

    EXPECT_THAT(timeline, ElementsAre("0 step", "0 already", "1 step", "1 end", "2 step", "2 end"));
}

TEST_F(DaemonTest, OnlyCancellingStopsACall) {
    const Ref<CourierDaemon> courier = CourierDaemon::Instance();
    CDaemon::CancelCall(CDaemon::CallAfterOneFrame(noting("cancelled")));
    CDaemon::CancelCall({});
    CDaemon::CallAfterOneFrame(nullptr);
    CDaemon::CallAfterOneFrame({courier, &CourierDaemon::Ring});
    // Destroying the owner does not cancel the call: the Action still rings in frame 1.
    courier->destroyNow();
    frames(2);

    EXPECT_THAT(timeline, ElementsAre("1 ring"));
    EXPECT_EQ(takeErrors().size(), 1) << "the missing callback";
}

} // namespace
