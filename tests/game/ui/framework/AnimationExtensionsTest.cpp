/*
 * Turns the course of an animation routine into a string, so that one comparison checks both the
 * order and the timing of its callbacks. The fixture spawns a player with a short clip, the
 * callbacks append a letter each, and the loop that drives the routine appends a dot per frame.
 * Emptying the string after each run lets one test follow several routines in turn.
 */
#include "game/ui/framework/AnimationExtensions.h"

#include "engine/animation/ClipPlayer.h"
#include "tests/support/EngineTest.h"

namespace {

/// Frames of a sixteenth of a second, and a clip of four.
class ClipRoutines : public EngineTest {
protected:
    ClipRoutines() {
        addFile("Slide.clip", "Slide\n  + position 0=0,0 0.25=1,0");
        player = spawn("Door\n  + ClipPlayer clips=Slide")->get<ClipPlayer>();
    }

    Action mark(char letter) {
        return {nullptr, [this, letter] { trace += letter; }};
    }
    /// The letters that were marked, with a dot before each frame.
    std::string follow(const Routine& routine) {
        routine.start();
        // The limit of 99 ends the loop for a routine that never finishes.
        while (!routine.isDone() && trace.size() < 99) {
            trace += '.';
            frame(0.0625f);
        }
        return std::exchange(trace, {});
    }

    Ref<ClipPlayer> player;
    std::string trace;
};

TEST_F(ClipRoutines, CallBackInTheirOrder) {
    using A = AnimationExtensions;
    const Action update = mark('u'), delay = mark('d'), complete = mark('C');
    EXPECT_EQ(follow(A::PlayWithOptions(player, "Slide", complete)), ".....C");
    EXPECT_EQ(follow(A::PlayWithOptions(player, "Slide", update, complete)), "u.u.u.u.u.C");
    EXPECT_EQ(follow(A::PlayWithOptionsDelayStart(player, "Slide", 0.125f, complete)), "......C");
    EXPECT_EQ(follow(A::PlayAndDelayCall(player, "Slide", 0.125f, delay, complete)), "..d...C");
    // 0.5 s is eight frames, longer than the clip, so completion waits for the delayed call.
    EXPECT_EQ(follow(A::PlayAndDelayCall(player, "Slide", 0.5f, delay, complete)), "........dC");
    EXPECT_THAT(follow(A::PlayWithOptionsFixUpdate(player, "Slide", update, complete)), HasSubstr(".uuu."));
    EXPECT_EQ(follow(A::PlayAndDelayCall(player, "Slide", 0.125f, delay)), "..d");
}

TEST_F(ClipRoutines, EndSilentlyWithTheirPlayer) {
    // 0.1 s runs out within the second frame; the routine then ends without its C.
    player->object().destroy(0.1f);
    EXPECT_EQ(follow(AnimationExtensions::PlayWithGacha(player, "Slide", mark('C'))), "...");
}

} // namespace
