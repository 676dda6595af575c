/*
 * Lets the game's own AI play whole levels and fails when it stops making headway. Levels with
 * rooms are watched by their progress through rooms, rounds and monsters; those that take place in
 * one room are watched by the leader's attacks. Both kinds enter through
 * enterWithTheCampaignsTeam(). The seed set in the constructor fixes the shared random numbers and
 * also picks the leader, so a fight can be repeated with the same seed.
 */
#include "game/battle/ai/heroes/AutoCharAI.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/session/rules/Manager.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "tests/support/BattleTest.h"

namespace {

/// Each level with another hero in the lead. Set DAWNBRAND_SEED for other fights than the usual ones.
class AutoPlayTest : public BattleTest, public testing::WithParamInterface<int> {
protected:
    AutoPlayTest() {
        const char* chosenSeed = std::getenv("DAWNBRAND_SEED");
        // The level ID is the base of the seed, and a number in the variable is added to it: level
        // 100103 with 2 gives 100105. Without a number it stays the level ID.
        seed = GetParam() + parseInt(chosenSeed ? chosenSeed : "").value_or(0);
        Random::shared() = Random(seed);
    }

    /// The veteran has no team for some modes, and hasn't played their levels.
    void enterWithTheCampaignsTeam(int levelID) {
        constexpr int campaignTeam = 1;
        // A level can name an earlier one that opens it. That one is marked as cleared on the
        // server before loading, and 0 means that there is none.
        if (const int earlier = TheTables().mLevelTable.GetValue(levelID, "OpenLevelSet", 0); earlier != 0)
            server.order(concat("set stages.", earlier, ".Clear 1"));
        load(levelID, campaignTeam);
        begin();
    }

    /// The heroes can't lose, and no monster takes long.
    static void tipTheScales() {
        // Monsters above this are cut down to it, and weaker ones keep what they have, so damage
        // already done is never undone.
        constexpr int mostMonsterHP = 400;
        for (const Ref<IController>& hero : battle().iCtrlManager->PlayerTeam()) hero->SetHP(hero->CharAttr()->MaxHP());
        for (const Ref<IController>& monster : battle().iCtrlManager->Monster())
            if (!monster->IsDead()) monster->SetHP(std::min(monster->CharAttr()->HP(), mostMonsterHP));
    }

    static std::string whereabouts() {
        PCController& hero = *battle().MainPCCtrl();
        const AutoCharAI& mind = *hero.AI.as<AutoCharAI>();
        // Name and position go into the failure message, to show where the hero stood and whom it
        // was after.
        const auto place = [](IController& actor) { return actor.object().name + toValue(actor.Position()).text(); };
        return concat(place(hero), " in room ", battle().CurrentRoom()->RoomID, ", at \"", mind.AIAction(), "\" for ",
                      mind.Target() ? place(*mind.Target()) : "nothing");
    }

    int seed = 0;
};

TEST_P(AutoPlayTest, WinsWithoutGettingStuck) {
    constexpr float patienceSeconds = 40;
    enterWithTheCampaignsTeam(GetParam());
    // With a team of three, level 100102 leaves a remainder of 1 and the second hero leads, while
    // 100101 leaves 0 and nothing changes. The change is tried again until the battle accepts it.
    if (const int leader = seed % battle().iCtrlManager->PlayerTeam().size(); leader > 0)
        await("the change of heroes", [leader] { return battle().ChangePC(leader); });
    runFor(2);
    playByItself();

    // A change in any of the three counts as headway and starts the 40 seconds anew, so a long
    // level isn't mistaken for a stuck one.
    const auto progress = [] {
        return std::tuple(battle().CurrentRoom()->RoomID, battle().Round, battle().CurrentMonsterCount());
    };
    while (!battle().CurrentRoom()->IsEndGame) {
        const auto before = progress();
        const bool goesOn = runUntil(
            [&] { return tipTheScales(), progress() != before || battle().CurrentRoom()->IsEndGame; }, patienceSeconds);
        if (!goesOn) screenshot(concat("AutoPlayStuck", GetParam()));
        ASSERT_TRUE(goesOn) << whereabouts();
    }
    EXPECT_NE(FightingBehavior::Manager::Instance()->eResult(), FightingBehavior::Manager::EResult::Lose);
}

INSTANTIATE_TEST_SUITE_P(Levels, AutoPlayTest,
                         testing::Values(100101, 100102, 100103, 100104, 100105, 100106, 100107, 100108, 100201, 100202,
                                         100203, 100204, 100205, 100206, 100207, 100208, 110101, 110102, 110103, 110104,
                                         110201, 110202, 110203, 110204, 200101, 200201, 200301, 300101, 300201, 400101,
                                         500101, 500102, 800101, 900201),
                         testing::PrintToStringParamName());

/// The siege and the world boss have no exit: their rules end them.
using AutoPlayInOneRoomTest = AutoPlayTest;

// The alias has a suite name of its own, and googletest goes by that name. Its two levels
// therefore run only this test, and the levels above don't run it.
TEST_P(AutoPlayInOneRoomTest, KeepsFightingToTheEnd) {
    enterWithTheCampaignsTeam(GetParam());
    runFor(2);
    // Some rules start with the AI in charge, and then nothing has to be switched on.
    if (!battle().MainPC()->AI->isEnabled()) playByItself();
    // A fallen hero waits for its return and for the next wave, and then walks the whole lane.
    constexpr float longestLullSeconds = 120;
    const auto isOver = [] { return !ZephMainController::Instance(); };
    int blows = 0;
    // Each turn waits for an attack and then lets a second pass, so this counts moments of
    // attacking and not single hits. isOver() is asked first, because the leader can't be looked
    // up once the controller is gone.
    for (; !isOver(); ++blows, runFor(1))
        ASSERT_TRUE(runUntil([&] { return isOver() || battle().MainPC()->CharAnimation()->IsPlayingAttack(); },
                             longestLullSeconds))
            << whereabouts();
    EXPECT_GT(blows, 5);
}

INSTANTIATE_TEST_SUITE_P(Levels, AutoPlayInOneRoomTest, testing::Values(600101, 1000001),
                         testing::PrintToStringParamName());

} // namespace
