/*
 * Plays a scripted scene for set times and judges it by screenshots. One test follows a head's
 * height and one pixel's brightness past the strike. The other compares a run in a child process
 * with a run in this one, pixel by pixel.
 */
#include "tests/support/SampleScene.h"

#include "engine/assets/Folders.h"
#include "engine/scene/Scenes.h"
#include "tests/support/EngineTest.h"

namespace {

class SampleSceneTest : public EngineTest {
protected:
    Image playUntilTheBurst(std::string_view shotName) {
        Scenes::load("Sample");
        // Scenes::load takes effect in a frame, so one has to pass before the SampleScene is
        // built.
        frame();
        scene.emplace();
        runFor(1);
        scene->strike();
        runFor(0.4f);
        return screenshot(shotName);
    }

    std::optional<SampleScene> scene;
};

TEST_F(SampleSceneTest, ThrowsAMonsterOverAmongTwentyHeroes) {
    const Image burst = playUntilTheBurst("sample-burst");
    const Ref<SceneObject> head = scene->monster->findDescendant("Head");
    EXPECT_GT(head->position().y, 1);

    runFor(3);
    const Image after = screenshot("sample-after");
    EXPECT_THAT(head->position().y, testing::AllOf(testing::Gt(0), testing::Lt(0.8f)));
    EXPECT_GT(burst.at(480, 270).g, after.at(480, 270).g + 0.2f) << "the flash has faded";
}

TEST_F(SampleSceneTest, LooksTheSameFromRunToRun) {
    // This style starts the program anew, with other addresses and another time of day.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto playAndLeave = [this] {
        playUntilTheBurst("sample-other-run");
        // _Exit runs no destructors, so the child removes its own folder here and reports by its
        // exit code whether that worked.
        std::_Exit(removePath(Folders::data.substr(0, Folders::data.rfind('/'))) ? 0 : 1);
    };
    ASSERT_EXIT(playAndLeave(), testing::ExitedWithCode(0), "");

    const Image otherRun = *Image::decode(*readFile(programFolder() + "/shots/sample-other-run.png"));
    EXPECT_TRUE(playUntilTheBurst("sample-this-run").pixels == otherRun.pixels);
}

} // namespace
