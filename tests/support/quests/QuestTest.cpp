#include "tests/support/quests/QuestTest.h"

#include "game/model/quests/ActivityQuestRecord.h"
#include "game/model/quests/PlayerLevelGift.h"
#include "game/model/quests/QuestRecord.h"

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

void QuestTest::takeReward() {
    ASSERT_TRUE(runUntil([] { return isShown("ItemRewardDialog"); }, 3));
    rest();
    tap("ItemRewardDialog/OKBtn");
    rest();
}

void QuestTest::expectQuestsInStep() {
    const Value counted = questState();
    expectInStepWithLedger();
    EXPECT_THAT(accountDifferences(counted, questState()), IsEmpty());
}

Value questState() {
    MainPlayer& player = ThePlayer();
    player.QuestRefresh();
    ValueMap state{{"activity points", player.activiteValue}, {"PvP points", player.PVPValue}};
    for (const auto& [id, quest] : player.questrecord->m_Quest) state[concat(id)] = Value::listOf(quest->m_Progress);
    // These stop counting at their targets, the client a moment later than the server.
    for (const auto& [uid, quest] : player.activityQuestRecord->record)
        state[uid] = std::min(quest->value(), quest->targetValue);
    for (const auto& [id, gift] : player.PlayerLevelGiftData->LevelGiftRecord)
        state[concat("gift ", id)] = std::min(gift->Value, gift->AppearValue);
    return state;
}
