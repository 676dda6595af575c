#include "tests/support/AccountTest.h"

#include "game/devtools/AccountCheck.h"
#include "game/net/CJsonValue.h"
#include "game/session/Main.h"

void AccountTest::logIn(std::string_view device) {
    const std::int64_t account = server.logIn(device);
    Main::SetAccount("1", account);
    server.ask("player/createplayer", {{"name", ""}});
    if (server.ledger()["profile"]["name"] == "") server.ask("player/rename", {{"name", concat("Player", account)}});
    reload();
}

void AccountTest::reload() {
    const auto isLoaded = std::make_shared<bool>();
    Main::DownloadNecessaryData({nullptr, [isLoaded] { *isLoaded = true; }});
    settle();
    EXPECT_TRUE(*isLoaded) << "The account didn't load.";
}

void AccountTest::prepare(const List<std::string>& orders) {
    for (const std::string& order : orders) server.order(order);
    reload();
}

void AccountTest::expectInStepWithLedger() {
    const Value kept = AccountCheck::Account();
    const auto isLoaded = std::make_shared<bool>();
    AccountCheck::Load({nullptr, [isLoaded] { *isLoaded = true; }});
    settle();
    EXPECT_TRUE(*isLoaded) << "The account didn't load.";
    EXPECT_THAT(AccountCheck::Differences(kept, AccountCheck::Account()), IsEmpty());
    const auto album = CJsonValue::CreateFromObject(server.ask("hero/heroalbum"));
    EXPECT_THAT(AccountCheck::WorthDifferences(album), IsEmpty());
}

void AccountTest::expectQuestsInStep() {
    const Value counted = AccountCheck::Quests();
    expectInStepWithLedger();
    EXPECT_THAT(AccountCheck::Differences(counted, AccountCheck::Quests()), IsEmpty());
}
