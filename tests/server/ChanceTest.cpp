/*
 * Draws from the server many times over and holds the outcome against what the game's tables and
 * rules promise. The fixture makes a player with plenty of money and seeds the server once, before
 * the first draw. The tests then count what comes out: wishes against their weights, prize rings
 * by their first and last cards, chests by kind and content.
 */
#include "game/rules/LotteryRules.h"
#include "tests/support/ServerTest.h"

namespace {

/// What the server decides by chance, for a player who can pay for much of it.
class Chance : public ServerTest {
protected:
    Chance() {
        server.logIn();
        server.ask("player/createplayer", {{"name", ""}});
        for (const char* order : {"veteran", "give 1 100000000", "give 2 100000000", "seed 1"}) server.order(order);
    }
};

TEST_F(Chance, WishesFollowTheWeightsOfTheirList) {
    constexpr int coinWishes = 9001, times = 100;
    Dictionary<std::string, int> drawn;
    for (int i = 0; i < times; ++i) {
        const Value reply = server.ask("gacha/usenormalgacha", {{"count", "10"}, {"state", "Normal"}});
        for (const Value& card : reply.list()) ++drawn[card["Item"].text()];
    }

    const List<TableRow> cards = data.mTreasureListTable.GetDataList(coinWishes);
    float totalWeight = 0;
    for (const TableRow& card : cards) totalWeight += card.Get("DropWeight", 0.f);
    for (const TableRow& card : cards) {
        // The tenth card comes from another list, which has none of the common ones.
        const float expected = 9 * times * card.Get("DropWeight", 0.f) / totalWeight;
        const std::string item = card.Get("Drop_ItemID", "");
        // A weight of 30 in a total of 300 would give 900 * 30 / 300 = 90, give or take 4 *
        // sqrt(90), about 38. Lighter cards are left out, as the tenth draws may add to them.
        if (card.Get("DropWeight", 0) >= 30) EXPECT_NEAR(drawn[item], expected, 4 * std::sqrt(expected)) << item;
    }
}

TEST_F(Chance, ASetOfPrizesNeverEndsWithACardThatMultipliesTheNext) {
    // The shop arrives as JSON text inside the reply, hence the second parse.
    const auto read = [](const Value& reply) { return *parseJson(reply["shop2"].text()); };
    const Value first = read(server.ask("blackshop/getBlackShop"));
    const ValueMap refresh{{"refreshtime", concat(first["lastupdatetime"].integer())}};
    Dictionary<std::string, int> firstPrizes;
    for (int i = 0; i < 60; ++i) {
        const Value ring = read(server.ask("blackshop/RefreshBlackShop", refresh));
        ASSERT_FALSE(LotteryRules::IsMultiplierCard(ring["itemID16"].text()));
        ++firstPrizes[ring["itemID1"].text()];
    }
    // Without differing first prizes, the check above might have looked at the same ring sixty
    // times.
    EXPECT_GT(firstPrizes.size(), 5);
}

TEST_F(Chance, EachBattleHasOneChestAndTheBetterOnesHoldItems) {
    constexpr int battles = 80, golden = 0, wooden = 3;
    std::array<int, 4> seen{};
    server.order("give 7 1000"); // stamina
    for (int i = 0; i < battles; ++i) {
        const Value plan = server.ask("fighting/enterinstance", {{"levelID", "100104"}})["instance"];
        server.ask("fighting/leaveinstance");
        int chests = 0;
        for (int kind = golden; kind <= wooden; ++kind) {
            const ValueList& content = plan["chestDrop"].list()[kind].list();
            if (content.empty()) continue;
            ++chests;
            ++seen[kind];
            const auto items =
                std::ranges::count_if(content, [](const Value& e) { return e["itemID"].text() != "100"; });
            // Entries of "100" don't count as items, so a wooden chest may hold nothing else.
            EXPECT_EQ(items, kind == wooden ? 0 : kind == golden ? 2 : 1);
        }
        EXPECT_EQ(chests, 1);
    }
    EXPECT_THAT(seen, testing::Each(testing::Gt(0)));
}

} // namespace
