/*
 * Drives things that run over several frames, such as step machines, number timers, filling bars
 * and the power banner, and then a few text helpers. Game time is moved on with `runFor` and
 * `frame`, and callbacks leave words in `notes`, so the order and number of the calls can be
 * compared as a list. The bar and timer tests share one host object, whose sprite and label show
 * the progress. A bar that reaches a level-up hands over an action, and it goes on when the test
 * calls that action.
 */
#include "game/ui/framework/counters/CStateMachine.h"
#include "game/ui/framework/counters/CValueTimer.h"
#include "game/ui/framework/counters/UIEXPBar.h"
#include "game/ui/framework/counters/UIForce.h"
#include "game/ui/framework/labels/ChainUISpriteLabel.h"
#include "game/ui/framework/labels/UIFontExtension.h"
#include "game/ui/framework/labels/UIMultipleLabel.h"
#include "tests/support/Notes.h"
#include "tests/support/WidgetTest.h"

namespace {

class Sequences : public WidgetTest, public WithNotes {
protected:
    /// From 30 of 40, then 50 and 60.
    void addExpBar(int gain, int levelsLeft) {
        // Runs at a level-up. It notes what the label reads at that moment and keeps the action
        // that lets the bar continue.
        const auto full = [this](const Action& goOn) {
            notes.add(numbers->text());
            resume = goOn;
        };
        bars->AddUIEXPBar(30, {40, 50, 60}, levelsLeft, "", gain, "ui_Exp", fill, numbers, {nullptr, full});
    }

    // Empty until the first level-up, so a test must let the bar get that far before calling it.
    Action resume;
    // The members below are initialised from this one in the order of their declaration, so it has
    // to stay ahead of them.
    const Ref<SceneObject> host =
        show("Host\n  + UIEXPBar\n  + CValueTimer\n  + Sprite sprite=bar_gold\n  Text\n    + Label");
    const Ref<UIEXPBar> bars = host->get<UIEXPBar>();
    const Ref<CValueTimer> timers = host->get<CValueTimer>();
    const Ref<Sprite> fill = host->get<Sprite>();
    const Ref<Label> numbers = host->getBelow<Label>();
};

TEST_F(Sequences, StepsRunInOrderAndTheMachineGoesAfterTheLast) {
    const Ref<CStateMachine> machine = CStateMachine::CreateInstance();
    // The arguments are the actions for the beginning, the running, the end and the skipping of a
    // step. This step calls `Next` as it begins, so it ends at once.
    machine->Add({machine, &CStateMachine::Next}, {}, noting("first"));
    const auto wait = [&machine](float seconds) {
        // `seconds` is the time the step has run so far. Neither 0.4 nor 0.2 passes the limit, but
        // their sum of 0.6 does.
        if (seconds > 0.5f) machine->Next();
    };
    machine->Add({}, {nullptr, wait}, noting("second"));
    runFor(0.4f);
    // The second step has no skip action, and skipping leaves it running with its clock unchanged.
    machine->Skip();
    EXPECT_THAT(notes, ElementsAre("first"));
    runFor(0.2f);
    EXPECT_THAT(notes, ElementsAre("first", "second"));
    EXPECT_FALSE(machine);
}

TEST_F(Sequences, SkippingAllRunsOnlyTheSkipActions) {
    const Ref<CStateMachine> machine = CStateMachine::CreateInstance();
    for (const std::string step : {"a", "b", "c"})
        machine->Add(noting("begin " + step), {}, noting("end " + step), noting("skip " + step));
    frame();
    // "a" has begun and is skipped without its end action. "b" and "c" are skipped without ever
    // beginning.
    machine->SkipAll();
    frame();
    EXPECT_THAT(notes, ElementsAre("begin a", "skip a", "skip b", "skip c"));
    EXPECT_FALSE(machine);
}

TEST_F(Sequences, TimersEndOnExactlyTheirTarget) {
    // 16'777'217 is 2^24 + 1, the first whole number that a float cannot hold, so the end value
    // must not come out of float arithmetic. Continuing with 50 moves the target from 100 to 150,
    // but continuing with -10 ends at -10 and not at 90.
    const struct {
        int value;
        float seconds;
        int addedHalfway, end;
    } counts[] = {{100, 1, 0, 100},  {-7, 1, 0, -7},    {0, 1, 0, 0}, {100, 0, 0, 100}, {16'777'217, 1, 0, 16'777'217},
                  {100, 1, 50, 150}, {100, 1, -10, -10}};
    for (const auto& count : counts) {
        int shown = 0;
        notes.clear();
        const auto timer =
            timers->PlayTimerInt(count.value, count.seconds, {nullptr, [&](int now) { shown = now; }}, noting("done"));
        runFor(0.5f);
        if (count.addedHalfway != 0) timer->Continue(count.addedHalfway);
        // Together with the first half second this makes 1.6 seconds, enough even if `Continue`
        // starts a whole new second.
        runFor(1.1f);
        EXPECT_EQ(shown, count.end);
        EXPECT_THAT(notes, ElementsAre("done")) << count.value;
    }
}

TEST_F(Sequences, ATimersActionMayClearTheOthers) {
    // Both timers last no time and are due together. The first one clears the list in its end
    // action, and the second must then stay silent.
    timers->AddTimerFloat(1, 0, {}, {timers, &CValueTimer::Clear});
    timers->AddTimerFloat(1, 0, {}, noting("cleared"));
    timers->Play();
    frames(2);
    EXPECT_THAT(notes, IsEmpty());
}

TEST_F(Sequences, ExpBarWaitsAtEachLevelUp) {
    // Of the 70 gained, 10 fill the bar from 30 to 40 and 50 fill the next level, which leaves 10
    // of 60.
    addExpBar(70, 2);
    bars->Play(true, 1, noting("done"));
    for (int level = 1; level <= 2; ++level) {
        // Two seconds are twice the playing time, so the count shows that the bar really stands
        // still until `resume` is called.
        runFor(2);
        EXPECT_EQ(notes.size(), level);
        resume();
    }
    runFor(1);
    EXPECT_THAT(notes, ElementsAre("40/40", "50/50", "done"));
    EXPECT_EQ(numbers->text(), "10/60");
}

TEST_F(Sequences, SkippedBarsShowTheirEndValueAndDontFinish) {
    // `levelsLeft` caps the climb: with 1 the bar stops full at 50/50, and with 0 at 40/40.
    for (const auto& [levelsLeft, end] : {std::pair{2, "10/60"}, {1, "50/50"}, {0, "40/40"}}) {
        addExpBar(70, levelsLeft);
        bars->Play(true, 1, noting("done"));
        frame();
        bars->Skip();
        runFor(1.1f);
        EXPECT_EQ(numbers->text(), end);
    }
    // The level-up action runs once per skipped bar, after the label has its end value, and not at
    // all when no level is left. "done" is missing because a skipped bar doesn't finish.
    EXPECT_THAT(notes, ElementsAre("10/60", "50/50"));
}

TEST_F(Sequences, PlayingFinishesOnceWhateverTheBarsAndTheDuration) {
    for (const auto& [count, seconds] : {std::pair{0, 1.f}, {1, 0.f}, {2, 0.5f}}) {
        notes.clear();
        bars->Clear();
        for (int i = 0; i < count; ++i) bars->AddUIProgressBar(20, 35, "", fill, numbers);
        bars->Play(false, seconds, noting("done"));
        // Long enough for two bars of half a second, even one after the other.
        runFor(1.1f);
        EXPECT_THAT(notes, ElementsAre("done"));
    }
    EXPECT_EQ(numbers->text(), "55%");
    EXPECT_FLOAT_EQ(fill->fill(), 0.55f);
}

TEST_F(Sequences, PowerRollsToItsNewValueAndFades) {
    const struct {
        int from, to;
        float seconds;
    } rolls[] = {{1200, 1210, 0.5f}, {1000, 2'000'001, 1}, {1000, 995, 0.25f}, {0, 0, 0}};
    for (const auto& roll : rolls) {
        const Ref<UIForce> banner = instantiate("UILocal/Prefabs/UIForce", camera)->get<UIForce>();
        banner->Init(roll.from, roll.to);
        runFor(roll.seconds + 2 * frameSeconds);
        std::string digits;
        // The last character of each sprite's name is the digit it shows, so the names together
        // spell the number.
        for (const Ref<Sprite>& digit : named("DefaultNumbers")->allBelow<Sprite>()) digits += digit->sprite().back();
        EXPECT_EQ(digits, concat(roll.to));
        EXPECT_EQ(banner->UP->isRunning(), roll.to > roll.from);
        // The banner must be gone before the next round, which looks up its digits by name again.
        runFor(1.2f);
        EXPECT_FALSE(banner);
    }
}

using TextHelpers = WidgetTest;

TEST_F(TextHelpers, SpriteChainKeepsACellForEveryCharacter) {
    const auto chain =
        show("Chain\n  + ChainUISpriteLabel eachWidth=10 eachHeight=16 eachOffset=2")->get<ChainUISpriteLabel>();
    chain->SetText("/1234");
    // The explicit length carries the zero character and the 9 into the string. The chain stops at
    // the zero, leaving three cells of 10 + 2 units, 36 in all.
    chain->SetText(std::string("1,2\0"
                               "9",
                               5));
    EXPECT_THAT(chain->localRect(), Covers(-18, -8, 36, 16));
    const auto& corners = chain->geometry().vertices;
    // Two quads for three cells: the comma draws nothing but keeps its place, so the 2 begins at
    // -18 + 2 * 12 = 6.
    ASSERT_EQ(corners.size(), 8);
    EXPECT_EQ(corners[4].position.x, 6);
    EXPECT_EQ(corners[4].uv, Atlas::standard()->find("num2")->uv.min());
}

TEST_F(TextHelpers, LabelsFollowOneAnotherAndCentreThemselves) {
    const auto row = UIMultipleLabel::SetupMultiLabel(camera, {}, {20, 20, 1}, true, {"Level ", "12", "!"});
    row->SetContents({"Rank ", "3"});
    frame();
    ASSERT_EQ(row->object().children().size(), 2);
    EXPECT_NEAR(row->Labels()[1]->rectIn(*camera).x, row->Labels()[0]->width(), 0.01f);

    const Ref<Label> middle = show("Middle\n  + Label text=Dawnbrand pivot=left\n  + UIMiddleLabel")->get<Label>();
    EXPECT_NEAR(middle->rectIn(*camera).center().x, 0, 0.5f);
}

TEST_F(TextHelpers, CharactersAreAskedForAgainAWhileAfterTheLastNewOne) {
    const Ref<UIFontExtension> fonts = UIFontExtension::Instance();
    // The third text brings no new character, yet a reload is still pending one second after "晨"
    // came. Another second later it is over.
    for (const char* text : {"ab", "b晨", "晨a"}) {
        fonts->RequireFont(text, Font::standard(), 24, FontStyle::Bold);
        EXPECT_TRUE(fonts->IsReloadPending());
        runFor(1);
    }
    EXPECT_FALSE(fonts->IsReloadPending());
}

} // namespace
