/*
 * Tests how ClipPlayer moves objects, mixes clips and raises events. The fixture spawns a figure
 * whose player has three small clips written as text, and a listener on the same object that the
 * events call by name. Tests start clips, advance the clock by set frame times, and compare the
 * arm's pose, the clip's time or the cues heard with values worked out by hand. The later tests
 * build clips in code, drive plain fields, and provoke error messages.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/ClipText.h"
#include "tests/support/EngineTest.h"

namespace {

/// Notes the clip events that reach it.
class CueListener : public Component {
public:
    void cue(const ClipEvent& event) {
        heard.add(event.text);
        frames.add(static_cast<int>(Clocks::frame()));
        // Comes last because a handler may destroy the figure, and this component with it; no
        // member may be touched after that.
        onCue.callIfSet();
    }

    List<std::string> heard;
    List<int> frames;
    Action onCue;
    Color tint;
    float glow = 0;

    static const Type description;
};

// Clips reach these members by their names here: cue through "operation=cue", glow and tint
// through tracks such as "CueListener.glow".
DESCRIBE(CueListener, tint, glow, cue, ("private"), heard, frames, onCue)

class Clips : public EngineTest {
protected:
    Clips() {
        // In one second the arm goes from x = 0 to 10 and turns from 0 to 80 degrees. The next
        // clip holds y = 10 and has no angles, which the mixing tests depend on.
        addFile("east.clip", "Clip\n  Arm\n    + position 0=0,0 1=10,0\n    + angles 0=0 1=80");
        addFile("north.clip", "Clip wrap=loop\n  Arm\n    + position 0=0,10 1=0,10");
        // The events are written out of order, with two at the same time and one each at the very
        // start and end, to cover the cases where order or a boundary could go wrong.
        addFile("blows.clip", R"(Clip length=1
  + event time=0.9 operation=cue text=late
  + event time=0 operation=cue text=start
  + event time=0.25 operation=cue text=first
  + event time=0.25 operation=cue text=second
  + event time=1 operation=cue text=end)");
        figure = spawn("Figure\n  + ClipPlayer clips=east,north,blows\n  + CueListener\n  Body\n    Arm");
        player = figure->get<ClipPlayer>();
        listener = figure->get<CueListener>();
    }
    Vec3 arm() const { return figure->find("Body/Arm")->localPosition(); }

    Ref<SceneObject> figure;
    Ref<ClipPlayer> player;
    Ref<CueListener> listener;
};

TEST_F(Clips, WrapAsTheyAreTold) {
    // All cases run for 1.25 s on a clip of 1 s. Once stops at the end and leaves the arm there;
    // hold lets its time run on; loop is at 0.25 of its second lap; pingPong is on its way back at
    // 0.75. At speed 0.4 the time is 0.5, and at -0.2 it counts back from the end: 1 - 0.25 =
    // 0.75.
    const struct {
        Wrap wrap;
        float speed, x, time;
        bool plays;
    } cases[] = {
        {Wrap::once, 1, 10, 1, false},      {Wrap::hold, 1, 10, 1.25f, true},
        {Wrap::loop, 1, 2.5f, 1.25f, true}, {Wrap::pingPong, 1, 7.5f, 1.25f, true},
        {Wrap::once, 0.4f, 5, 0.5f, true},  {Wrap::once, -0.2f, 7.5f, 0.75f, true},
    };
    const Ref<ClipState> east = player->state("east");
    for (const auto& each : cases) {
        // Clears the time that the previous case left, which play would otherwise carry on from.
        player->stop();
        east->wrap = each.wrap;
        east->speed = each.speed;
        player->play("east");
        runFor(1.25f);
        EXPECT_NEAR(arm().x, each.x, 1e-3f);
        EXPECT_NEAR(east->time(), each.time, 1e-3f);
        EXPECT_EQ(player->isPlaying(), each.plays);
    }
}

TEST_F(Clips, StartOverAfterTheirEndButKeepATimeThatWasSet) {
    const Ref<ClipState> east = player->play("east");
    runFor(1);
    EXPECT_EQ(east->progress(), 1);
    // The clip has ended, so this starts it over. The next play meets a running clip and leaves
    // its time alone, hence 0.5 and not 0.
    player->play("east");
    runFor(0.5f);
    player->play("east");
    EXPECT_NEAR(east->time(), 0.5f, 1e-3f);

    player->stop();
    // Unlike an end reached by playing, a time that was set is not rewound by play. At speed 0 the
    // one frame still applies the last pose and then ends the clip.
    east->setProgress(1);
    east->speed = 0;
    player->play("east");
    frame();
    EXPECT_EQ(arm().x, 10);
    EXPECT_FALSE(player->isPlaying());
}

TEST_F(Clips, CrossFadeEvenlyAndThenStopTheOldClip) {
    player->play("north");
    frame();
    player->crossFade("east", 0.5f);
    runFor(0.25f);
    // Halfway through the fade both clips weigh 0.5: east is at (2.5, 0) and north at (0, 10),
    // which gives (1.25, 5).
    EXPECT_THAT(arm(), IsNear(Vec3{1.25f, 5, 0}));
    // East is at 20 degrees and weighs one half; north has no angles, so the other half comes from
    // the arm's own 0 degrees.
    EXPECT_NEAR(figure->findDescendant("Arm")->localEuler().z, 10, 0.01f);
    runFor(0.25f);
    EXPECT_THAT(arm(), IsNear(Vec3{5, 0, 0}));
    EXPECT_FALSE(player->isPlaying("north"));
}

TEST_F(Clips, FadeInFromThePoseThatAnEndedClipLeft) {
    player->play("east");
    runFor(2);
    player->crossFade("north", 1);
    runFor(0.25f);
    // The ended clip left the arm at (10, 0). After a quarter of the fade, three quarters of that
    // remain and a quarter of north's (0, 10) is added.
    EXPECT_THAT(arm(), IsNear(Vec3{7.5f, 2.5f, 0}));
}

TEST_F(Clips, OfAHigherLayerCoverOnlyWhatTheyMove) {
    player->state("north")->layer = 1;
    player->play("east");
    player->blend("north", 0.75f);
    runFor(0.5f);
    // Layer 1 takes 0.75 of the position and leaves 0.25 to east's x of 5. North doesn't turn the
    // arm, so the angle below stays east's full 40 degrees.
    EXPECT_THAT(arm(), IsNear(Vec3{1.25f, 7.5f, 0}));
    EXPECT_NEAR(figure->findDescendant("Arm")->localEuler().z, 40, 0.01f);

    // Without a second argument, play replaces clips in its own layer only, so north on layer 1
    // goes on.
    player->play("blows");
    EXPECT_TRUE(player->isPlaying("north"));
    player->play("blows", Replacing::allLayers);
    EXPECT_FALSE(player->isPlaying("north"));
}

TEST_F(Clips, RaiseEveryEventInOrderAtAnyFrameRate) {
    // The frame in which each event is due, counted from play. At 60 a second, 0.25 s is frame 15
    // and 0.9 s is frame 54. At 3 a second, the first frame reaches 0.33 s and so raises three
    // events at once.
    const std::pair<int, List<int>> cases[] = {
        {60, {1, 15, 15, 54, 60}}, {20, {1, 5, 5, 18, 20}}, {3, {1, 1, 1, 3, 3}}};
    for (const auto& [rate, expectedFrames] : cases) {
        listener->heard = {};
        listener->frames = {};
        const int before = static_cast<int>(Clocks::frame());
        player->play("blows");
        // Two seconds for a clip of one, so that an event raised again after the end would show.
        for (int i = 0; i < 2 * rate; ++i) frame(1.f / rate);
        for (int& number : listener->frames) number -= before;
        EXPECT_THAT(listener->heard, ElementsAre("start", "first", "second", "late", "end"));
        EXPECT_EQ(listener->frames, expectedFrames) << rate;
    }
}

TEST_F(Clips, RaiseTheEventsOfEveryLapThatOneFrameCovers) {
    // One frame of 0.1 s at speed 15 covers 1.5 s of clip. Loop finishes a lap and passes 0 and
    // 0.25 again; pingPong turns at 1, raises the end once, and passes only 0.9 on its way back to
    // 0.5.
    const std::pair<Wrap, const char*> cases[] = {{Wrap::loop, "start first second late end start first second"},
                                                  {Wrap::pingPong, "start first second late end late"}};
    for (const auto& [wrap, expected] : cases) {
        listener->heard = {};
        player->stop();
        player->play("blows")->wrap = wrap;
        player->state("blows")->speed = 15;
        frame(0.1f);
        EXPECT_EQ(join(listener->heard, " "), expected);
    }
}

TEST_F(Clips, DropTheirRemainingEventsWhenAHandlerReplacesOrDestroysThem) {
    // The frame of 0.3 s covers three events. The handler of the first replaces the clip, so
    // "first" and "second" must not follow.
    listener->onCue = {listener, [&] { player->play("east"); }};
    player->play("blows");
    frame(0.3f);
    EXPECT_THAT(listener->heard, ElementsAre("start"));
    EXPECT_TRUE(player->isPlaying("east"));

    int calls = 0;
    // After this the figure, player and listener are gone, which is why the count is kept in a
    // local variable.
    listener->onCue = {listener, [&] { ++calls, figure->destroyNow(); }};
    player->play("blows");
    frame(0.3f);
    EXPECT_EQ(calls, 1);
}

TEST_F(Clips, BuiltAtRunTimeCallEveryComponentAndCanBeDrivenInAPause) {
    const Ref<CueListener> second = figure->add<CueListener>();
    const Ref<AnimationClip> empty = make<AnimationClip>(0.5f);
    empty->addEvent(make<ClipEvent>(0.2f, "cue", "hit"));
    const Ref<ClipState> state = player->addClip(empty, "made");
    player->play("made");
    // With the scaled clock stopped the player doesn't advance by itself, so the second of frames
    // reaches no event.
    Clocks::scaled.speed = 0;
    runFor(1);
    EXPECT_THAT(second->heard, IsEmpty());

    // Passes both the event at 0.2 and the end at 0.5 in one step. The event must still be heard
    // by both listeners, and the clip must have ended.
    state->advance(0.6f);
    frame();
    EXPECT_THAT(listener->heard, ElementsAre("hit"));
    EXPECT_THAT(second->heard, ElementsAre("hit"));
    EXPECT_FALSE(player->isPlaying());
}

TEST_F(Clips, WrittenByHandMoveFieldsAndSwitchesFromTheStart) {
    addFile("flash.clip", R"(Clip
  + CueListener.glow 0=0 1=8 ease=in
  + CueListener.tint 0=#FF0000 1=0,0,1,0
  + scale 0=1 1=3
  Star
    + active 0=false 0.75=true)");
    const Ref<SceneObject> sign = spawn("Sign\n  + CueListener\n  + ClipPlayer clips=flash playsAutomatically\n  Star");
    // Halfway, ease=in gives 0.25 and so a glow of 2, while tint and scale, with no ease, are at
    // one half. Star switches at 0.75 without blending: off at 0.5, on at 0.8.
    runFor(0.5f);
    EXPECT_NEAR(sign->get<CueListener>()->glow, 2, 1e-3f);
    EXPECT_NEAR(sign->get<CueListener>()->tint.b, 0.5f, 1e-3f);
    EXPECT_THAT(sign->localScale(), IsNear(Vec3{2, 2, 2}));
    EXPECT_FALSE(sign->find("Star")->isActive());
    runFor(0.3f);
    EXPECT_TRUE(sign->find("Star")->isActive());

    // Being switched on again restarts a clip that plays automatically, so Star is back in its
    // state at time 0.
    sign->setActive(false);
    sign->setActive(true);
    frame();
    EXPECT_FALSE(sign->find("Star")->isActive());
}

TEST_F(Clips, NameTheirMistakes) {
    const std::pair<const char*, const char*> cases[] = {
        {"Clip\n  + colour 0=1", "line 2: \"colour\" is none of"},
        {"Clip\n  + scale 0=1\n  + scale 1=1 0.5=2", "line 3: the keys' times must rise"},
        {"Clip\n  + event time=1", "needs an operation"},
        {"Clip speed=2", "line 1: a clip has no setting"},
    };
    for (const auto& [text, reason] : cases) EXPECT_THAT(readClipText(text).error(), HasSubstr(reason));

    // The text reads without an error, since only playing the clip on an object can tell that
    // CueListener has no such field.
    player->addClip(*readClipText("Clip\n  + CueListener.shine 0=1"), "odd");
    player->play("odd");
    EXPECT_FALSE(player->play("west"));
    frame();
    // The order shows that the wrong field is reported before play is asked for "west", thus not
    // first in the frame that follows. That frame adds no error of its own.
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("CueListener.shine"), HasSubstr("no clip \"west\"")));
}

} // namespace
