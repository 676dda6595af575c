/*
 * Measures fights of 60 and 120 actors, the loading of a battle, the first opening of the pause
 * dialog and the way to the final room. The brawls are kept at full size by healing everybody
 * around each frame, and run for 3,000 frames before 600 are counted. The last test goes through
 * one battle from loading to the final fight, so its parts depend on their order.
 */
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/controls/HUDLevelOption.h"
#include "game/battle/hud/pages/HUDControllPage.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Measure.h"

namespace {

/// Whole frames, which aren't drawn.
class BattleBench : public BattleTest {
protected:
    /// Half on each side, and nobody falls.
    void measureBrawl(int actorCount, double budget) {
        constexpr int measuredFrames = 600;
        enter();
        for (int i = 0; i < actorCount; ++i) {
            // The kind changes every two actors and the side every one, so both sides get both
            // kinds: 0 and 1 are the first kind on either side, 2 and 3 the second.
            const auto entry = make<Game::EnemyInfo>(1, i / 2 % 2);
            if (i % 2 == 1) entry->m_Camp = CampType::PcCamp;
            entry->Init(0);
            // Set after Init, and as high as the heaviest blow struck here, so that an actor lasts
            // from one healing to the next.
            entry->m_MonsterInfo->m_MinHP = entry->m_MonsterInfo->m_MaxHP = 100'000;
            CharMaker::StockMonsters(*entry->m_MonsterInfo, 1);
            crowd.add(battle().CreateEnemy(entry, false, 1));
        }
        // The hero fights along and has to be healed too, but isn't among the created actors.
        crowd.add(battle().MainPC());
        // Their bursting isn't what a frame usually costs.
        for (const Ref<IController>& barrel : List(battle().iCtrlManager->DObjects())) strike(*barrel, 100'000);
        // The pools grow until the busiest moment has been.
        for (int i = 0; i < 5 * measuredFrames; ++i) healAll(), frame();

        double total = 0;
        std::int64_t allocations = 0;
        // Healing stands in the loop's own step, outside the clocked call, so its time isn't
        // counted.
        for (int i = 0; i < measuredFrames; ++i, healAll())
            total += millisecondsOf([&] { allocations += allocationsDuring([this] { frame(); }); }, 1);
        // At least the enemy half must still stand, 30 of 60, or the frames were cheaper than the
        // name of the figure says.
        ASSERT_GE(battle().CurrentMonsterCount(), actorCount / 2);
        reportBudget(concat("a frame of a fight of ", actorCount), total / measuredFrames, budget);
        reportBudget("the same", static_cast<double>(allocations) / measuredFrames, 0, "allocations");
    }
    void healAll() {
        for (const Ref<IController>& actor : crowd) actor->SetHP(actor->CharAttr()->MaxHP());
    }

    ActorList crowd;
};

TEST_F(BattleBench, SixtyActors) { measureBrawl(60, 2); }

TEST_F(BattleBench, TwiceAsMany) { measureBrawl(120, 4.5); }

TEST_F(BattleBench, LoadingAndChangingRooms) {
    const double start = Clocks::real();
    const double working = millisecondsOf([this] { load(); }, 1);
    // Adds two kinds of time: the seconds that passed on the game's clock, and the milliseconds of
    // real work divided by 1000. With 1.5 s of frames and 200 ms of work it reports 1.7 s.
    reportBudget("from the start button to the tap, at 60 frames a second and with all work on top",
                 Clocks::real() - start + working / 1000, 2, "s");

    begin();
    // The click and the frame after it are measured together, so work that the click leaves to
    // that frame counts too.
    const auto pause = [this] {
        battle().GameUI->m_ctrl->HUD_LevelOption->OnPauseButtonClick();
        frame();
    };
    reportBudget("the frame in which the pause dialog first opens", millisecondsOf(pause, 1), 16);
    tap("PauseDialog/ResumeBtn");

    playByItself();
    double longest = 0;
    // Being in the final room isn't enough: the loop goes on until the fight there has begun, so
    // the entrance is measured as well.
    while (!battle().IsFinalRoom() || battle().State() != ZephMainController::GameState::FIGHTING) {
        // The new room is built in the frame that begins this state.
        const auto isBlack = [] { return battle().State() == ZephMainController::GameState::ENTERROOM; };
        // The state is read before and after the frame. A frame that starts in the fight and ends
        // in ENTERROOM is thus left out, as is the one that leaves that state.
        const bool wasBlack = isBlack();
        const double time = millisecondsOf([this] { frame(); }, 1);
        if (!wasBlack && !isBlack()) longest = std::max(longest, time);
    }
    reportBudget("the longest frame through two rooms, outside the black page", longest, 16);
}

} // namespace
