/*
 * Starts a lobby at a chosen server time and shares the steps for waiting and taking rewards.
 * Clock and calendar are set before the login, so the new account begins on that date.
 */
#include "tests/support/quests/QuestTest.h"

void QuestTest::begin(const List<std::string>& orders, std::int64_t time) {
    server.order(concat("clock ", time));
    server.order("calendar on");
    logIn(concat("newcomer", time));
    if (!orders.empty()) prepare(orders);
    enterLobby();
}

void QuestTest::wait(int seconds) {
    server.skip(seconds);
    // The day's check takes several requests, one after another.
    for (int i = 0; i < 4; ++i) rest();
}

void QuestTest::takeRewardWhileStaminaRecovers(std::string_view button, std::string_view request) {
    // Holds the answer back, so that the stamina changes between request and reply.
    server.order(concat("stall ", request));
    play(concat("tap ", button, "\nwait 0.5"));
    player.SetStamina(10, 1);
    runFor(2);
    server.order("release");
    settle();
    takeReward();
}

void QuestTest::takeReward() {
    ASSERT_TRUE(runUntil([] { return isShown("ItemRewardDialog"); }, 3));
    rest();
    tap("ItemRewardDialog/OKBtn");
    rest();
}
