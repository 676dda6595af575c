#include "game/platform/MovieManager.h"

#include "engine/audio/Mixer.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "tests/support/GameTest.h"

namespace {

class Movies : public GameTest {
protected:
    Action note(std::string what) {
        return {nullptr, [this, what] { happened.add(what); }};
    }
    std::string subtitleKey() const { return movies->MovieUIPanel()->object().find("Subtitle")->get<Label>()->key(); }

    Ref<MovieManager> movies = MovieManager::Instance();
    List<std::string> happened;
};

TEST_F(Movies, RunTheirLengthWithSubtitlesWhileGameTimeStandsStill) {
    Clocks::scaled.speed = 0;
    movies->Play({.file = "Bcopy_A_360p.mp4", .onFinished = note("end"), .subtitleName = "Bcopy_A.mp4"});
    const std::pair<float, const char*> steps[] = {{0.4f, ""}, {3.5f, "MovieA1"}, {0.4f, ""}, {0.5f, "MovieA2"}};
    for (const auto& [seconds, key] : steps) {
        runFor(seconds);
        EXPECT_EQ(subtitleKey(), key);
    }
    EXPECT_NE(screenshot("movie").at(480, 320), Color::black);
    runFor(3.5f);
    EXPECT_THAT(happened, IsEmpty());
    runFor(1);
    movies->Close();
    EXPECT_THAT(happened, ElementsAre("end"));
    EXPECT_FALSE(World::find("Poster"));
    EXPECT_THAT(Mixer::playbacks(), IsEmpty());
}

TEST_F(Movies, LoopUntilTheyAreRemoved) {
    movies->Play({.file = "Bcopy_B.mp4", .loop = true, .onFinished = note("end"), .removeAfterSeconds = 10});
    runFor(9.9f);
    EXPECT_TRUE(movies->IsPlaying());
    runFor(0.2f);
    EXPECT_THAT(happened, ElementsAre("end"));
}

TEST_F(Movies, AreSkippedByTheirButtonUnlessTheCallerWantsTheTap) {
    movies->Play({.file = "Bcopy_B.mp4", .onFinished = note("end")});
    play("wait 0.1\ntap Backdrop");
    EXPECT_THAT(happened, IsEmpty());
    play("tap Skip");
    EXPECT_THAT(happened, ElementsAre("end"));

    movies->Play({.file = "Bcopy_B.mp4", .onFinished = note("end"), .onTap = note("tap")});
    play("wait 0.1\ntap Backdrop\ntap Skip");
    EXPECT_THAT(happened, ElementsAre("end", "tap", "tap"));
}

TEST_F(Movies, DeferActionsOnlyWhileTheyPlay) {
    movies->PauseAction(note("dialog"));
    movies->StopAction(note("leave"));
    EXPECT_EQ(std::exchange(happened, {}).size(), 2);

    movies->Play({.file = "Bcopy_A.mp4", .onFinished = note("end"), .removeAfterSeconds = 0.01f});
    movies->PauseAction(note("dialog"));
    EXPECT_THAT(happened, IsEmpty());
    frames(2);
    EXPECT_THAT(happened, ElementsAre("dialog"));

    movies->StopAction(note("leave"));
    EXPECT_FALSE(movies->IsPlaying());
    EXPECT_THAT(happened, ElementsAre("dialog"));
    frames(5);
    EXPECT_THAT(happened, ElementsAre("dialog", "leave"));
}

TEST_F(Movies, ThatAreMissingFinishInTheNextFrame) {
    movies->Play({.file = "Lost.mp4", .onFinished = note("end")});
    EXPECT_THAT(happened, IsEmpty());
    frame();
    EXPECT_THAT(happened, ElementsAre("end"));
    EXPECT_THAT(logged, testing::Contains(HasSubstr("Lost.mp4")));
}

} // namespace
