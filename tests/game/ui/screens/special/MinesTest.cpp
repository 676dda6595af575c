#include "engine/widgets/Widgets.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/Item.h"
#include "game/model/special/MineManager.h"
#include "game/net/CJsonValue.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/special/mines/UIRunesWorldWar.h"
#include "game/ui/screens/special/mines/UIRunesWorldWarReward.h"
#include "game/ui/screens/special/mines/WorldMineSlot.h"
#include "tests/game/ui/screens/special/RealmTest.h"

namespace {

TEST(MineTerms, PowerShortensTheShiftAndTheYieldGrowsWithIt) {
    const MineTerms terms{.maxTime = 6000, .maxReduce = 2000, .reduceRate = 0.5f, .moneyRate = 0.25f};
    for (const auto& [power, seconds] : {std::pair{0, 6000}, {3, 5999}, {4000, 4000}, {90000, 4000}})
        EXPECT_EQ(terms.MiningSeconds(power), seconds) << power;
    EXPECT_EQ(terms.Coins(4000), 100000);
    for (const auto& [left, finds] : {std::pair{5000, 0}, {4000, 0}, {3001, 1}, {3000, 2}, {1, 7}, {0, 8}, {-9, 8}})
        EXPECT_EQ(terms.MinedOf(8, 4000, left), finds) << left;
}

class Mines : public RealmTest {
protected:
    using Goods = std::map<std::string, std::int64_t>;
    using State = WorldMineSlot::MineState;
    // One of each type that is nobody's home, and an inhabitant's
    static constexpr int freeRunes = 4, freeGold = 8, freeSpirit = 12, heldGold = 2;

    void openWorld(const List<int>& offer = {freeRunes, heldGold, freeSpirit}) {
        for (const int id : offer) server.order(concat("offer-mine ", id));
        openByType(UIWindowType::RuneFight);
    }
    void occupy(int slot) {
        tap(concat("Mine", slot, "/mineButton"));
        sendTheTeam();
    }
    List<State> states() {
        List<State> drawn;
        for (const auto& slot : shownObject("UIRunesWorldWar")->get<UIRunesWorldWar>()->worldMineObject)
            drawn.add(slot->state);
        return drawn;
    }

    /// What the first panel of the window with the yield shows.
    Goods promised(std::string_view picture = {}) {
        tap("topBtn1");
        if (!picture.empty()) screenshot(picture);
        Goods goods{{"1", *parseInt(textOf("Yield0/Coins/Amount"))}};
        for (const Ref<ItemSlot>& cell : shownObject("Yield0")->allBelow<ItemSlot>())
            goods[cell->m_item->ID] = cell->m_item->Amount;
        back();
        return goods;
    }
    Goods owned() {
        Goods goods{{"1", server.ledger()["money"]["coin"].integer()}};
        for (const auto& [id, amount] : CJsonValue::NamedIntegers(server.ledger()["bag"])) goods[id] = amount;
        return goods;
    }
    Goods gainedByTapping(std::string_view button) {
        Goods before = owned(), gains;
        tap(button);
        for (const auto& [id, amount] : owned())
            if (amount != before[id]) gains[id] = amount - before[id];
        runFor(2);
        tap("ItemRewardDialog/OKBtn");
        return gains;
    }

    MineManager& mines() { return *player.mineManager; }
};

TEST_F(Mines, TheOwnMineYieldsWhatItsWindowHasPromised) {
    openByType(UIWindowType::RuneGather);
    screenshot("MineIdle");
    EXPECT_EQ(promised(), Goods({{"1", 0}}));
    tap("SingleDoBtn");
    sendTheTeam();
    screenshot("MineAtWork");
    const MinePerson& mine = *mines().m_MinePerson;
    const int coins = Mine::Terms().Coins(mine.TeamPower());
    EXPECT_THAT(textOf("btnTimeLable"), testing::StartsWith("07 : "));
    EXPECT_GT(mines().GetHeroCD(10201), mine.m_iMineTime);

    server.skip(mine.m_iMineTime / 2);
    EXPECT_NEAR(promised("MineYield")["1"], coins / 2, 2);
    EXPECT_EQ(mine.MinedItems().size(), 4);
    tap("SingleDoBtn");
    EXPECT_THAT(server.requests("mine/endmineperson"), IsEmpty());
    EXPECT_EQ(server.ask("mine/endmineperson")["error_id"], 1012);

    server.skip(mine.m_iMineTime / 2 + 1);
    frame();
    EXPECT_TRUE(isShown("SingleState3"));
    screenshot("MineDone");
    const Goods promise = promised();
    EXPECT_EQ(promise.at("1"), coins);
    EXPECT_EQ(gainedByTapping("SingleDoBtn"), promise);
    EXPECT_EQ(textOf("SingleDoBtn"), text("UI320007"));
    EXPECT_EQ(server.ask("mine/endmineperson")["error_id"], 1012);
    expectQuestsInStep();
}

TEST_F(Mines, AShiftOutlastsALoginAndItsHeroesRest) {
    const auto start = [this](const ValueMap& heroes) { return server.ask("mine/usemineperson", heroes)["error_id"]; };
    EXPECT_EQ(start({}), 1012);
    EXPECT_EQ(start({{"heroID1", "10401"}}), 1012);
    EXPECT_EQ(start({{"heroID1", "10101"}, {"heroID2", "10101"}}), 1012);
    EXPECT_TRUE(start({{"heroID1", "0"}, {"heroID2", "10201"}}).isNone());
    EXPECT_EQ(start({{"heroID1", "10101"}}), 1012);

    reload();
    openByType(UIWindowType::RuneGather);
    EXPECT_TRUE(isShown("_HeroList/HeroIcon0") && !isShown("_HeroList/HeroIcon1"));
    EXPECT_EQ(mines().GetHeroCD(10101), 0);
    server.skip(8 * 3600);
    server.ask("mine/endmineperson");
    EXPECT_EQ(start({{"heroID1", "10201"}}), 1012);
    server.skip(mines().GetHeroCD(10201) + 10);
    EXPECT_TRUE(start({{"heroID1", "10201"}}).isNone());
}

TEST_F(Mines, AFreeMineOfTheWorldIsOccupiedAndCollected) {
    openWorld();
    EXPECT_THAT(states(), ElementsAre(State::eEmpty, State::eOther, State::eEmpty));
    occupy(0);
    screenshot("WorldMines");
    EXPECT_EQ(states()[0], State::eMy);
    EXPECT_EQ(mines().m_MineWorldHeroUse.size(), 3);
    EXPECT_EQ(server.ask("mine/getemptymineworld", {{"ID", freeSpirit}, {"heroID", "[10101]"}})["error_id"], 1012);
    EXPECT_EQ(server.ask("mine/endmineworld", {{"ID", freeRunes}})["error_id"], 1012);

    server.skip(8 * 3600);
    frame();
    EXPECT_EQ(states()[0], State::eEnd);
    server.order("refuse mine/endmineworld");
    tap("Mine0/mineButton");
    confirm();
    EXPECT_EQ(mines().m_MineWorldHeroUse.size(), 3);

    const Goods promise = promised();
    EXPECT_EQ(gainedByTapping("Mine0/mineButton"), promise);
    EXPECT_EQ(states()[0], State::eEmpty);
    EXPECT_THAT(mines().m_MineWorldHeroUse, IsEmpty());
    expectQuestsInStep();
}

TEST_F(Mines, TheRobbedKeepWhatTheyHadDugUpAndBothSidesHaveItInTheirLogs) {
    addRival({concat("offer-mine ", freeRunes)});
    openWorld();
    occupy(0);
    server.skip(mines().m_MineWorld[1]->m_iMineTime * 5 / 8);
    const Goods promise = promised();
    EXPECT_EQ(askAsRival("mine/challengemineworld", {{"ID", freeRunes}})["heroData"].list().size(), 3);
    askAsRival("mine/setchallengeresult", {{"ID", freeRunes}, {"Win", "1"}, {"heroID", team}});
    server.skip(3600);

    openWorld({});
    tap("refreshBtn");
    screenshot("WorldMinesRobbed");
    EXPECT_TRUE(isShown("Mine0/State2/state2RobLabel"));
    EXPECT_THAT(mines().m_MineWorldHeroUse, IsEmpty());
    Goods saved = promised("WorldMinesSaved");
    EXPECT_EQ(gainedByTapping("Mine0/mineButton"), saved);
    EXPECT_NEAR(std::exchange(saved["1"], promise.at("1")), promise.at("1"), 2);
    EXPECT_EQ(saved, promise);
    EXPECT_EQ(textOf("Mine0/State1/Owner/Name"), "Player2");
    EXPECT_EQ(server.ask("mine/getminereward", {{"index", "1"}})["error_id"], 1012);

    tap("topBtn2");
    screenshot("WorldMinesLog");
    EXPECT_EQ(textOf("UIRunesWorldLogSlot0/Opponent/Name"), "Player2");
    EXPECT_EQ(textOf("UIRunesWorldLogSlot0/whereLabel"), "Mine 4");
    EXPECT_FALSE(mines().m_MineLogList[0]->Win);
    const Value theirs = askAsRival("mine/getminelog").list()[0];
    EXPECT_EQ(List({theirs["OpponentName"], theirs["Win"]}), List<Value>({"Player1", true}));
}

TEST_F(Mines, WhoComesTooLateIsToldAndSeesTheNewHolder) {
    addRival({concat("offer-mine ", freeRunes), concat("offer-mine ", heldGold)});
    openWorld();
    askAsRival("mine/getemptymineworld", {{"ID", freeRunes}, {"heroID", team}});
    askAsRival("mine/challengemineworld", {{"ID", heldGold}});
    for (const auto& [slot, key] : {std::pair{0, "UI1040"}, {1, "UI1041"}}) {
        occupy(slot);
        EXPECT_THAT(dialogTexts(), ElementsAre(text(key)));
        confirm();
    }
    EXPECT_EQ(textOf("Mine0/State1/Owner/Name"), "Player2");
    EXPECT_EQ(server.ask("mine/setchallengeresult", {{"ID", heldGold}, {"Win", "1"}, {"heroID", team}})["error_id"],
              1040);

    server.order(R"(answer mine/challengemineworld {"OthreAttr": {}})");
    occupy(0);
    EXPECT_EQ(takeAlert(), text("LSBadReply"));
    EXPECT_TRUE(isShown("UIRunesWorldWar"));
    server.skip(601);
    EXPECT_TRUE(server.ask("mine/challengemineworld", {{"ID", heldGold}})["heroData"].isList());
}

TEST_F(Mines, LookingForOthersKeepsThePlayersOwnAndHasToRest) {
    openWorld();
    occupy(0);
    tap("refreshBtn");
    EXPECT_EQ(mines().m_MineWorld[1]->m_iID, freeRunes);
    EXPECT_NE(mines().m_MineWorld[2]->m_iID, heldGold);
    tap("refreshBtn");
    EXPECT_EQ(takeAlert(), text("UI320042"));
    EXPECT_EQ(server.requests("mine/mineworlddata").size(), 2);

    prepare({"give 700004", "give 700005"});
    for (const auto& [id, hero] : {std::pair{freeGold, "[10401]"}, {freeSpirit, "[10501]"}}) {
        server.order(concat("offer-mine ", id));
        server.ask("mine/getemptymineworld", {{"ID", id}, {"heroID", hero}});
    }
    openWorld({});
    EXPECT_THAT(states(), testing::Each(State::eMy));
    EXPECT_FALSE(isUsable("refreshBtn"));
    tap("topBtn3");
    screenshot("WorldMinesRules");
    EXPECT_TRUE(isShown("world") && !isShown("single"));
}

TEST_F(Mines, AnInhabitantWinsItsHomeBackFromAWeakerTeamAtHalfTime) {
    openWorld();
    server.ask("mine/challengemineworld", {{"ID", heldGold}});
    server.ask("mine/setchallengeresult", {{"ID", heldGold}, {"Win", "1"}, {"heroID", team}});
    openWorld({});
    const int coins = Mine::Terms().Coins(mines().m_MineWorld[2]->TeamPower());
    server.skip(24 * 3600);
    openWorld({});
    EXPECT_EQ(states()[1], State::eRobed);
    EXPECT_NEAR(mines().m_RobCoin[1], coins / 2, 1);
}

TEST_F(Mines, APanelGrowsByARowForEveryFiveKindsOfFind) {
    open<UIRunesWorldWarReward>()->initSingle();
    const Ref<MineYieldPanel> panel = shownObject("Yield0")->get<MineYieldPanel>();
    for (const auto& [kinds, height] : {std::pair{0, 168}, {5, 168}, {6, 292}, {11, 416}}) {
        MineYield yield;
        for (int i = 0; i < 2 * kinds; ++i) yield.finds.add(make<Item>(820101 + i / 2 % 4 * 100 + i / 8));
        EXPECT_EQ(panel->Show(yield), height) << kinds;
    }
}

} // namespace
