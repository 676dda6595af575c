/*
 * Runs small scripts of player actions against a scene and compares what they print. InputDiary
 * turns the touches, keys, stick and typed words that reach it into its text, which the print step
 * reads back, so every expectation passes through the real input path. Other tests cover nested
 * scripts, sleeping, error messages that name the line, and the parsing of launch options.
 */
#include "engine/app/ScriptedPlayer.h"
#include "engine/app/LaunchOptions.h"
#include "engine/assets/Folders.h"
#include "engine/input/Input.h"
#include "tests/support/EngineTest.h"

namespace {

/// Shows as its text what the player has done.
class InputDiary : public Component {
public:
    std::string text;
    // Where a step that names this object puts the finger: "tap Diary" arrives at 100,200.
    Vec2 screenCenter{100, 200};
    double pressedAt = 0;
    static const Type description;

    /// Nobody needs to stand on a stage for it.
    static void Keep(int number) { kept += number; }
    static inline int kept = 0;

private:
    void whenPaused(bool paused) override {
        // Falling asleep replaces the text and waking adds to it, so that both times can be read
        // at the end.
        text = concat(paused ? "asleep at " : text + ", awake at ", Clocks::real());
    }
    void update() override {
        // The text changes only when a touch is over, so a print while the finger is down still
        // shows the previous one.
        for (const Touch& touch : Input::touches()) {
            if (touch.phase == Touch::Phase::began) pressedAt = Clocks::real();
            if (touch.isOver())
                text =
                    formatText("{0},{1} after {2:F1}", touch.position.x, touch.position.y, Clocks::real() - pressedAt);
        }
        // Destruction comes one second later, so that a script can see the object remain for a
        // while and then go.
        if (Input::wasPressed(Key::escape)) object().destroy(1);
        if (Input::axis(Axis::leftY) != 0) text = concat("stick ", Input::axis(Axis::leftY));
        if (!Input::typedText().empty()) text = Input::typedText();
    }
};
DESCRIBE(InputDiary, screenCenter, Keep, ("private"), text, pressedAt, kept)

class ScriptedPlayerTest : public EngineTest {
protected:
    ScriptedPlayerTest() {
        // Far has its place off the screen, Hidden is inactive, and Bare has no component to give
        // it a place or a text. The error cases need each of them.
        spawn("Desk\n  Diary\n    + InputDiary\n  Far\n    + InputDiary screenCenter=-5,0\n  Hidden off\n  Bare");
    }
};

TEST_F(ScriptedPlayerTest, PlaysEveryStep) {
    const std::string shot = Folders::data + "/shot.png";
    // Scripts count y from the top and touches from the bottom of a screen 640 high, so "tap 30
    // 40" arrives at 30,600. After the back key, Diary lives for 1 s: it is still there after 0.5
    // s and gone within the next 0.6. Nothing after quit is run, or "nonsense" would be an error.
    const List<std::string> printed = play(concat(R"(
        # A remark.
        until Desk/Diary
        tap Diary
        print Diary
        tap 30 40
        print Diary
        hold Diary 0.5
        print Diary
        drag 0 0 300 600 1
        print Diary
        stick 0 -0.5 0.1
        print Diary
        type two  words
        print Diary
        key back
        wait 0.5
        until Diary 0
        gone Diary 0.6
        shot )",
                                                  shot, "\nquit\nnonsense"));
    EXPECT_THAT(printed, ElementsAre("100,200 after 0.0", "30,600 after 0.0", "100,200 after 0.5", "300,40 after 1.0",
                                     "stick -0.5", "two  words"));
    EXPECT_EQ(Image::decode(*readFile(shot))->width, 960);
    EXPECT_TRUE(FrameLoop::isQuitRequested());
}

TEST_F(ScriptedPlayerTest, HoldsKeysAFingerAndTheStickWhileItDoesOtherThings) {
    ASSERT_TRUE(writeFile(Folders::data + "/outer.play", "press w\nsteer 1 0\ndo steps/inner.play"));
    // The outer script names this one relative to its own folder.
    ASSERT_TRUE(writeFile(Folders::data + "/steps/inner.play", "tap Diary\nprint Diary"));
    EXPECT_THAT(play(concat("do ", Folders::data, "/outer.play")), ElementsAre("100,200 after 0.0"));
    // The step after the duration runs while the finger is held. It prints the text of the earlier
    // tap, and the second print that of the hold.
    EXPECT_THAT(play("hold Diary 0.5 print Diary\nprint Diary"), ElementsAre("100,200 after 0.0", "100,200 after 0.5"));
    // Keys and the stick stay as they were set after their script has ended, until lift or another
    // steer.
    EXPECT_TRUE(Input::isHeld(Key::w));
    EXPECT_EQ(Input::axis(Axis::leftX), 1);

    play("lift w\nsteer 0 0");
    EXPECT_FALSE(Input::isHeld(Key::w));
    EXPECT_EQ(Input::axis(Axis::leftX), 0);
}

TEST_F(ScriptedPlayerTest, HandsWordsToAnotherScript) {
    ASSERT_TRUE(writeFile(Folders::data + "/outer.play", "do inner.play 20 40 print\nsend InputDiary Keep 3"));
    // $1 to $3 stand for the words after the file's name in the do step. A word can even be the
    // step itself, as print is here.
    ASSERT_TRUE(writeFile(Folders::data + "/inner.play", "tap $1 $2\n$3 Diary"));
    EXPECT_THAT(play(concat("do ", Folders::data, "/outer.play")), ElementsAre("20,600 after 0.0"));
    // kept is static and outlives the fixture, so 3 holds only while no other test sends Keep.
    EXPECT_EQ(InputDiary::kept, 3);
}

TEST_F(ScriptedPlayerTest, SleepsWithTheGameOpen) {
    const int now = truncateToInt(Clocks::real()) + 1;
    // Moves the clock on to a whole second, 12.4 to 13 for example, so that the expected text has
    // no fractions.
    Clocks::skip(now - Clocks::real());
    EXPECT_THAT(play("sleep 3600\nprint Diary"), ElementsAre(concat("asleep at ", now, ", awake at ", now + 3600)));
}

TEST_F(ScriptedPlayerTest, SaysWhichLineFailedAndWhy) {
    const std::pair<const char*, const char*> cases[] = {
        {"until Hidden", "Hidden did not appear in 90 s"},
        {"gone Diary 1", "Diary was still there after 1 s"},
        {"follow Hidden 2 Diary", "Hidden was not reached by Diary"},
        {"follow Hidden 2 Far", "Hidden was not reached by waiting"},
        {"tap Hidden", "there is no active Hidden"},
        {"tap Bare", "Bare has no place on the screen"},
        {"tap Far", "Far lies outside the screen"},
        {"print Bare", "Bare shows no text"},
        {"wait soon", "\"soon\" is not a number."},
        {"drag 1 2 3", "an argument is missing"},
        {"key 200", "there is no such key"},
        {"dance", "the steps are wait, until"},
    };
    for (const auto& [line, reason] : cases) {
        const Result<> played =
            ScriptedPlayer({nullptr, [this](Drawing) { frame(0.1f); }}).play(concat("wait 0\n", line));
        EXPECT_THAT(played.error(), testing::StartsWith(concat("line 2, \"", line, "\": ", reason)));
    }
}

TEST(LaunchOptions, AreReadOrRefused) {
    const LaunchOptions options = *LaunchOptions::parse({"--size", "1280x720", "--headless", "--data", "here"});
    EXPECT_TRUE(options.headless && options.width == 1280 && options.height == 720 && options.dataFolder == "here");
    // A size without a height, an empty size, an option without its value and an unknown option.
    for (const char* wrong : {"--size 1280", "--size 0x0", "--script", "--fast"})
        EXPECT_FALSE(LaunchOptions::parse(split(wrong, " "))) << wrong;
}

} // namespace
