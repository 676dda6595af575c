#include "game/platform/MovieManager.h"

#include "engine/audio/Mixer.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/text/Label.h"
#include "tests/support/GameTest.h"
#include "tests/support/Notes.h"

namespace {

class Movies : public GameTest, public WithNotes {
protected:
    std::string subtitleKey() const { return movies->MovieUIPanel()->object().find("Subtitle")->get<Label>()->key(); }

    Ref<MovieManager> movies = MovieManager::Instance();
};

TEST_F(Movies, RunTheirLengthWithSubtitlesWhileGameTimeStandsStill) {
    Clocks::scaled.speed = 0;
    movies->Play({.file = "Bcopy_A_360p.mp4", .onFinished = noting("end"), .subtitleName = "Bcopy_A.mp4"});
    const std::pair<float, const char*> steps[] = {{0.4f, ""}, {3.5f, "MovieA1"}, {0.4f, ""}, {0.5f, "MovieA2"}};
    for (const auto& [seconds, key] : steps) {
        runFor(seconds);
        EXPECT_EQ(subtitleKey(), key);
    }
    EXPECT_NE(screenshot("movie").at(480, 320), Color::black);
    runFor(3.5f);
    EXPECT_THAT(notes, IsEmpty());
    runFor(1);
    movies->Close();
    EXPECT_THAT(notes, ElementsAre("end"));
    EXPECT_FALSE(World::find("Poster"));
    EXPECT_THAT(Mixer::playbacks(), IsEmpty());
}

TEST_F(Movies, LoopUntilTheyAreRemoved) {
    movies->Play({.file = "Bcopy_B.mp4", .loop = true, .onFinished = noting("end"), .removeAfterSeconds = 10});
    runFor(9.9f);
    EXPECT_TRUE(movies->IsPlaying());
    runFor(0.2f);
    EXPECT_THAT(notes, ElementsAre("end"));
}

TEST_F(Movies, AreSkippedByTheirButtonUnlessTheCallerWantsTheTap) {
    movies->Play({.file = "Bcopy_B.mp4", .onFinished = noting("end")});
    play("wait 0.1\ntap Backdrop");
    EXPECT_THAT(notes, IsEmpty());
    play("tap Skip");
    EXPECT_THAT(notes, ElementsAre("end"));

    movies->Play({.file = "Bcopy_B.mp4", .onFinished = noting("end"), .onTap = noting("tap")});
    play("wait 0.1\ntap Backdrop\ntap Skip\nkey enter");
    EXPECT_THAT(notes, ElementsAre("end", "tap", "tap", "tap"));
}

TEST_F(Movies, DeferActionsOnlyWhileTheyPlay) {
    movies->PauseAction(noting("dialog"));
    movies->StopAction(noting("leave"));
    EXPECT_EQ(std::exchange(notes, {}).size(), 2);

    movies->Play({.file = "Bcopy_A.mp4", .onFinished = noting("end"), .removeAfterSeconds = 0.01f});
    movies->PauseAction(noting("dialog"));
    EXPECT_THAT(notes, IsEmpty());
    frames(2);
    EXPECT_THAT(notes, ElementsAre("dialog"));

    movies->StopAction(noting("leave"));
    EXPECT_FALSE(movies->IsPlaying());
    EXPECT_THAT(notes, ElementsAre("dialog"));
    frames(5);
    EXPECT_THAT(notes, ElementsAre("dialog", "leave"));
}

TEST_F(Movies, ThatAreMissingFinishInTheNextFrame) {
    movies->Play({.file = "Lost.mp4", .onFinished = noting("end")});
    EXPECT_THAT(notes, IsEmpty());
    frame();
    EXPECT_THAT(notes, ElementsAre("end"));
    EXPECT_THAT(logged, testing::Contains(HasSubstr("Lost.mp4")));
}

} // namespace
