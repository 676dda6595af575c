#include "engine/assets/Preferences.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/session/checkpoint/StoredDrops.h"
#include "game/model/battle/BattleInfo.h"
#include "tests/support/GameTest.h"

#include <numeric>

namespace {

using testing::ElementsAre;

int sumOf(const List<int>& numbers) { return std::accumulate(numbers.begin(), numbers.end(), 0); }

class DropTables : public GameTest {
protected:
    static Ref<DropManager> newManager() { return SceneObject::create("Drops")->add<DropManager>(); }
    static Ref<DropManager> planned(std::string_view plan) {
        BattleInfo::Instance()->DropInfo = parseJson(plan)->map();
        BattleInfo::Instance()->Server = true;
        const Ref<DropManager> drops = newManager();
        drops->LoadDropData_Server();
        drops->InitData();
        return drops;
    }
    static int goldIn(const DropItems& entries) {
        int gold = 0;
        for (const Ref<DropItem>& entry : entries) gold += entry->ItemID() == "100" ? entry->AmountLeft() : 0;
        return gold;
    }
};

TEST_F(DropTables, GoldIsSplitWithoutLossHoweverLittleThereIs) {
    for (const int money : {0, 1, 2, 10, 11, 360, 99'999}) {
        const Ref<DropManager> drops = planned(concat(R"({"money":)", money, "}"));
        EXPECT_EQ(goldIn(drops->levelDrop), money * 2 / 3);
        EXPECT_EQ(goldIn(drops->levelDrop) + goldIn(drops->bossDrop), money);
    }
}

TEST_F(DropTables, MonstersShareEveryItemWhenThereAreEnoughAndNobodyGetsOneTwice) {
    using enum DropShares::Takers;
    for (int takers = 1; takers < 40; ++takers)
        for (int items = 0; items < 90; ++items) {
            const List<int> shares = DropShares::Split(items, takers, monsters);
            ASSERT_EQ(shares.size(), takers);
            ASSERT_GE(*std::ranges::min_element(shares), 0);
            if (items >= takers) ASSERT_EQ(sumOf(shares), items) << takers << " takers";
            ASSERT_LE(sumOf(DropShares::Split(items, takers, others)), items);
        }
    EXPECT_EQ(sumOf(DropShares::Split(25, 10, others)), 18);
}

TEST_F(DropTables, EveryDropHasATakerHoweverFewOrManyThereAre) {
    for (const auto kind : {DropShares::Takers::monsters, DropShares::Takers::others})
        for (int takers = 1; takers < 25; ++takers)
            for (int items = 0; items < 40; ++items) {
                DropShares shares({make<DropItem>("51100101", items)}, takers, kind);
                int taken = 0;
                while (const std::optional<DropList> packet = shares.Next()) taken += packet->size();
                ASSERT_EQ(taken, items) << takers << " takers";
            }
}

TEST_F(DropTables, HealBallsFillUpToAHundredPercent) {
    EXPECT_THAT(FillHealBalls({50, 30, 20}), ElementsAre(1, 1, 1));
    EXPECT_THAT(FillHealBalls({30, 20, 10}), ElementsAre(2, 1, 2));
    EXPECT_THAT(FillHealBalls({40, 30, 20}), ElementsAre(1, 1, 1)) << "which can't reach it";
    EXPECT_THAT(FillHealBalls({0, 0, 50}), ElementsAre(0, 0, 2));
}

TEST_F(DropTables, ThePlanIsReadListByListAndWhatIsSenselessIsSkipped) {
    const Ref<DropManager> drops = planned(R"({"levelDrop":[{"itemID":"511001","Amount":2},{"Amount":1},7],
        "chestDrop":[[],[],[],[{"itemID":"100","Amount":60}]],"intoMonsterDrop":[[],[],[{"itemID":"500","Amount":9}]]})");
    ASSERT_EQ(drops->levelDrop.size(), 1);
    EXPECT_EQ(drops->levelDrop[0]->ItemID(), "51100101");
    EXPECT_EQ(drops->levelDrop[0]->ItemIDShort(), 511001);
    EXPECT_THAT(drops->appearedChestType, ElementsAre(false, false, false, true));
    EXPECT_TRUE(drops->intoGoblin);
    EXPECT_FALSE(drops->specChestIn());
    EXPECT_TRUE(drops->DropModelList.contains("ID_drop_bag_white"));
}

TEST_F(DropTables, WhatHasDroppedDoesNotComeBackFromTheCheckpoint) {
    const Ref<DropManager> before = planned(R"({"levelDrop":[{"itemID":"51100101","Amount":3}],
        "flopDrop":[{"itemID":"100","Amount":5}],"chestDrop":[[],[],[],[]]})");
    StoredDrops::Write(*before);
    before->levelDrop[0]->MinusAmount(2);
    before->SetSpecChestIn(false);
    before->AddItemToCurrentCollection("100", 35);
    before->AddItemToCurrentCollection("51100101", 0);
    before->AddItemToCurrentCollection("10905", 0);
    StoredDrops::Write(*before);

    const Ref<DropManager> after = newManager();
    StoredDrops::Read(*after);
    after->InitData();
    EXPECT_EQ(DropManager::GetCount(after->levelDrop, true), 1);
    EXPECT_FALSE(after->specChestIn());
    EXPECT_EQ(after->ChestDrop.size(), 4);
    EXPECT_EQ(after->moneyCount, 35);
    EXPECT_EQ(after->itemCount, 1);

    StoredDrops::Delete();
    for (const char* key : {"Lvd_", "Chd_LC", "Chd_LC0", "Gd_LC9", "cDD_", "Il_"})
        EXPECT_FALSE(Preferences::has(key)) << key;
}

} // namespace
