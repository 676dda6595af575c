#include "tests/support/SampleScene.h"

#include "engine/scene/Scenes.h"
#include "tests/support/EngineTest.h"

namespace {

class SampleSceneTest : public EngineTest {
protected:
    Image playUntilTheBurst() {
        Scenes::load("Sample");
        frame();
        scene.emplace();
        runFor(1);
        scene->strike();
        runFor(0.4f);
        return screenshot("sample-burst");
    }

    std::optional<SampleScene> scene;
};

TEST_F(SampleSceneTest, ThrowsAMonsterOverAmongTwentyHeroes) {
    const Image burst = playUntilTheBurst();
    const Ref<SceneObject> head = scene->monster->findDescendant("Head");
    EXPECT_GT(head->position().y, 1);

    runFor(3);
    const Image after = screenshot("sample-after");
    EXPECT_THAT(head->position().y, testing::AllOf(testing::Gt(0), testing::Lt(0.8f)));
    EXPECT_GT(burst.at(480, 270).g, after.at(480, 270).g + 0.2f) << "the flash has faded";
}

} // namespace
