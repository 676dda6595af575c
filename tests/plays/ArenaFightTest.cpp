/*
 * Fights the player-against-player modes from the lobby or straight from a level, and checks the
 * outcome, the ranks and the numbers of the heroes. prepareAttacker() must come first, since it
 * sets up the account and enters the lobby; challenge() or searchAndLetTheDraftRun() then leads to
 * a battle, and enterAgainst() skips the menus. Falls are forced: while fell() waits, everyone
 * alive is healed and only the chosen hero is struck, so the tests and not the heroes' strength
 * decide who wins. The end is read from the reward page with awaitResult(), or from the session
 * with outcome().
 */
#include "game/battle/ai/core/iAI.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/session/rules/PVP2.h"
#include "game/battle/session/rules/PVP3.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/HeroGroupList.h"
#include "game/model/pvp/Formation.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "tests/support/BattleTest.h"

namespace {

using Outcome = BattleInfo::PVPtype;

/// The veteran attacks with the campaign's team.
class TeamFight : public BattleTest {
protected:
    void prepareAttacker(List<std::string> orders) {
        // These orders go behind the caller's, so that a general one such as "populate" can't
        // replace the teams afterwards.
        for (const int team : {2, 6}) orders.add(concat("set teams.", team, " [10101,10201,10301]"));
        prepare(orders);
        enterLobby();
    }
    void challenge() {
        CUIManager::ShowPVP({}, true);
        rest();
        tap("Opponent0/StartBtn");
        sendTheAttackers();
        begin();
    }
    void sendTheAttackers() {
        play("tap UITeam/Side/InformationObj/StartBtn");
        awaitLoadingPage();
    }
    void searchAndLetTheDraftRun() {
        CUIManager::ShowWindowByType(UIWindowType::FormationPVP);
        rest();
        play("tap fight_Btn");
        // Nobody touches the draft, so the wait has to outlast all of its turns.
        await("The loading page", [] { return isShown("UIFormationLoading"); }, 100);
    }
    /// The kinds that the arena itself doesn't use.
    void enterAgainst(int levelID, int enemyCount) {
        // The opponents are 10401, 10501 and 10601 for a count of three. They must be in the
        // session before the level is entered.
        for (int i = 0; i < enemyCount; ++i) session.PVPOpponentTeam.add(make<Hero>(10401 + 100 * i, 1, 30, 3));
        enter(levelID);
    }

    static const ActorList& ours() { return battle().iCtrlManager->PlayerTeam(); }
    static const ActorList& theirs() { return battle().iCtrlManager->EnemyTeam(); }
    static int countOnTheField(const ActorList& team) {
        // Heroes who still wait for their turn are in the team but inactive, so this can be less
        // than the size of the team.
        return static_cast<int>(
            std::ranges::count_if(team, [](const auto& hero) { return hero->object().isActive(); }));
    }
    static auto numbersOf(IController& hero) {
        const CharacterAttribute& numbers = *hero.CharAttr();
        // A tuple lets a single comparison cover all the numbers of two heroes.
        return std::tuple(numbers.HeroID(), numbers.MaxHP(), numbers.MaxMP(), numbers.AD(), numbers.AP(), numbers.AR(),
                          numbers.MR(), numbers.ARP());
    }
    static void heal() {
        // Called on every check of a wait, this keeps the ordinary fighting from felling anyone.
        // The dead are left out and stay dead.
        for (const ActorList* team : {&ours(), &theirs()})
            for (const Ref<IController>& hero : *team)
                if (!hero->IsDead()) hero->SetHP(hero->CharAttr()->MaxHP());
    }
    void fell(const Ref<IController>& hero) {
        // The strike is repeated until the hero is dead, but only while it can be interacted with.
        // This also covers the time before a hero has entered the field.
        await("A hero's fall", [hero] {
            heal();
            if (hero->CanInterAct()) strike(*hero, 100'000'000);
            return hero->IsDead();
        });
    }
    void fellAll(const ActorList& team) {
        // The loop runs over a copy, because the rules may change the team while its heroes fall:
        // in the duels, slot 0 passes to the next hero.
        for (const Ref<IController>& hero : ActorList(team)) fell(hero);
    }
    void awaitResult() {
        await("The result", [] { return isShown("UIBattleReward"); });
        settle();
    }
    /// Up to the moment at which the outcome is handed to the session.
    Outcome outcome() {
        // These modes are judged by the session. It outlives the battle, whose controller is gone
        // by the time the type is read.
        await("The battle's end", [] { return !ZephMainController::Instance(); });
        return session.pvptype;
    }

    BattleInfo& session = *BattleInfo::Instance();
};

class ArenaFight : public TeamFight {
protected:
    ArenaFight() { prepareAttacker({"populate"}); }
};

TEST_F(ArenaFight, AWinTakesTheRank) {
    challenge();
    // Both teams stand on the field at once, three heroes each.
    EXPECT_EQ(countOnTheField(ours()) + countOnTheField(theirs()), 6);
    screenshot("ArenaFight");
    fellAll(theirs());
    awaitResult();
    EXPECT_THAT(takeAlert(), HasSubstr("arena medals are in your mailbox"));
    EXPECT_EQ(session.OldPVPrank, "41");
    // A smaller number is a better rank, so a win from 41 has to end below 41.
    EXPECT_LT(parseInt(session.PVPrank), 41);
    expectInStepWithLedger();
}

TEST_F(ArenaFight, AFallenTeamHasLost) {
    challenge();
    fellAll(ours());
    awaitResult();
    EXPECT_EQ(session.PVPrank, "41");
    EXPECT_EQ(session.PVPLog[0]["win"], false);
}

TEST_F(ArenaFight, SoHasOneWhoseTimeRunsOut) {
    challenge();
    // With one opponent down the attackers are ahead by three to two, and running out of time must
    // still count as a defeat.
    fell(theirs()[0]);
    const double start = Clocks::unscaled.now();
    // The comma makes the check heal and then answer false, so the wait ends only with the battle.
    // The controller is asked first, since there are no teams to heal without it.
    await("The end of time", [] { return !ZephMainController::Instance() || (heal(), false); }, 120);
    EXPECT_GT(Clocks::unscaled.now() - start, 30);
    awaitResult();
    EXPECT_EQ(session.PVPLog[0]["win"], false);
}

TEST_F(TeamFight, ARevengeTakesTheRankBack) {
    prepare({"veteran"});
    server.ask("arena/init");
    const Value victim = player.AccountID();
    logIn("second-device");
    prepare({"veteran"});
    server.ask("arena/init");
    // The second account beats the first by requests alone, without a battle. The first drops from
    // rank 1 to 2, which is the loss that its log then offers to avenge.
    server.ask("arena/enterpvp", ValueMap{{"pvpCount", 0}, {"oppID", victim}});
    server.ask("arena/clearpvp", ValueMap{{"oppID", victim}, {"win", 1}});

    logIn();
    prepareAttacker({});
    CUIManager::ShowPVP({}, true);
    rest();
    for (const char* button : {"LogBtn", "revengeBtn", "RevengeBtn"}) tap(button);
    sendTheAttackers();
    begin();
    fellAll(theirs());
    awaitResult();
    EXPECT_EQ(List({session.OldPVPrank, session.PVPrank}), List<std::string>({"2", "1"}));
    // The newest fight is at index 0, so the defeat that has been avenged is at index 1.
    EXPECT_EQ(session.PVPLog[1]["revenged"], true);
}

// Two accounts that are alike in all that makes a hero strong: each hero meets its own numbers.
TEST_F(ArenaFight, AnOpponentFightsWithTheAttributesThatItsOwnerHas) {
    const List<std::string> growth{
        "veteran",
        R"(set heroes.10101.parts ["121002030500010203", "13100203", "14100203", "0", "0", "0"])",
        "set heroes.10101.equipment [true, true, true, true, true, true]",
        "set heroes.10101.hadwings [101011]",
        "set heroes.10101.skinstate [10102]",
        "set profile.teamPowerLevel 5",
        R"(set relics.1 {"relicID": 1, "itemID": 810101, "level": 3, "star": 2})",
        R"(set bonds.a {"MainHeroID": 10101, "FetterHeroID": 10201, "Rank": 1, "Level": 2, "Equip": 1})",
        "set chess.1.HeroID 10101",
        "set chess.2.HeroID 10201",
        "set chess.3.HeroID 10301",
        R"(set chess.4 {"PosID": 4, "Level": 9, "HeroID": 10401})",
        R"(set chess.5 {"PosID": 5, "Level": 9, "HeroID": 10501})",
        R"(set chess.6 {"PosID": 6, "Level": 9, "HeroID": 10601})"};
    // The first account is still logged in and receives the growth here. The second gets the same
    // list through prepareAttacker() below.
    for (const std::string& order : growth) server.order(order);
    // The order is that of the attacker's teams, because the heroes are compared slot by slot at
    // the end.
    server.order("set teams.1 [10101,10201,10301]");
    server.ask("arena/init");
    logIn("second-device");
    prepareAttacker(growth);
    CUIManager::ShowPVP({}, true);
    rest();
    // Opponents are drawn anew until the first account stands in the last place, with a limit so
    // that bad luck can't keep the test running forever.
    for (int draws = 0; draws < 30 && textOf("Opponent2/Namelb") != "Player1"; ++draws) tap("ResetBtn");
    tap("Opponent2/StartBtn");
    sendTheAttackers();
    ASSERT_EQ(theirs().size(), 3);
    for (int slot = 0; slot < 3; ++slot) EXPECT_EQ(numbersOf(*theirs()[slot]), numbersOf(*ours()[slot]));
}

TEST_F(ArenaFight, TwoOfThreeDuelsDecide) {
    enterAgainst(90031, 3);
    const auto rules = battle().manager.as<FightingBehavior::PVP2>();
    EXPECT_TRUE(battle().MainPC()->AI->isEnabled()) << "Without a stick, a hero must fight by itself.";
    const auto awaitDuel = [&](int duel) {
        // The count moves on before the heroes can be hurt, so a duel is ready only when the
        // invincibility has ended too.
        await("The next duel", [&] { return rules->count == duel && !battle().invincible; });
    };
    fellAll(theirs());
    awaitDuel(1);
    EXPECT_EQ(ours()[0]->CharAttr()->HeroID(), 10201);
    runFor(6);
    screenshot("ArenaDuel");
    fellAll(ours());
    awaitDuel(2);
    EXPECT_EQ(theirs()[0]->CharAttr()->HeroID(), 10601);
    fellAll(theirs());
    // The attackers win the first duel, lose the second and win the third, which makes 2 to 1.
    // Each duel brings the next hero of both sides, whoever won the last.
    EXPECT_EQ(List({rules->playerPoint, rules->enemyPoint}), List({2, 1}));
    EXPECT_EQ(outcome(), Outcome::win);
}

TEST_F(ArenaFight, FormationsComeInEveryFiveSeconds) {
    enterAgainst(90032, 2);
    const auto rules = battle().manager.as<FightingBehavior::PVP3>();
    EXPECT_EQ(countOnTheField(ours()), 1);
    EXPECT_FALSE(isShown("enterDisplay"));
    EXPECT_FALSE(isUsable("AutoBtn")) << "Without a stick, a hero must fight by itself.";
    // The second hero hasn't come in yet, so changing to it must be refused.
    EXPECT_FALSE(battle().ChangePC(1));
    for (const char* state : {"on", "off"}) {
        play("tap AutoBtn");
        EXPECT_TRUE(battle().MainPC()->AI->isEnabled()) << "auto " << state << ", and never a stick";
    }
    const Ref<IController> first = ours()[0];
    fell(first);
    await("The second heroes", [&] { return heal(), rules->CanChangePC(1); }, 6);
    EXPECT_EQ(battle().MainPC_ICtrl()->CharAttr()->HeroID(), 10201) << "the newcomer takes over from the fallen";
    EXPECT_EQ(countOnTheField(theirs()), 2);
    // The third hero may not come within 2 seconds of the second but must within the 4 after that,
    // which leaves room around the five seconds between arrivals. Healing on every check keeps the
    // others alive meanwhile.
    EXPECT_FALSE(runUntil([&] { return heal(), rules->CanChangePC(2); }, 2));
    await("The third hero", [&] { return heal(), rules->CanChangePC(2); }, 4);
    EXPECT_TRUE(isShown("enterDisplay")) << "a portrait marks who has come in";
    fellAll(theirs());
    EXPECT_EQ(outcome(), Outcome::win);
}

// The only other account is a veteran too, with the same formations.
TEST_F(TeamFight, FormationsAreDraftedUnattendedFightAlikeAndWinAPromotion) {
    logIn("second-device");
    prepareAttacker({"veteran"});
    FormationPVPManager& standing = *player.FormationPVPInfor;
    const Ref<Hero> tank = standing.GetFormation(1)->mainHero;
    // This is the main hero's health before the battle. In the fight the formation must raise it
    // by more than a fifth.
    const float healthAlone = tank->GetOneTypeHeroAttrbute(ItemAttribute::HP, true);

    searchAndLetTheDraftRun();
    frames(3);
    screenshot("FormationLoading");
    awaitLoadingPage();
    ASSERT_EQ(theirs().size(), 3);
    EXPECT_GT(ours()[0]->CharAttr()->MaxHP(), healthAlone * 1.2f);
    for (int slot = 0; slot < 3; ++slot) {
        // The two sides may field their formations in different orders. If ours in slot 0 is the
        // opponent's in slot 2, then theirs()[2] is the twin of ours()[0].
        const int twin = battle().eFormationType.indexOf(battle().pFormationType[slot]);
        EXPECT_EQ(numbersOf(*theirs()[twin]), numbersOf(*ours()[slot]));
    }

    begin();
    fellAll(theirs());
    awaitResult();
    play("until Continue\ntap SkipArea");
    await("The promotion", [] { return isShown("UIFormationGroupUP"); });
    runFor(1);
    screenshot("FormationPromotion");
    EXPECT_EQ(List({standing.Score, standing.Group}), List({100, 1}));
    EXPECT_TRUE(standing.GetGiftData(2));
    expectInStepWithLedger();
}

TEST_F(ArenaFight, FallenFormationsCostScoreAndBringNoBox) {
    // The fixture has already set up a populated account, and this replaces it with a veteran's,
    // whose formations the search needs.
    prepareAttacker({"veteran"});
    searchAndLetTheDraftRun();
    awaitLoadingPage();
    begin();
    fellAll(ours());
    awaitResult();
    EXPECT_EQ(player.FormationPVPInfor->Score, 70);
    EXPECT_FALSE(player.FormationPVPInfor->GetGiftData(2));
    expectInStepWithLedger();
}

TEST_F(ArenaFight, InTheGauntletTheNextEnemyFollowsTheFallen) {
    enterAgainst(90040, 2);
    EXPECT_EQ(countOnTheField(ours()), 3);
    fell(theirs()[0]);
    // The next enemy comes in after a pause, not at once. The fell() that follows waits out the
    // rest of it, as it strikes only when the enemy can be hit.
    EXPECT_FALSE(runUntil([] { return theirs()[1]->object().isActive(); }, 2.5f));
    fell(theirs()[1]);
    EXPECT_EQ(outcome(), Outcome::win);
}

} // namespace
