/*
 * Fights the siege level of the balance order once for each seed in it, and prints a row of
 * results per fight. A fight seeds the random numbers, fills both sides from one list of heroes,
 * enters the level by one of two ways, lets the automatic play finish it and goes back to the
 * lobby, where the next one starts. The steps hand over through the shared session, so the sides
 * must be set up before the level is entered.
 */
#include "game/battle/session/rules/ARAM.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/heroes/HeroGroup.h"
#include "game/model/heroes/HeroGroupList.h"
#include "tests/balance/BalanceOrder.h"

namespace {

using EResult = FightingBehavior::Manager::EResult;

/// Fights a siege again and again, a veteran's team against its own twins, and prints a line for each fight.
class Siege : public BattleTest {
protected:
    // The opponents' list counts the places for both sides: its size is the next free place in our
    // group, so the hero is entered there before the twin is added. A twin is a new Hero made from
    // the data of the player's own, which must therefore be in the album.
    void enlist() {
        const int teamID = data.mLevelTable.GetValue(level, "Team", 0);
        const Ref<HeroGroup> ours = player.HeroTeam->m_GroupList[teamID] = make<HeroGroup>();
        session.PVPOpponentTeam.clear();
        for (const Value& member : order["team"].list()) {
            const int heroID = valueAs<int>(member);
            ours->m_Group[session.PVPOpponentTeam.size()].m_iID = heroID;
            session.PVPOpponentTeam.add(make<Hero>(player.Heros->GetHero(heroID)->ToData()));
        }
        session.teamGroupID = teamID;
    }

    void enterSiege() {
        if (BattleInfo::getLevelBattleType(level) == Game::BattleType::ARAM) {
            session.EnterARAM(level);
            awaitLoadingPage();
        } else {
            // The story opens one siege after the other, has opponents of its own, and judges the team's power.
            server.order(concat("set stages.", level - 1, ".Clear 1"));
            // Only the heading is left, so no row names opponents in place of the twins.
            setTable(data.mAramEnemyHeroTable, "LevelID, HeroID, MonsterID");
            // With one row in each power table, there is nothing for a stronger or weaker team to
            // choose between.
            setTable(data.mPCTeamPower, "Power, AtkRate, DefRate\n0, 100, 100");
            setTable(data.mlevelPower, "Power, Rate, Color\n-999999, 100, FFFFFF");
            load(level);
        }
        begin();
    }

    void fight(int seed) {
        constexpr float overtimeSeconds = 60;
        // The order seeds the server and the next line this side's generator. Both come before the
        // teams are set up and the level is entered, so that draws made on the way repeat too.
        server.order(concat("seed ", seed));
        Random::shared() = Random(seed);
        enlist();
        enterSiege();
        battle().SetAutoAIEnable(ZephMainController::EAutoAIEnable::AutoBtn, true);
        const FightingBehavior::ARAM& rules = *battle().ARAMInstance;
        const double start = Clocks::real();
        // Besides answering, this taps the first boon when a choice is open; otherwise the fight
        // would wait for a person.
        const auto isOver = [&] {
            // Only the player can choose a boon; the other side draws its own.
            if (rules.isChooseingBuff && isShown("skillButtonA")) play("tap skillButtonA\nwait 1.5");
            return rules.eResult() != EResult::None;
        };
        // With a limit of 180 seconds, a fight gets 240 before it counts as stuck. That is printed
        // and not asserted, so the other seeds are still fought.
        const bool hasEnded = runUntil(isOver, rules.timeLimit + overtimeSeconds);
        // The rules belong to the battle, so they are read before the scene is left. A stuck fight
        // has won as false too, as its result is still None.
        printRow("fight", {{"seed", seed},
                           {"won", rules.eResult() == EResult::Win},
                           {"stuck", !hasEnded},
                           {"seconds", truncateToInt(Clocks::real() - start)},
                           {"points", rules.pcScore},
                           {"lost", rules.enemyScore}});
        session.ToOtherScene(Main::LobbyScene);
        awaitScene(Main::LobbyScene);
    }

    // Stays above level, which is read from it: members are initialised in the order of their
    // declaration.
    const Value order = balanceOrder();
    const int level = valueAs<int>(order["level"]);
    BattleInfo& session = *BattleInfo::Instance();
};

TEST_F(Siege, Fights) {
    for (const Value& seed : order["seeds"].list()) fight(valueAs<int>(seed));
}

} // namespace
