/*
 * Plays whole battles in the client at one level and prints who won, how long it took and the
 * siege points. What to fight comes from the balance order: seeds, level, team, and whether it is
 * a league. The heroes are grown on the server first and loaded into the client, because both
 * sides are built from the player's own heroes. For each fight the teams go into the session, the
 * level is entered by the path its battle type needs, and the outcome is polled until there is one
 * or the time runs out. The session outlives a fight, so each fight sets its teams anew.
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

/// Fights heroes against heroes, in the arena or a siege, and prints a line for each fight. Either a team meets its own
/// twins, or each seed draws two teams from all heroes, who fight once on either side.
class Duel : public BattleTest {
protected:
    void growAsTold() {
        // Without a league heroIDs may stay empty, since only the league draws from it.
        if (order["grown"].map().empty() && !isLeague) return;
        for (const int heroID : data.mHeroTable.GetIDList()) {
            // Keeps the rows that are their own main hero; a row without a main ID yields 0 and is
            // passed over too.
            if (data.mHeroTable.GetValue(heroID, "HeroDataMainID", 0) != heroID) continue;
            // The item follows from the hero's ID by whole division: 10201 / 100 is 102, less 100
            // is 2, so 700002 is given.
            if (!player.Heros->GetHero(heroID)) server.order(concat("give ", 700000 + heroID / 100 - 100));
            for (const auto& [member, value] : order["grown"].map())
                server.order(concat("set heroes.", heroID, ".", member, " ", toJson(value)));
            heroIDs.add(heroID);
        }
        // The orders above changed the server's account only, and enlist() reads the client's
        // heroes.
        reload();
        enterLobby();
    }

    void fightAll() {
        for (const Value& seed : order["seeds"].list()) {
            const int number = valueAs<int>(seed);
            if (!isLeague) {
                fight(number, toldTeam, toldTeam);
                continue;
            }
            // Each seed starts from the full list, so its teams don't depend on the seeds before
            // it.
            List<int> left = heroIDs, some, others;
            Random chance(number);
            // Heroes are drawn without putting them back, so none is on both sides. The told team
            // gives only the size here: three a side need at least six heroes.
            while (others.size() < toldTeam.size()) {
                some.add(left.removeAt(chance.range(0, left.size())));
                others.add(left.removeAt(chance.range(0, left.size())));
            }
            fight(number, some, others);
            fight(number, others, some);
        }
    }

private:
    // Both lists must name heroes that the player owns, as each opponent is a copy of the player's
    // hero. The twin is an object of its own, so the same hero can stand on both sides.
    void enlist(const List<int>& ours, const List<int>& theirs) {
        const int teamID = data.mLevelTable.GetValue(level, "Team", 2);
        const Ref<HeroGroup> group = player.HeroTeam->m_GroupList[teamID] = make<HeroGroup>();
        for (int slot = 0; slot < ours.size(); ++slot) group->m_Group[slot].m_iID = ours[slot];
        // The twins of the last fight would otherwise join these.
        session.PVPOpponentTeam.clear();
        for (const int heroID : theirs) {
            const Ref<Hero> original = player.Heros->GetHero(heroID), twin = make<Hero>(original->ToData());
            twin->SetOutside(original->Outside());
            session.PVPOpponentTeam.add(twin);
        }
        session.teamGroupID = teamID;
    }

    // Relies on enlist() for the opponents and the team's group. Each branch waits for its loading
    // by itself, and only then does the battle begin.
    void enterBattle() {
        if (BattleInfo::getLevelBattleType(level) == Game::BattleType::PVP) {
            session.BeginMode(level, session.teamGroupID);
            session.IsPVP = true;
            BattleInfo::ToFightingScene();
            awaitLoadingPage();
        } else if (BattleInfo::getLevelBattleType(level) == Game::BattleType::ARAM) {
            session.EnterARAM(level);
            awaitLoadingPage();
        } else {
            // The story opens one siege after the other, has opponents of its own, and judges the team's power.
            server.order(concat("set stages.", level - 1, ".Clear 1"));
            // A header without rows leaves the level no opponents of its own, and the single rows
            // below leave no power a rate other than 100.
            setTable(data.mAramEnemyHeroTable, "LevelID, HeroID, MonsterID");
            setTable(data.mPCTeamPower, "Power, AtkRate, DefRate\n0, 100, 100");
            setTable(data.mlevelPower, "Power, Rate, Color\n-999999, 100, FFFFFF");
            load(level);
        }
        begin();
    }

    /// How it has ended, once it has.
    std::optional<EResult> outcome() {
        // Outside a siege the fallen decide. The enemies are asked about first, so a fight in
        // which both sides are dead counts as won.
        if (!battle().ARAMInstance) {
            if (battle().IsAllEnemyPlayersDead()) return EResult::Win;
            return battle().IsAllPlayersDead() ? std::optional(EResult::Lose) : std::nullopt;
        }
        // Only the player can choose a boon; the other side draws its own.
        if (battle().ARAMInstance->isChooseingBuff && isShown("skillButtonA")) play("tap skillButtonA\nwait 1.5");
        const EResult result = battle().ARAMInstance->eResult();
        return result == EResult::None ? std::nullopt : std::optional(result);
    }

    void fight(int seed, const List<int>& ours, const List<int>& theirs) {
        constexpr float overtimeSeconds = 60;
        server.order(concat("seed ", seed));
        // Client and server each draw their own numbers, so both are seeded before anything of the
        // fight is set up.
        Random::shared() = Random(seed);
        enlist(ours, theirs);
        enterBattle();
        battle().SetAutoAIEnable(ZephMainController::EAutoAIEnable::AutoBtn, true);
        const double start = Clocks::real();
        std::optional<EResult> result;
        // With a limit of 180 seconds, 240 are waited for. A fight that is still open then has no
        // result, so its row says won false and stuck true, and isn't a defeat.
        const bool hasEnded =
            runUntil([&] { return (result = outcome()).has_value(); }, battle().manager->timeLimit + overtimeSeconds);
        const Ref<FightingBehavior::ARAM> siege = battle().ARAMInstance;
        printRow("fight", {{"seed", seed},
                           {"ours", Value::listOf(ours)},
                           {"theirs", Value::listOf(theirs)},
                           {"won", result == EResult::Win},
                           {"stuck", !hasEnded},
                           {"seconds", truncateToInt(Clocks::real() - start)},
                           {"points", siege ? siege->pcScore : 0},
                           {"lost", siege ? siege->enemyScore : 0}});
        session.ToOtherScene(Main::LobbyScene);
        awaitScene(Main::LobbyScene);
    }

    // Must stay above the members below, which are initialised from it in the order of
    // declaration.
    const Value order = balanceOrder();
    const bool isLeague = order["league"].flag();
    const int level = valueAs<int>(order["level"]);
    const List<int> toldTeam = [this] {
        List<int> ids;
        for (const Value& heroID : order["team"].list()) ids.add(valueAs<int>(heroID));
        return ids;
    }();
    List<int> heroIDs;
    BattleInfo& session = *BattleInfo::Instance();
};

TEST_F(Duel, Fights) {
    growAsTold();
    fightAll();
}

} // namespace
