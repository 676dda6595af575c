/*
 * Plays talks in the story box with simulated taps and keys, and checks what stands on the screen
 * and when the talk reports its end. tell() starts a talk whose end callback leaves the note
 * "ended"; takeNotes() reads the notes and empties them, so a second read shows only what came
 * since. The box is taken from the manager once per test, and some tests destroy it. watchTyping()
 * replaces the talk table and the texts with a single line, which keeps the typing tests free of
 * the game's own words.
 */
#include "engine/display/Display.h"
#include "engine/input/Input.h"
#include "game/ui/screens/tutorial/UIAVG.h"
#include "game/ui/screens/tutorial/UIAVGManager.h"
#include "tests/support/Notes.h"
#include "tests/support/WindowTest.h"

namespace {

class StoryBox : public WindowTest, public WithNotes {
protected:
    void tell(int talkID, UIAVG::Ending ending = UIAVG::Ending::whenRead) {
        box->Init(talkID, noting("ended"), CUIManager::mDepth(), ending);
    }
    /// Every state of the text while one line is typed.
    List<std::string> watchTyping(const std::string& line) {
        // One row links talk 1 to the text key "Line", and the next call gives that key its words.
        setTable(data.mAVGTable2, "TalkID,Talk\n1,Line");
        setTexts({{"Line", line}});
        tell(1);
        // Starting with the empty text gives back() something to compare with, and frames in which
        // nothing is typed add no state.
        List<std::string> states{""};
        while (!isShown("_nextMark")) {
            frame();
            if (textOf("_main_Text2") != states.back()) states.add(textOf("_main_Text2"));
        }
        return states;
    }

    const Ref<UIAVG> box = UIAVGManager::Instance()->GetAVG();
};

TEST_F(StoryBox, ATapHurriesALineAndTheNextBringsItsAnswer) {
    tell(1001);
    frames(5);
    EXPECT_EQ(textOf("_main_Name"), "Seraphine");
    play("tap _confirm_Btn");
    EXPECT_TRUE(runUntil([] { return isShown("_nextMark"); }, 0.6f));
    // Only the lengths are compared, because typing puts line breaks in place of other characters,
    // one for one.
    EXPECT_EQ(textOf("_main_Text2").size(), Translations::text("Talk1001_1").size());
    EXPECT_GT(shownObject("AVG_Seraphine(Clone)")->localPosition().x, 0);
    screenshot("StoryBox");

    play("key space\nuntil _nextMark");
    EXPECT_EQ(textOf("_main_Name"), "Aldric");
    EXPECT_FALSE(isShown("AVG_Seraphine(Clone)"));
    EXPECT_EQ(takeNotes(), "");
    // One press completes Aldric's line and the next leaves it. It is the last line, so only then
    // does the talk end.
    play("key padA\nkey padA");
    EXPECT_EQ(takeNotes(), "ended");
}

// All but the knight, whose wings are wider than the room beside the words.
TEST_F(StoryBox, SpeakersKeepTheirWeaponsOnTheScreen) {
    const Dictionary<std::string, int> talks{{"Aldric", 6}, {"Lyra", 2},    {"Seraphine", 1}, {"Morrow", 1002},
                                             {"Borin", 21}, {"Hark", 1012}, {"Sister", 1025}, {"CrownedMorrow", 1015}};
    for (const int width : {960, 1280}) {
        Display::resize(width, 640);
        for (const auto& [speaker, talk] : talks) {
            tell(talk);
            frames(5);
            const Image image = screenshot(concat("StoryBox-", speaker, "-", width));
            for (int y = 0; y < image.height; ++y) {
                // The outermost columns of pixels must stay nearly black in every row. Anything
                // brighter there belongs to a picture that the edge cuts off.
                ASSERT_LT(image.at(0, y).r, 0.1f) << speaker << " " << y;
                ASSERT_LT(image.at(image.width - 1, y).r, 0.1f) << speaker << " " << y;
            }
        }
    }
}

TEST_F(StoryBox, SkippingEndsTheTalkOnceAndHidingNever) {
    tell(1001);
    // The second skip and the tap on the box come after the end and must not report it again.
    play("wait 0.1\ntap _skip_Btn\ntap _skip_Btn\ntap _confirm_Btn");
    EXPECT_EQ(takeNotes(), "ended");

    tell(1001, UIAVG::Ending::whenReadOrDestroyed);
    // Hiding comes first: after it, even an ending that also counts destruction must stay silent
    // when the object goes.
    box->Hide();
    box->object().destroyNow();
    EXPECT_EQ(takeNotes(), "");
}

TEST_F(StoryBox, TypesTagsWholeAndEnglishTwoAtATime) {
    // The tag arrives whole together with the wide character, which is typed alone. Then come
    // pairs: b with the line break that & stands for, c with the bracket that opens no tag, and at
    // last the d that is left.
    EXPECT_THAT(watchTyping("[FF0000]光b&c[d"),
                ElementsAre("", "[FF0000]光", "[FF0000]光b\n", "[FF0000]光b\nc[", "[FF0000]光b\nc[d"));
}

TEST_F(StoryBox, AWordThatWontFitBeginsOnTheNextLine) {
    const std::string start(44, 'i');
    // Index 44 is where the space was. As soon as a state is longer than 44, a line break must
    // stand there, so the word never starts on the first line and jumps down later.
    for (const std::string& state : watchTyping(start + " WWWWWWWWWWWWWW"))
        if (state.size() > start.size()) ASSERT_EQ(state[start.size()], '\n');
}

TEST_F(StoryBox, ABubbleEndsAtOnceLetsTapsThroughAndNamesTheKeysAtAKeyboard) {
    // The last device used picks the wording: after a key the text names keys, and after the tap
    // below it is the plain one.
    play("key a");
    tell(1102);
    // No frame runs between tell() and this check, so the end has to be reported within Init
    // itself.
    EXPECT_EQ(takeNotes(), "ended");
    EXPECT_EQ(textOf("_message_Text"), Translations::text("Talk1102_1_Keys"));
    EXPECT_EQ(shownObject("_message_UI")->get<Widget>()->width(), 563);
    frame();
    EXPECT_FALSE(TouchArea::at({480, 320}));

    play("tap 10 10");
    tell(1102);
    EXPECT_EQ(textOf("_message_Text"), Translations::text("Talk1102_1"));
}

TEST_F(StoryBox, ATalkWithoutLinesEndsAndTheManagerMakesAnotherBox) {
    tell(424242);
    EXPECT_EQ(takeNotes(), "ended");
    EXPECT_THAT(alertTexts(), ElementsAre("No Text"));
    // The reference turns false once its object is destroyed, so the manager can't hand out the
    // old box again.
    EXPECT_FALSE(box);
    EXPECT_TRUE(UIAVGManager::Instance()->GetAVG());
}

} // namespace
