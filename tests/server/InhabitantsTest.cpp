#include "tests/support/ServerTest.h"

namespace {

class Inhabitants : public ServerTest {
protected:
    void join(std::string_view name) {
        server.logIn(name);
        server.ask("player/createplayer");
        server.ask("player/rename", {{"name", name}});
    }
};

TEST_F(Inhabitants, TheyWalkTheTownBesidePeopleWhoseAccountsKeepTheirNumbers) {
    server.order("populate");
    join("Aurora");
    join("Basil");

    const Value people = server.ask("player/findfakepeople");

    EXPECT_EQ(people.map().size(), 41);
    EXPECT_EQ(people["1"]["Name"], "Aurora");
    EXPECT_TRUE(people["2"].isNone());
    EXPECT_EQ(people["900001"]["Level"], 40);
    EXPECT_NE(people["900001"]["WingID"], 0);
    EXPECT_EQ(people["900040"]["Level"], 5);
}

TEST_F(Inhabitants, PopulatingAgainChangesNothing) {
    server.order("populate");
    const std::string guilds = server.order("shared guilds"), ledger = server.order("ledger 900007");

    server.restart();
    server.order("populate");

    EXPECT_EQ(server.order("shared guilds"), guilds);
    EXPECT_EQ(server.order("ledger 900007"), ledger);
}

TEST_F(Inhabitants, ThoseOfAnOldWorldPutOnTheirGearOnce) {
    server.order("populate");
    const std::string ledger = server.order("ledger 900007");
    server.kill();
    for (int id = 900001; id <= 900040; ++id) {
        const std::string file = concat(server.dataFolder(), "/ledgers/", id, ".json");
        const Value stored = *parseJson(*readFile(file));
        for (const auto& [heroId, hero] : stored["heroes"].map()) {
            hero.map()["parts"] = ValueList(6, "0");
            hero.map()["rank"] = 1;
        }
        ASSERT_TRUE(writeFile(file, toJson(stored)));
    }
    server.restart();
    server.order("populate");
    EXPECT_EQ(server.order("ledger 900007"), ledger);
}

TEST_F(Inhabitants, WhatIsDamagedBeginsAnewUnlessItIsAPersons) {
    server.order("populate");
    join("Aurora");
    server.order("guild 1002");
    server.order("set profile.level 40");
    server.ask("login/test", {}, "kept");
    const Value ledger = server.ledger();
    server.kill();
    List<std::string> damaged{"clock.json", "replies/1.json", "ledgers/900001.json", "ledgers/900007.json"};
    for (const std::string& topic : listFiles(server.dataFolder() + "/shared")) damaged.add("shared/" + topic);
    ASSERT_GE(damaged.size(), 9);
    for (const std::string& name : damaged) {
        const std::string file = concat(server.dataFolder(), '/', name), whole = *readFile(file);
        ASSERT_TRUE(writeFile(file, whole.substr(0, whole.size() / 2)));
    }
    server.restart();
    server.order("populate");

    server.logIn("Aurora");
    EXPECT_EQ(server.ledger()["heroes"], ledger["heroes"]);
    EXPECT_EQ(server.ask("player/findfakepeople").map().size(), 40);
    EXPECT_EQ(server.ask("guild/getguildlist").list().size(), 5);
    EXPECT_FALSE(server.ask("arena/init")["data"].list().empty());
}

TEST_F(Inhabitants, ADamagedGuildCostsNobodyElseAnything) {
    server.order("populate");
    join("Aurora");
    server.order("share guilds byId.1002.record {}");
    server.order("share guilds byId.1003 7");
    server.order("share guilds byId.1001.members.1 {}");
    const Value boards = server.ask("ranking/getRank", {{"rankcode", "5"}});
    for (const auto& [board, rows] : boards.map()) EXPECT_FALSE(rows.list().empty()) << board;
    EXPECT_EQ(server.ask("guild/getguildlist").list().size(), 3);
    EXPECT_EQ(server.ask("ranking/getMenu").kind(), Value::Kind::map);
}

} // namespace
