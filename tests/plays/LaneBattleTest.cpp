#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/contents/traps/TrapController.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/aram/HUDARAMInfo.h"
#include "game/battle/hud/pages/HUDControllPage.h"
#include "game/battle/hud/panels/HUDLevelInfo.h"
#include "game/battle/session/rules/ARAM.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/HeroGroup.h"
#include "game/model/heroes/HeroGroupList.h"
#include "game/model/pvp/AramManger.h"
#include "game/model/pvp/AramMatch.h"
#include "game/ui/framework/routing/UIWindowType.h"
#include "tests/support/BattleTest.h"

namespace {

using EResult = FightingBehavior::Manager::EResult;

class LaneBattle : public BattleTest {
protected:
    void visit(const List<std::string>& orders = {"populate", "veteran", "guild 1001"}) {
        prepare(orders);
        enterLobby();
    }

    /// From the mode's own window, with the first heroes on offer.
    void searchFrom(UIWindowType lobby, const List<std::string>& cells, int battleSeconds = 0) {
        CUIManager::ShowWindowByType(lobby);
        play("until Choice0\nwait 0.5");
        tap("Choice0");
        for (const std::string& cell : cells) tap(cell);
        tap(lobby == UIWindowType::AramGuild ? "ARAMGuildButton" : "ARAMButton");
        if (isShown("WindowDialog")) confirm();
        play("tap _Enter_Fight_Btn");
        awaitLoadingPage();
        if (battleSeconds > 0) rules().timeLimit = battleSeconds;
        begin();
    }
    void enterRanked() { searchFrom(UIWindowType::AramRank, {"Row0/Cell0/Head", "Row0/Cell1/Head"}); }

    static FightingBehavior::ARAM& rules() { return *battle().ARAMInstance; }
    static ICtrlManager& actors() { return *battle().iCtrlManager; }
    /// The towers of a side that can be hit, or its nexus.
    static ActorList exposed(CampType side) {
        ActorList buildings = actors().CanBeAttackTrap();
        for (const Ref<IController>& nexus : actors().DObjects()) buildings.add(nexus);
        buildings.removeIf(
            [side](const auto& each) { return each->Camp() != side || !each->CanInterAct() || each->IsDead(); });
        return buildings;
    }
    void fell(const Ref<IController>& victim) {
        await("A fall", [victim] {
            makeMortal(*victim);
            InterActiveInfo blow{.m_Type = InterActType::HIT, .m_iDamage = 100'000'000};
            blow.m_Activer = victim->Camp() == CampType::EnemyCamp ? actors().PCTeam[0] : actors().EnemyTeam()[0];
            if (victim->CanInterAct()) victim->InterAct(blow);
            // Some heroes rise once.
            const bool isHero = actors().EnemyTeam().contains(victim) || actors().PCTeam.contains(victim);
            return isHero ? victim->IsDead() : victim->CharAttr()->HP() < 1;
        });
    }
    /// Answers how many buildings were exposed before each fall.
    List<int> raze(CampType side) {
        List<int> counts;
        for (ActorList open; rules().eResult() == EResult::None && !(open = exposed(side)).empty(); fell(open[0]))
            counts.add(open.size());
        return counts;
    }
    void awaitResult() {
        await("The result", [] { return isShown("UIARAMResult"); });
        // A loss within the first minutes pays nothing.
        if (session.pvptype == BattleInfo::PVPtype::win) {
            await("Its reward", [] { return isShown("ItemRewardDialog"); });
            play("wait 1\ntap ItemRewardDialog/OKBtn");
        }
        play("wait 1");
    }
    void leaveResult() {
        play("key enter");
        await("The town", [] { return isShown("UILobby"); });
        settle();
    }
    std::int64_t points(std::string_view mode) { return server.ledger()["lanes"][mode]["points"].integer(); }

    BattleInfo& session = *BattleInfo::Instance();
};

TEST_F(LaneBattle, ARankedWinByTheNexusIsBookedAsItWasFought) {
    visit();
    enterRanked();
    const Ref<IController> victim = actors().EnemyTeam()[0];
    fell(victim);
    EXPECT_EQ(rules().pcScore, 8);
    await("The revival", [victim] { return !victim->IsDead(); }, 8);

    fell(exposed(CampType::EnemyCamp)[0]);
    await("The bright call", [] { return isHeard("ARAM_EnDestroyed"); }, 3);
    await("The offer", [] { return isShown("skillButtonA"); }, 2);
    play("tap skillButtonA\nwait 1.5");
    EXPECT_FALSE(rules().isChooseingBuff);
    EXPECT_THAT(raze(CampType::EnemyCamp), testing::Each(1));
    EXPECT_EQ(rules().eResult(), EResult::Win);
    const int score = rules().pcScore;

    awaitResult();
    EXPECT_EQ(textOf("m_LeftResult/m_Score"), concat(score));
    EXPECT_EQ(textOf("m_LeftResult/Rows/Row0/m_KillCount"), "1");
    EXPECT_EQ(textOf("m_RightResult/Rows/Row0/m_DeadCount"), "1");
    EXPECT_EQ(textOf("Change"), concat("+", points("ranked")));
    EXPECT_EQ(ThePlayer().aramManger->aramRankHeroDict.size(), 2);
    leaveResult();
    expectInStepWithLedger();
    expectQuestsInStep();
}

TEST_F(LaneBattle, InTheGuildsLanesAllGuardsMustFallBeforeTheNexus) {
    visit();
    searchFrom(UIWindowType::AramGuild, {"Row0/Cell0/Head"});
    // The map's inner towers become the guards, of which the first outer tower to fall opens both.
    for (const Ref<IController>& tower : actors().CanBeAttackTrap())
        if (tower->Camp() == CampType::PcCamp) ++tower.as<TrapController>()->canBeAttackIndex;
    fell(exposed(CampType::EnemyCamp)[0]);
    EXPECT_EQ(exposed(CampType::EnemyCamp).size(), 2) << "Only the next of that lane.";
    EXPECT_THAT(raze(CampType::PcCamp), ElementsAre(2, 3, 2, 1, 1));
    EXPECT_EQ(rules().eResult(), EResult::Lose);
    awaitResult();
    EXPECT_TRUE(isShown("m_LeftResult/m_Defeat"));
    EXPECT_EQ(server.ledger()["lanes"]["guild"]["log"].list()[0]["win"], false);
}

TEST_F(LaneBattle, KillsAndStreaksAreAnnounced) {
    visit();
    enterRanked();
    battle().DisableAllAI();
    const HUDARAMInfo& panel = *battle().GameUI->m_ctrl->HUD_LevelInfo->HUD_ARAM;
    const auto notices = [&panel] {
        std::string shown;
        for (const Ref<Panel>& line : {panel.killLabelPanel, panel.secondKillLabelPanel, panel.resumPanel})
            if (line->isShown()) shown += line->object().find("Text")->get<Label>()->text();
        return shown;
    };
    const auto awaitNotice = [&](std::string_view words) {
        await(words, [&] { return notices().find(words) != std::string::npos; }, 8);
    };
    const ActorList rivals = actors().EnemyTeam();
    fell(rivals[0]);
    awaitNotice("has defeated");
    fell(rivals[1]);
    awaitNotice("Double kill");
    awaitNotice("wiped out");
    await("The revivals", [&] { return !rivals[0]->IsDead() && !rivals[1]->IsDead(); });
    // The notice of a single kill replaces that of its streak; a double kill joins it.
    for (const Ref<IController>& rival : rivals) fell(rival);
    awaitNotice("Unstoppable");
}

TEST_F(LaneBattle, LeavingIsALossThatIsBookedOnceWithTheRevivalsThatWereBought) {
    visit({"populate", "veteran", "set lanes.ranked.points 100", "give 520006 2"});
    const int feathers = ThePlayer().GetItemAmountByID("520006");
    enterRanked();
    fell(actors().PCTeam[0]);
    play("until HUD_Quick_Resume(Clone)/Plate\nwait 1\ntap HUD_Quick_Resume(Clone)/Plate");
    EXPECT_FALSE(actors().PCTeam[0]->IsDead());

    server.order("cut arena/clearAram");
    rules().LeaveInstanceToServer(true, false);
    await("The offer to reconnect", [] { return !dialogTexts().empty(); });
    confirm();
    awaitResult();
    EXPECT_EQ(textOf("Change"), "-10");
    EXPECT_EQ(points("ranked"), 90);
    EXPECT_EQ(ThePlayer().GetItemAmountByID("520006"), feathers - 1);
    expectInStepWithLedger();
}

TEST_F(LaneBattle, OnEqualPointsTheDamageDecidesAndTheBattleEndsEvenWithoutANexus) {
    visit();
    searchFrom(UIWindowType::AramRank, {"Row0/Cell0/Head"}, 20);
    rules().arenaScoreTables.clear();
    rules().RecordDamage(actors().EnemyTeam()[0], actors().PCTeam[0], 1'000'000);
    for (const Ref<IController>& nexus : ActorList(actors().DObjects())) actors().RemoveController(nexus);
    await("The end of time", [] { return rules().eResult() != EResult::None; });
    EXPECT_EQ(rules().eResult(), EResult::Lose);
    awaitResult();
}

TEST_F(LaneBattle, AStoryLevelIsWonOnPointsWhenTheTimeIsUp) {
    visit();
    CUIManager::ShowWindowByType(UIWindowType::Aram);
    settle();
    tap("StoryCard0");
    for (const char* choice : {"Row0/Cell0/Head", "Tabs/Hire", "Row0/Offer0"}) tap(choice);
    play("tap ARAMButton");
    awaitLoadingPage();
    EXPECT_EQ(textOf("Ours/Card1/Lb_PlayerName"), TheGuild().FindMemberName(session.MercenaryAccountID));
    rules().timeLimit = 20;
    begin();
    fell(actors().EnemyTeam()[0]);
    await("The end of time", [] { return rules().eResult() != EResult::None; });
    EXPECT_EQ(session.aramresult, BattleInfo::AramEnding::Score);
    await("The result", [] { return isShown("UIARAMResult"); });
    play("wait 1");
    EXPECT_TRUE(isShown("m_LeftResult/Rows/Row0/m_Icon/LV"));
    EXPECT_FALSE(isShown("m_RightResult/Rows/Row0/m_Icon/LV")) << "Opponents with a monster's numbers have no level.";
    EXPECT_EQ(takeAlert(), Translations::text("SiegeRewardMailed"));
    leaveResult();
    EXPECT_EQ(ThePlayer().GetStageRecordData(600101, "Clear"), 1);
    EXPECT_THAT(toJson(server.ledger()["mail"]), HasSubstr(R"({"AttachmentID":"8","Amount":"100"})"));
    expectInStepWithLedger();
    expectQuestsInStep();
}

TEST_F(LaneBattle, ALastBlowThatLandsAsThePlayerPausesStillEndsAStoryLevel) {
    visit();
    load(600101, 1);
    begin();
    while (exposed(CampType::EnemyCamp)[0]->eICtrlType != EICtrlType::DObjects) fell(exposed(CampType::EnemyCamp)[0]);
    play("tap PauseBtn");
    fell(exposed(CampType::EnemyCamp)[0]);
    EXPECT_EQ(rules().eResult(), EResult::Win);
    await("The result", [] { return isShown("UIARAMResult"); });
}

TEST_F(LaneBattle, ABuffReachesItsGroupAndTheMinionsThatComeLater) {
    constexpr int armour = 7021101, revival = 7071101;
    visit();
    enterRanked();
    const auto armours = [] {
        const auto tower = [](CampType side) { return exposed(side)[0]; };
        List<float> values;
        for (const Ref<IController>& actor :
             {actors().PCTeam[0], actors().PCMonster()[0], tower(CampType::PcCamp), actors().EnemyTeam()[0],
              actors().Monster()[0], tower(CampType::EnemyCamp)})
            values.add(actor->CharAttr()->AR());
        return values;
    };
    await("Minions", [] { return !actors().PCMonster().empty() && !actors().Monster().empty(); });
    play("wait 0.2"); // the heroes' passives reach their minions, too
    // Hero, minion and tower of the player's side, then those of the enemy's.
    for (const auto& [target, reached] : {std::pair(1, "x-----"), std::pair(5, "-xx---"), std::pair(8, "-----x"),
                                          std::pair(6, "---x--"), std::pair(7, "----x-"), std::pair(14, "------")}) {
        const List<float> before = armours();
        rules().AddAramBuff(armour, target);
        play("wait 0.1");
        std::string raised;
        for (int i = 0; i < before.size(); ++i) raised += armours()[i] > before[i] ? 'x' : '-';
        EXPECT_EQ(raised, reached) << target;
    }
    const Ref<IController> veteran = actors().PCMonster()[0];
    const int count = actors().PCMonster().size();
    await("Another minion", [count] { return actors().PCMonster().size() > count; });
    play("wait 0.1");
    EXPECT_NEAR(actors().PCMonster().back()->CharAttr()->AR(), veteran->CharAttr()->AR(), 10);

    rules().AddAramBuff(revival, 6);
    EXPECT_EQ(std::pair(rules().pcResumeSkill, rules().enemyResumeSkill), std::pair(0, 1));
}

// Blows fill the ultra gauge of the player's heroes alone, so the rivals have a passive skill that makes up for it.
TEST_F(LaneBattle, RivalsChargeTheirUltraSkillsWhileTheyFight) {
    constexpr int charge = 70611012;
    const auto isCharging = [](const Ref<IController>& hero) { return hero->Influence()->CheckBuff(charge); };
    visit();
    enterRanked();
    await("A rival's blow", [&] { return std::ranges::any_of(actors().EnemyTeam(), isCharging); });
    EXPECT_TRUE(std::ranges::none_of(actors().PCTeam, isCharging));
}

// The only opponent is a twin of the account, and both sides play short battles by themselves until each has won.
TEST_F(LaneBattle, EqualTeamsBothWin) {
    constexpr int mostBattles = 10, battleSeconds = 90;
    server.order("veteran");
    logIn("second-device");
    visit({"veteran"});
    List<EResult> results;
    const auto haveBothWon = [&results] { return results.contains(EResult::Win) && results.contains(EResult::Lose); };
    while (results.size() < mostBattles && !haveBothWon()) {
        const AramMatch match{.heroIDs = {10101 + 100 * results.size()}};
        const auto mirror = [this, match](const CJsonValue&) {
            const Ref<HeroGroup> team = ThePlayer().HeroTeam->m_GroupList[match.TeamIndex()] = make<HeroGroup>();
            for (int slot = 0; slot < session.PVPOpponentTeam.size(); ++slot)
                team->m_Group[slot].m_iID = session.PVPOpponentTeam[slot]->m_iHeroID;
            match.EnterBattle();
        };
        match.Request({nullptr, mirror}, [] { FAIL(); });
        awaitLoadingPage();
        rules().timeLimit = battleSeconds;
        begin();
        play("wait 0.5");
        if (results.empty()) playByItself();
        for (int second = 0; second <= battleSeconds && rules().eResult() == EResult::None; ++second)
            play(rules().isChooseingBuff ? "tap skillButtonA\nwait 1.5" : "wait 1");
        results.add(rules().eResult());
        awaitResult();
        leaveResult();
    }
    EXPECT_TRUE(haveBothWon());
}

} // namespace
