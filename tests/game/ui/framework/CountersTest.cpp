/*
 * Drives the number counters, the digit sequence and the typewriter effect a frame at a time and
 * compares what their labels or slider show. The fixture owns one label and one finish counter; a
 * test adds a component to that label or shows its own tree, starts it, lets time pass and then
 * reads text and counter. Frame lengths are chosen so that the expected texts can be worked out by
 * hand.
 */
#include "game/ui/framework/counters/NumberSequence.h"
#include "game/ui/framework/counters/UICounters.h"
#include "game/ui/framework/counters/UINumberAnimation.h"
#include "game/ui/framework/counters/UISliderThumbExtra.h"
#include "tests/support/WidgetTest.h"

namespace {

class Counters : public WidgetTest {
protected:
    /// What the label shows after each of these frames.
    std::string shownOver(int frameCount, float secondsEach) {
        List<std::string> shown;
        for (int i = 0; i < frameCount; ++i) {
            frame(secondsEach);
            shown.add(label->text());
        }
        return join(shown, " ");
    }

    const Ref<Label> label = show("Count\n  + Label")->get<Label>();
    int finishes = 0;
    const Action finish{nullptr, [this] { ++finishes; }};
};

TEST_F(Counters, ANumberCountsToItsEndAndFinishesOnce) {
    const Ref<UINumberAnimation> number = label->object().add<UINumberAnimation>();
    // Frames of 0.0625 s cut 0.25 s into four exact steps, so the values are 7.5, 5, 2.5 and 0,
    // and halves round up to 8 and 3. The three extra frames prove that it stays at 0 without
    // finishing again.
    number->Play(10, 0, 0.25f, finish);
    EXPECT_EQ(shownOver(7, 0.0625f), "8 5 3 0 0 0 0");
    EXPECT_EQ(finishes, 1);

    // The distance of 4,000,000,000 doesn't fit a 32-bit int, yet halfway must read 0.
    number->Play(-2'000'000'000, 2'000'000'000, 0.125f, finish);
    EXPECT_EQ(shownOver(1, 0.0625f), "0");
    number->Skip(7);
    EXPECT_EQ(shownOver(3, 0.0625f), "7 7 7");

    // A zero duration shows the end within the call. The skip and this play together add a single
    // finish.
    number->Play(0, 1000, 0, finish);
    EXPECT_EQ(label->text(), "1000");
    EXPECT_EQ(finishes, 2);
}

TEST_F(Counters, ALabelCounterWaitsWhileItIsPaused) {
    const Ref<UICountLabel> counter = label->object().add<UICountLabel>();
    const UICountLabel::CountLabelCallBack done{nullptr, [this](UICountLabel&) { ++finishes; }};
    counter->StartCountLabel(0, 50, 1, done);
    // Restarting replaces the first count and its callback: the label reads about 50 after half a
    // second, not 25, and just one finish arrives.
    counter->StartCountLabel(0, 100, 1, done);
    runFor(0.5f);
    counter->PauseCounter = true;
    runFor(2);
    EXPECT_NEAR(*parseInt(label->text()), 50, 2);

    counter->PauseCounter = false;
    runFor(2);
    EXPECT_EQ(label->text(), "100");
    EXPECT_EQ(finishes, 1);
}

TEST_F(Counters, ASliderCounterEndsOnItsShare) {
    const Ref<SceneObject> bar = show("Bar from=UI/Kit/Slider\n  + UICountSlider\n  Spark at=0,9");
    named("Spark")->add<UISliderThumbExtra>()->Initialize(bar->get<Slider>(), {1, 0});
    // The shares are 30/40 and, since a start above the end isn't counted down, 20/40; a maximum
    // of 0 gives 0 instead of a division.
    const std::tuple<float, float, float, float> cases[] = {{10, 30, 40, 0.75f}, {20, 10, 40, 0.5f}, {0, 5, 0, 0}};
    for (const auto& [start, end, max, share] : cases) {
        bar->get<UICountSlider>()->StartCountSlider(start, end, max, 0.2f, {nullptr, [this](auto&) { ++finishes; }});
        // When there is nothing to count up, the callback has already run inside the call.
        EXPECT_EQ(finishes, start >= end);
        runFor(0.5f);
        EXPECT_EQ(std::exchange(finishes, 0), 1);
        EXPECT_EQ(bar->get<Slider>()->value(), share);
        EXPECT_EQ(named("Spark")->localPosition(), (Vec3{named("thumb")->localPosition().x, 9, 0}));
    }
}

TEST_F(Counters, ASequenceReadsFromLeftToRight) {
    const Ref<NumberSequence> sequence = NumberSequence::Show(camera, {});
    const auto reading = [&] {
        List<Ref<Label>> lit = sequence->object().allBelow<Label>();
        // Unused digits stay in the tree but disabled, so they mustn't be read.
        lit.removeIf([](const Ref<Label>& digit) { return !digit->isEnabled(); });
        std::ranges::sort(lit, {}, [](const Ref<Label>& digit) { return digit->object().localPosition().x; });
        std::string text;
        for (const Ref<Label>& digit : lit) text += digit->text();
        return text;
    };
    for (const bool growsRight : {false, true}) {
        sequence->Init(250, 20, 1, true, growsRight);
        EXPECT_EQ(reading(), "250");
        sequence->Init(250, 20, 1, false, growsRight);
        // Three digits were laid out for 250, which caps 5000 at 999; negative values show as 0.
        for (const auto& [value, text] : {std::pair{7, "7"}, {105, "105"}, {0, "0"}, {-3, "0"}, {5000, "999"}}) {
            sequence->SetupValue(value);
            EXPECT_EQ(reading(), text);
        }
    }
    sequence->Init(0, 20, 1, true, true);
    EXPECT_EQ(reading(), "0");
}

TEST_F(Counters, ATypewriterLingersAtStopsAndKeepsColoursWhole) {
    label->setText("一.[FF0000]b[-]");
    label->object().add(*Type::find("TypewriterEffectEx"));
    // The full stop holds the text for four frames, and a colour tag never appears half typed.
    EXPECT_EQ(shownOver(7, 0.03f), "一 一. 一. 一. 一. 一.[FF0000]b 一.[FF0000]b[-]");
    frame();
    // Only the label is left, because the effect removes itself when done.
    EXPECT_EQ(label->object().components().size(), 1);
}

} // namespace
