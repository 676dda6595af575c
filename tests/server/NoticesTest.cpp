#include "tests/support/ServerTest.h"

namespace {

/// What everybody is told of a player.
class PlayerNotices : public ServerTest {
protected:
    PlayerNotices() {
        server.logIn();
        server.ask("player/createplayer");
        server.ask("player/rename", {{"name", "Ada"}});
    }
    ValueList notices() {
        const Value kept = (*parseJson(server.order("shared news")))["notices"];
        return kept.isList() ? kept.list() : ValueList();
    }
};

TEST_F(PlayerNotices, TellOfEveryHeroWhoCameByAWish) {
    for (const char* order : {"give 2 100000000", "seed 1"}) server.order(order);
    List<int> heroes;
    for (int wish = 0; wish < 20; ++wish) {
        const Value cards = server.ask("gacha/usegemgacha", {{"count", "10"}, {"state", "Normal"}});
        for (const Value& card : cards.list())
            if (card["State"] == "Hero")
                heroes.add(data.mItemTable.GetValue(*parseInt(card["Item"].text()), "Item_ExtentionValue", 0));
    }
    ASSERT_FALSE(heroes.empty());
    List<int> told;
    for (const Value& notice : notices()) told.add(valueAs<int>(notice["HeroID"]));
    EXPECT_EQ(told, heroes);
}

TEST_F(PlayerNotices, TellOfARiseToOneOfTheBestRanksOnly) {
    for (const char* order : {"populate", "veteran"}) server.order(order);
    const auto winAFight = [this] {
        const Value opponent = server.ask("arena/init")["data"].list()[0]["opponentID"];
        server.ask("arena/enterpvp", {{"oppID", opponent}});
        server.ask("arena/clearpvp", {{"oppID", opponent}, {"win", 1}, {"RevengeTime", ""}});
        server.order("set arena.waitEnd 0");
    };
    winAFight();
    EXPECT_THAT(notices(), IsEmpty());
    server.order("share arena ladder [900001,900002,1,900003]");
    winAFight();
    ASSERT_EQ(notices().size(), 1);
    EXPECT_THAT(notices()[0]["Name"].text(), testing::StartsWith("Ada:"));
    EXPECT_EQ(notices()[0]["TypeID"], server.ask("arena/init")["rank"]);
}

} // namespace
