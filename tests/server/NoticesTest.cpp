#include "game/rules/NoticeKind.h"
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

TEST_F(PlayerNotices, TellOfEachKindOfLuck) {
    for (const char* order : {"populate", "calendar on", "set profile.level 40", "give 1 9000000", "give 2 90000",
                              "give 560001 99", "give 560002 99", "give 111003040000000000 3", "offer-mine 2"})
        server.order(order);
    server.order(R"(set relics.1 {"relicID":1,"itemID":810101,"level":1,"star":1,"levelBreak":true,"starBreak":true})");
    server.ask("fighting/enterinstance", {{"levelID", 100101}, {"accountID", 0}});
    server.order(R"(set battle.bossDrop [{"itemID":"121005030000000000","Amount":1},{"itemID":"560001","Amount":1}])");
    server.ask("mine/challengemineworld", {{"ID", 2}});

    struct Deed {
        NoticeKind kind;
        const char *action, *params, *item;
        int number;
    };
    const char* const materials = R"({"heroID":0,"index":3,"targetItemID":"111003040000000000",)"
                                  R"("materialItemID0":"111003040000000000","materialItemID1":"111003040000000000"})";
    const Deed deeds[]{
        {NoticeKind::Battle, "fighting/clearinstance", R"({"getRank":3,"getDrop":{"121005030000000000":1,"560001":1}})",
         "121005040000000000", 0},
        {NoticeKind::Relic, "relic/upgradeRelicRank", R"({"RelicID":1})", "810102", 0},
        {NoticeKind::Forged, "hero/useitemrankup", materials, "111003040000000000:111004050000000000", 0},
        {NoticeKind::GiftPack, "player/buy_player_level_gift", R"({"index":1})", "", 1},
        {NoticeKind::Wing, "hero/buyherowings", R"({"type":101011,"HeroID":10101})", "", 101011},
        {NoticeKind::Mine, "mine/setchallengeresult", R"({"ID":2,"Win":1,"heroID":[10101]})", "", 440062},
    };
    for (const Deed& deed : deeds) {
        const int before = notices().size();
        const Value reply = server.ask(deed.action, parseJson(deed.params)->map());
        ASSERT_EQ(notices().size(), before + 1) << deed.action << toJson(reply);
        const Value told = notices().back();
        EXPECT_EQ(told["SystemID"], static_cast<int>(deed.kind)) << deed.action;
        EXPECT_EQ(told["Name"], "Ada");
        EXPECT_EQ(told["ItemID"], deed.item);
        EXPECT_EQ(told["TypeID"], deed.number);
    }
}

TEST_F(PlayerNotices, TellOfAFewFindsADayHoweverManyThereAre) {
    const auto openChests = [this] {
        server.order("give 540003 20");
        server.ask("player/useitem", {{"item_id", "540003"}, {"item_amount", 20}});
        return notices().size();
    };
    EXPECT_EQ(openChests(), 3);
    EXPECT_EQ(openChests(), 3);
    server.skip(24 * 60 * 60);
    EXPECT_EQ(openChests(), 6);
}

TEST_F(PlayerNotices, AnInhabitantIsLuckyNowAndThen) {
    server.order("populate");
    const auto toldAtALook = [this] {
        return server.ask("bulletin/allmarquee", {{"language", "en-US"}})["player"].list().size();
    };
    EXPECT_EQ(toldAtALook(), 1);
    EXPECT_EQ(toldAtALook(), 1);
    server.skip(60 * 60);
    EXPECT_EQ(toldAtALook(), 2);
    for (const Value& notice : notices()) EXPECT_NE(notice["Name"], "Ada");
}

} // namespace
