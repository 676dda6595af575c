#include "engine/assets/Preferences.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/session/rules/Mine.h"
#include "game/battle/session/rules/MineController.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/model/special/MineManager.h"
#include "game/model/special/NationalWarsManager.h"
#include "tests/game/battle/flow/PartyTest.h"

namespace {

/// A veteran against the inhabitants.
class RealmFight : public PartyTest {
protected:
    RealmFight() {
        prepare({"veteran", "populate", "offer-mine 19"});
        enterLobby();
    }
    void attack(UIWindowType mode, const List<std::string>& taps) {
        CUIManager::ShowWindowByType(mode);
        rest();
        for (const std::string& name : taps) tap(name);
        sendTheTeam();
        awaitLoadingPage();
        begin();
    }
    void sendTheTeam() {
        for (const int cell : {0, 1, 2}) tap(concat("Row0/Cell", cell, "/Head"));
        play("tap InformationObj/StartBtn");
    }
    void attackMine() { attack(UIWindowType::RuneFight, {"Mine0/mineButton"}); }
    void attackPlace() { attack(UIWindowType::NationalWars, {"Province1", "Area1/Place2", "fightBtn"}); }
    /// Nobody strikes a stone but the test.
    void attackMineInPeace() {
        attackMine();
        runFor(1);
        actors().SetAIEnable(false);
        runFor(3);
        rules().ChangeOccupyValue(-rules().occupyValue);
    }

    static FightingBehavior::Mine& rules() { return *battle().manager.as<FightingBehavior::Mine>(); }
    static bool isDecided() { return rules().eResult() != FightingBehavior::Manager::EResult::None; }
    static void strikeRune(const Ref<IController>& striker, int damage) {
        InterActiveInfo blow;
        blow.m_Activer = striker;
        blow.m_iDamage = damage;
        EXPECT_TRUE(actors().Mines()[0]->InterAct(blow));
    }
    static Color runeColor() {
        return actors().Mines()[1]->object().find("Crystals")->get<MeshRenderer>()->material()->color();
    }
    void fellAll(const ActorList& team) {
        for (const Ref<IController>& each : ActorList(team))
            await("A hero's fall", [each] {
                if (each->CanInterAct()) strike(*each, deadly);
                return each->IsDead();
            });
    }
    void leaveResult() {
        await("The result", [] { return isShown("Continue") || isShown("Leave"); });
        tap("SkipArea");
    }
    void awaitWindow(std::string_view name) {
        await(name, [name] { return isShown(name); });
        rest();
    }
    Value newestLog(std::string_view mode) { return server.ledger()[mode]["log"].list()[0]; }
};

TEST_F(RealmFight, BlowsOnARuneMoveTheBarAndTheLeaderScoresByItsThreshold) {
    attackMineInPeace();
    const Ref<IController> rival = actors().EnemyTeam()[0];
    const int health = actors().Mines()[0]->CharAttr()->MaxHP();
    for (const auto& [striker, damage, occupation] :
         List<std::tuple<Ref<IController>, int, int>>{{hero(), 1, 1},
                                                      {rival, 1, 0},
                                                      {nullptr, health / 2, -50},
                                                      {hero(), INT32_MAX, 100},
                                                      {rival, INT32_MAX, -100}}) {
        strikeRune(striker, damage);
        EXPECT_EQ(rules().occupyValue, occupation) << damage;
    }

    for (const auto& [occupation, points] : {std::pair{29, 0}, {30, 1}, {59, 1}, {60, 2}}) {
        rules().ChangeOccupyValue(occupation - rules().occupyValue);
        runFor(2);
        const int before = rules().playerScore.reached;
        runFor(4);
        EXPECT_NEAR(rules().playerScore.reached - before, 4 * points, points) << occupation;
        EXPECT_EQ(rules().CalculateScore(), points);
    }
    EXPECT_GT(runeColor().b, runeColor().r);
    screenshot("MineFightBlue");

    // The bar needs two seconds from there to its end, and three for the way back, at the top rate.
    strikeRune(hero(), INT32_MAX);
    runFor(1.9f);
    EXPECT_LT(rules().displayRate, 1);
    const int before = rules().playerScore.reached;
    runFor(4);
    EXPECT_NEAR(rules().playerScore.reached - before, 9, 3);
    EXPECT_EQ(rules().occupyValue, 0);
    EXPECT_EQ(rules().CalculateScore(), 0);
    EXPECT_EQ(rules().playerScore.shown, rules().playerScore.reached);
    EXPECT_EQ(rules().enemyScore.reached, 0);
}

TEST_F(RealmFight, AHundredPointsWinTheMine) {
    attackMineInPeace();
    const std::int64_t loser = player.mineManager->m_MineWorld[1]->m_iOwnerID;
    await("The verdict", [] { return strikeRune(hero(), deadly), isDecided(); }, 90);
    EXPECT_EQ(rules().playerScore.reached, 100);
    runFor(3.5f);
    screenshot("MineFightWon");
    leaveResult();
    awaitWindow("UIArena");
    EXPECT_TRUE(player.mineManager->m_MineWorld[1]->IsOwn());
    EXPECT_EQ(player.mineManager->m_MineWorldHeroUse.size(), 3);
    EXPECT_EQ(newestLog("mines")["Win"], true);
    EXPECT_EQ((*parseJson(server.order(concat("ledger ", loser))))["mines"]["log"].list()[0]["Win"], false);
    expectQuestsInStep();
}

TEST_F(RealmFight, TheFallOfAHeroIsAnnounced) {
    attackMineInPeace();
    fellAll({actors().EnemyTeam()[0]});
    await("The announcer", [] { return isHeard("ARAM_EnemyHasSlain"); }, 3);
}

TEST_F(RealmFight, NoRevivalIsCountedDownAfterTheVerdict) {
    attackMineInPeace();
    fellAll({hero()});
    await("The countdown", [] { return isHeard("Voice_Count"); }, 3);
    rules().playerScore.reached = rules().playerScore.shown = 100;
    await("The verdict", isDecided, 3);
    await("The last number's end", [] { return !isHeard("Voice_Count"); }, 1);
    await("A voice", [] { return isHeard("Voice_Count") || isHeard("ARAM_Victory"); }, 10);
    EXPECT_FALSE(isHeard("Voice_Count"));
}

TEST_F(RealmFight, ATieAtAHundredAndTheEndOfTimeAreDefeats) {
    for (const bool isTie : {true, false}) {
        attackMineInPeace();
        rules().playerScore.reached = rules().playerScore.shown = isTie ? 100 : 99;
        rules().enemyScore.reached = rules().enemyScore.shown = isTie ? 100 : 0;
        await(
            "The battle's end", [] { return !ZephMainController::Instance() || (actors().SetAIEnable(false), false); },
            200);
        leaveResult();
        awaitWindow("UIArena");
        EXPECT_EQ(newestLog("mines")["Win"], false);
        EXPECT_FALSE(player.mineManager->m_MineWorld[1]->IsOwn());
        EXPECT_THAT(player.mineManager->m_MineWorldHeroUse, IsEmpty());
    }
    EXPECT_EQ(server.requests("mine/setchallengeresult").size(), 2);
}

TEST_F(RealmFight, HeroesWhoPlayByThemselvesBeatAWeakerTeamInTime) {
    List<std::string> orders{"offer-mine 22"};
    for (const int hero : {10101, 10201, 10301})
        for (const char* growth : {"rank 8", "star 10"}) orders.add(concat("set heroes.", hero, '.', growth));
    prepare(orders);
    enterLobby();
    attackMine();
    playByItself();
    await("The verdict", isDecided, 200);
    EXPECT_EQ(rules().eResult(), FightingBehavior::Manager::EResult::Win);
}

TEST_F(RealmFight, TheWinnerOfAPlaceChoosesItsDefenders) {
    attackPlace();
    EXPECT_EQ(Preferences::text("FightNationalWars"), "1");
    fellAll(actors().EnemyTeam());
    leaveResult();
    awaitWindow("Countdown/Time");
    screenshot("WarDefenders");
    sendTheTeam();
    awaitWindow("UINationalWars");
    EXPECT_TRUE(isShown("Flag2/sfx_CP_Loop_blue"));
    EXPECT_EQ(player.nationalWarsManager->placeHeroUse.size(), 3);
    EXPECT_EQ(newestLog("wars")["Win"], true);
    EXPECT_THAT(server.requests("mine/clearNationalWasChallengeResult"), IsEmpty());
    EXPECT_EQ(The<PlayerResources>().noUpdateNationalWarsStamina(), 9u);
    expectQuestsInStep();
}

TEST_F(RealmFight, TheAttackersStayWhenTheTimeToChooseRunsOut) {
    attackPlace();
    fellAll(actors().EnemyTeam());
    leaveResult();
    awaitWindow("Countdown/Time");
    awaitWindow("UINationalWars");
    EXPECT_TRUE(isShown("Flag2/sfx_CP_Loop_blue"));
    EXPECT_EQ(player.nationalWarsManager->placeHeroUse.size(), 3);
}

TEST_F(RealmFight, TheLobbyClosesAWarsFightThatWasLostOrCutOff) {
    attackPlace();
    fellAll(actors().PlayerTeam());
    leaveResult();
    awaitWindow("UINationalWars");
    EXPECT_TRUE(isShown("Flag2/sfx_CP_Loop_red"));
    EXPECT_EQ(server.ledger()["wars"]["log"].list().size(), 1);

    back();
    attackPlace();
    killAndLogIn();
    EXPECT_TRUE(server.ledger()["wars"]["fight"].isMap());
    enterLobby();
    EXPECT_TRUE(server.ledger()["wars"]["fight"].isNone());
    EXPECT_EQ(server.ledger()["wars"]["log"].list().size(), 2);
    EXPECT_EQ(newestLog("wars")["Win"], false);
    enterLobby();
    EXPECT_EQ(server.requests("mine/clearNationalWasChallengeResult").size(), 2);
}

} // namespace
