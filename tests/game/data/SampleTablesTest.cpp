/*
 * Checks that the tables GameTest provides are loaded before a test body runs, by probing a few
 * known rows and settings.
 */
#include "game/data/bsc/BscDataParser.h"
#include "tests/support/GameTest.h"

namespace {

class SampleTables : public GameTest {};

TEST_F(SampleTables, AreThereForEveryTest) {
    EXPECT_TRUE(data.CachedTableLoaded());
    EXPECT_TRUE(data.mHeroTable.HasKey(10101));
    EXPECT_EQ(data.mLevelTable.GetValue(100101, "LevelOrder", 0), 1);
    EXPECT_GT(data.GetSettingInt("MaxLevel"), 1);
    EXPECT_EQ(data.BscData().mFullDataList.at("run")->TakeName(), "run");
}

} // namespace
