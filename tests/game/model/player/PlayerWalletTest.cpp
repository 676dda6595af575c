/*
 * Checks the player's balances and levels through a shared fixture. Currencies are moved through
 * their setters or through the item-ID calls and read back both ways, while watched quest targets
 * add up the gains and falls. The level tests first set small tables of their own, so every
 * expected number can be worked out from the rows written in the test.
 */
#include "tests/game/model/player/PlayerTest.h"

namespace {

using PlayerMoney = PlayerTest;
using PlayerLevels = PlayerTest;
using enum QuestType;

TEST_F(PlayerMoney, EachCurrencyReportsItsGainsAndSpendingUnderItsOwnName) {
    const struct {
        EMoney slot;
        int itemID;
        QuestSystem spending;
    } currencies[] = {
        {EMoney::eCoin, 1, QuestSystem::UseCoin},       {EMoney::eGemfree, 2, QuestSystem::UseGem},
        {EMoney::eArena, 4, QuestSystem::UseArenaCoin}, {EMoney::eExpedition, 5, QuestSystem::UseExpeditionCoin},
        {EMoney::eGuild, 6, QuestSystem::UseGuildCoin}, {EMoney::eAram, 8, QuestSystem::UseAramCoin},
        {EMoney::eBlack, 9, QuestSystem::UseBlackCoin}, {EMoney::eGacha, 10, QuestSystem::UseGachaCoin},
        {EMoney::eDust, 12, QuestSystem::useRelicDust}};
    for (const auto& [slot, itemID, spending] : currencies) {
        watch({target(GetItem, itemID), target(StaticGetItem, itemID), target(UseSystem, spending),
               target(StaticUseSystem, spending), target(getRelicDust, 0)});
        player.SetMoney(slot, 1000);
        player.SetMoney(slot, 700);
        // The rise to 1000 counts as a gain and the fall to 700 as 300 spent. The relic dust
        // target must stay at 0 for the other slots.
        EXPECT_THAT(watched(), ElementsAre(1000, 1000, 300, 300, slot == EMoney::eDust ? 1000 : 0)) << itemID;
        EXPECT_EQ(MainPlayer::TabletoMoneyType(itemID), slot);
        EXPECT_EQ(player.GetItemAmountByID(itemID), 700);
    }
    // eCount is the answer for an item that is no currency, including the gaps 3 and 7 between
    // valid IDs.
    for (const int other : {0, 3, 7, 13, 511001}) EXPECT_EQ(MainPlayer::TabletoMoneyType(other), EMoney::eCount);
}

TEST_F(PlayerMoney, PurchaseCanKeepOneFallOfFreeGemsFromCountingAsSpending) {
    player.SetGemFree(100);
    watch({target(UseSystem, QuestSystem::UseGem)});
    player.isDontAddGemUseSystem = true;
    // This fall uses up the flag, so its 10 gems go uncounted and the next fall from 90 to 85
    // counts 5.
    player.SetGemFree(90);
    player.SetGemFree(85);
    EXPECT_THAT(watched(), ElementsAre(5));
}

TEST_F(PlayerMoney, BalancesNeverWrap) {
    player.SetCoin(10);
    player.DeleteItem(1, 11, false);
    EXPECT_EQ(player.Coin(), 0u);
    player.SetCoin(UINT32_MAX - 1);
    player.AddItem(1, 5, false);
    EXPECT_EQ(player.Coin(), UINT32_MAX);
    // eCount has no balance behind it: the write is dropped and the read gives 0.
    player.SetMoney(EMoney::eCount, 5);
    EXPECT_EQ(player.GetMoney(EMoney::eCount), 0u);
}

TEST_F(PlayerMoney, GemPriceIsTestedAgainstBothKindsAndTakesTheFreeOnesFirst) {
    player.SetGemFree(30);
    player.SetGemRecharge(50);
    EXPECT_TRUE(player.checkItemList({make<Item>(2, 80)}));
    // Entries for the same item are added up: 50 + 31 = 81 exceeds the 30 + 50 gems held, though
    // either entry alone could be paid.
    EXPECT_FALSE(player.checkItemList({make<Item>(2, 50), make<Item>(2, 31)}));
    // All 30 free gems go first, and the remaining 15 lower the other balance from 50 to 35.
    player.DeleteItem(2, 45, false);
    EXPECT_EQ(player.GemFree(), 0u);
    EXPECT_EQ(player.GemRecharge(), 35u);
}

TEST_F(PlayerLevels, ExperienceCarriesOverAndStopsAtTheCapOrTheTablesEnd) {
    setTable(data.mUserLevelTable, "Level, EXP\n1, 100\n2, 200\n3, 300");
    using Gain = MainPlayer::ExpGain;
    // The results are levels gained, experience left and experience the reached level asks for. At
    // a cap the bar stays full, as in 200 of 200.
    EXPECT_EQ(MainPlayer::CalculateExp(1, 10, 0, 99), (Gain{0, 99, 100}));
    EXPECT_EQ(MainPlayer::CalculateExp(1, 10, 40, 60), (Gain{1, 0, 200}));
    EXPECT_EQ(MainPlayer::CalculateExp(1, 2, 0, 5000), (Gain{1, 200, 200}));
    EXPECT_EQ(MainPlayer::CalculateExp(1, 10, 50, UINT32_MAX), (Gain{2, 300, 300}));
    EXPECT_EQ(MainPlayer::CalculateExp(2, 2, 0, 10), (Gain{0, 200, 200}));

    player.AddItem(ItemIds::playerExp, 250, false);
    EXPECT_EQ(player.Level(), 2);
    EXPECT_EQ(player.EXP(), 150u);
}

TEST_F(PlayerLevels, VipLevelSelectsTheServices) {
    setTable(data.mVIPTable, "VIP, Charge, Raids, Rate\n0, 0, 0, 1.5\n1, 60, 0, 2.5\n2, 300, 5, 2.5");
    player.SetVIPExp(59);
    EXPECT_EQ(player.VIP(), 0);
    player.AddItem(ItemIds::vipExp, 1, false);
    EXPECT_EQ(player.VIP(), 1);
    EXPECT_EQ(player.GetVIPService<float>("Rate"), 2.5f);
    EXPECT_FALSE(player.IsMaxVIPService("Raids"));
    EXPECT_FALSE(player.IsMaxVIP());
    // Finds the first level whose value exceeds the one given, or -1 if there is none.
    EXPECT_EQ(MainPlayer::GetVIPServiceLevel("Raids", 0), 2);
    EXPECT_EQ(MainPlayer::GetVIPServiceLevel("Raids", 5), -1);
    EXPECT_EQ(MainPlayer::GetVIPService(3, "Raids"), 0);
    EXPECT_EQ(MainPlayer::GetVIPService<std::string>(2, "Raids"), "5");
    EXPECT_EQ(player.GetVIPService<std::string>("Unknown"), "");
    player.SetVIPExp(300);
    EXPECT_TRUE(player.IsMaxVIP());
}

} // namespace
