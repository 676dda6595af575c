/*
 * Moves one lobby between several accounts of a populated server. become() logs in, equips an
 * account only when it is new, and enters the lobby again; the other methods work for whoever is
 * current.
 */
#include "tests/support/social/SocialTest.h"

#include "tests/support/social/MailedItems.h"

SocialTest::SocialTest() {
    server.order("populate");
    become("Aurora");
}

void SocialTest::become(const std::string& name, const List<std::string>& orders) {
    closeAllWindows();
    const std::int64_t account = server.logIn(name == "Aurora" ? "test-device" : name);
    Main::SetAccount("1", account);
    server.ask("player/createplayer");
    // A different name marks a new account. One that already bears the name skips this, so it
    // keeps its level, mails and coins from before.
    if (server.ledger()["profile"]["name"] != Value(name)) {
        server.order("set profile.reNameCount 0");
        server.ask("player/rename", {{"name", name}});
        for (const char* order :
             {"set profile.level 20", "set mail {}", "give 1 100000", "give 2 900", "give 700002", "give 700003"})
            server.order(order);
    }
    prepare(orders);
    enterLobby();
}

void SocialTest::waitForPoll(int skippedSeconds) {
    if (skippedSeconds > 0) server.skip(skippedSeconds);
    // Counted after the skip, so only a poll sent from here on ends the wait, which gives up after
    // 16 seconds.
    const int polls = server.requests("player/gettalk").size();
    for (int second = 0; second < 16 && server.requests("player/gettalk").size() == polls; ++second) runFor(1);
    rest();
    EXPECT_GT(server.requests("player/gettalk").size(), polls);
}

void SocialTest::openHall() {
    windows.ShowGuildWindow({});
    rest();
    rest();
}

void SocialTest::foundGuild(std::string_view name) {
    openHall();
    tap("_create_Btn");
    type("NameInput", name);
    tap("FoundBtn");
    confirm();
    rest();
    rest();
}

Dictionary<std::string, int> SocialTest::mailedTo(std::int64_t account) { return mailedItems(ledgerOf(account)); }
