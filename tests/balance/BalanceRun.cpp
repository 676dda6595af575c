#include "game/battle/characters/actors/IController.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/session/rules/Manager.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/special/ExpeditionManager.h"
#include "game/platform/Option.h"
#include "tests/balance/BalanceOrder.h"
#include "tests/balance/CarefulPlayer.h"

namespace {

/// Fights levels again and again by itself, and prints a line for each fight. tools/balance starts it, says in $BALANCE
/// what to fight with, and adds the lines up.
class Balance : public BattleTest {
protected:
    Balance() {
        for (const Value& heroID : order["team"].list()) team.add(valueAs<int>(heroID));
        server.order("taught");
        logIn("balance");
        if (order["given"].flag())
            for (const int heroID : team) server.order(concat("give ", cardOf(heroID)));
        if (const Value& percent = order["dodge"]; !percent.isNone()) setSetting("DefaultDodgeChance", percent.text());
    }

    /// The account goes on from one level to the next as if it had never fought them.
    void visitLevels() {
        CarefulPlayer careful(server, team);
        if (order["miser"].flag()) careful.stopSpending();
        for (const Value& visit : order["levels"].list()) {
            level = valueAs<int>(visit["level"]);
            careful.playUpTo(level, valueAs<int>(visit["player"]));
            careful.lineUpFor(level);
            const Value earned = server.ledger();
            growAsTold();
            openTheLevel();
            printTeam();
            for (const Value& seed : order["seeds"].list()) fight(valueAs<int>(seed));
            for (const char* part : {"profile", "heroes", "stages", "today"})
                server.order(concat("set ", part, " ", toJson(earned[part])));
        }
    }

    /// Puts the members that the tool names, such as "level" and "rank", in place of what the heroes have grown.
    void growAsTold() {
        for (const int heroID : team)
            for (const auto& [member, value] : order["grown"].map())
                server.order(concat("set heroes.", heroID, ".", member, " ", toJson(value)));
    }

    /// It counts as won before: a first visit would begin with a talk, and might have lessons.
    void openTheLevel() {
        Option::Instance()->EnableFightingStory.Set(false);
        const TableRow row = data.mLevelTable.Row(level);
        for (const int won : {level, row.Get("OpenLevelSet", 0)})
            if (won != 0) server.order(concat("set stages.", won, R"( {"Clear": 1, "Rank": 3})"));
        const std::int64_t playerLevel = server.ledger()["profile"]["level"].integer();
        server.order(concat("set profile.level ", std::max<std::int64_t>(playerLevel, row.Get("TeamLevel", 0))));
        server.order("set today.stages {}"); // or its plays may be used up
        // The expedition and the endless dungeon let in only who stands before that very level.
        server.order(concat("set profile.expeditionRecord ", row.Get("LevelOrder", 1) - 1));
        for (const int floor : data.mEndlessLevelTable.GetIDList())
            if (data.mEndlessLevelTable.GetValue(floor, "LevelID", 0) == level)
                server.order(concat("set profile.EndlessLevel ", floor - 1));
        reload();
        enterLobby();
        player.expeditionManager->LoadExpedition({});
        settle();
    }

    void fight(int seed) {
        constexpr float longestSeconds = 600;
        server.order(concat("seed ", seed));
        server.order("give 7 20");
        server.order("set expedition {}"); // or the team would rest
        Random::shared() = Random(seed);
        load(level);
        begin();
        if (battle().GameMode(Game::BattleType::WorldBoss)) makeBossOutlastUs();
        battle().SetAutoAIEnable(ZephMainController::EAutoAIEnable::AutoBtn, true);
        const double start = Clocks::real();
        const ActorList& heroes = battle().iCtrlManager->PlayerTeam();
        FightingBehavior::Manager& rules = *FightingBehavior::Manager::Instance();
        using enum FightingBehavior::Manager::EResult;
        bool isWon = false;
        rules.OnFinalShowHandle = {&rules, [&isWon] { isWon = true; }};
        const bool isOver =
            runUntil([&] { return isWon || rules.eResult() != None || battle().IsAllPlayersDead(); }, longestSeconds);

        std::int64_t health = 0, mostHealth = 0, fallen = 0;
        for (const Ref<IController>& hero : heroes) {
            health += std::max(hero->CharAttr()->HP(), 0);
            mostHealth += hero->CharAttr()->MaxHP();
            fallen += hero->IsDead();
        }
        printRow("fight", {{"level", level},
                           {"seed", seed},
                           {"won", isWon || rules.eResult() == Win},
                           {"stuck", !isOver},
                           {"seconds", truncateToInt(Clocks::real() - start)},
                           {"health", 100 * health / std::max<std::int64_t>(mostHealth, 1)},
                           {"fallen", fallen},
                           {"dealt", battle().Boss ? mostBossHealth - battle().Boss->CharAttr()->HP() : 0}});
        BattleInfo::Instance()->ToOtherScene(Main::LobbyScene);
        awaitScene(Main::LobbyScene);
    }

    /// All players together wear it down, and a battle with it ends when the team has fallen.
    void makeBossOutlastUs() {
        await("The boss", [] { return battle().Boss != nullptr; });
        battle().Boss->CharAttr()->m_oriIntAttr.SetValue(Game::CharIntAttrType::MaxHP, mostBossHealth);
        battle().Boss->SetHP(mostBossHealth);
    }

    void printTeam() {
        ValueList members;
        for (const int heroID : team)
            if (const Ref<Hero> hero = player.Heros->GetHero(heroID)) {
                hero->RefreshPower();
                members.add(ValueMap{{"hero", heroID},
                                     {"level", hero->m_iLevel},
                                     {"rank", hero->m_iRank},
                                     {"star", hero->m_iStar},
                                     {"skills", Value::listOf(hero->m_iSkillLevel)},
                                     {"power", hero->Power()},
                                     {"parts", hero->ToData()["parts"]}});
            }
        printRow("team", {{"level", level},
                          {"player", player.Level()},
                          {"coins", player.Coin()},
                          {"asked", data.mLevelTable.GetValue(level, "LevelCharPower", 0)},
                          {"members", members}});
    }

    static constexpr int mostBossHealth = 10'000'000;

    const Value order = balanceOrder();
    int level = 0;
    List<int> team;

private:
    static int cardOf(int heroID) { return 700000 + heroID / 100 - 100; }
};

TEST_F(Balance, Fights) { visitLevels(); }

} // namespace
