#include "engine/display/Display.h"
#include "game/battle/ai/core/iAI.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "game/platform/Option.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Measure.h"

#include <ctime>

namespace {

/// Whole frames of real fights, with their effects and the HUD, drawn at two sizes in the balanced quality, with which
/// a window on the software driver begins. Rain, with its mirroring ground, is the dearest that a room can have.
class DrawnFightBench : public BattleTest, public testing::WithParamInterface<std::pair<int, int>> {
protected:
    /// The team fights by itself. From the moment that is waited for, nobody falls.
    void measure(std::string_view what, int levelID, const std::function<bool()>& isTheMoment) {
        constexpr int frameCount = 300;
        constexpr double frameBudget = 16.7;
        // Many pixels keep all processors busy, and few of them wait for the thread that prepares the triangles.
        const double processorBudget = frameBudget * (height > 1000 ? 7 : 4);
        Display::resize(width, height);
        Option::Instance()->SetCurrentModel(Option::Model::Balance);
        enter(levelID);
        makeTough(*battle().MainPC());
        playByItself();
        await(what, isTheMoment, 300);
        for (const Ref<CharController>& monster : battle().Monsters()) makeTough(*monster);
        // The driver compiles each shader when it is first used.
        draw(60);

        const std::clock_t start = std::clock();
        reportBudget(concat(what, " at ", width, " by ", height),
                     millisecondsOf([this] { draw(frameCount); }, 1) / frameCount, frameBudget);
        reportBudget("the same in processor time, which a busy machine distorts less",
                     1000.0 * (std::clock() - start) / CLOCKS_PER_SEC / frameCount, processorBudget);
        screenshot(concat("DrawnFight-", levelID, "-", height));
    }
    static void makeTough(CharController& fighter) {
        constexpr int health = 10'000'000;
        fighter.CharAttr()->m_oriIntAttr.SetValue(Game::CharIntAttrType::MaxHP, health);
        fighter.SetHP(health);
    }
    /// The driver works behind the frame loop; a capture makes it catch up.
    void draw(int frameCount) {
        for (int i = 0; i < frameCount; ++i) {
            frame(frameSeconds, Drawing::draw);
            Display::present();
        }
        Display::capture();
    }

    const int width = GetParam().first, height = GetParam().second;
};

INSTANTIATE_TEST_SUITE_P(At, DrawnFightBench, testing::Values(std::pair{960, 640}, std::pair{1920, 1080}));

TEST_P(DrawnFightBench, ACrowdInTheRain) {
    measure("a drawn frame of a crowd on wet ground", 110203,
            [] { return battle().CurrentMonsterCount() > 0 && battle().FightState->AllEnemyPop(); });
}

TEST_P(DrawnFightBench, ABossInTheRain) {
    measure("a drawn frame of a boss on wet ground", 110104,
            [] { return battle().Boss && battle().Boss->AI->isEnabled(); });
}

} // namespace
