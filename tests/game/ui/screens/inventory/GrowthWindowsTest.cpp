#include "game/ui/screens/inventory/growth/UIDragonSoul.h"
#include "game/ui/screens/inventory/growth/UIGrowingStamp.h"
#include "tests/support/items/ItemScreenTest.h"

namespace {

using GrowthWindows = ItemScreenTest;

TEST_F(GrowthWindows, AStampGrowsWhileItsMaterialLasts) {
    startWith({"give 560001 1", "set stamps.2 40"});
    open<UIGrowingStamp>();
    tap("Stamp2/tweenBtn");
    EXPECT_TRUE(isShown("AtTop"));
    tap("Stamp0/tweenBtn");
    EXPECT_FALSE(isShown("Stamp2/Opened"));

    server.order("refuse stamp/upgradeStamp");
    tap("Upgrade/Btn");
    confirm();
    EXPECT_EQ(owned("560001"), 1);
    tap("Upgrade/Btn");
    EXPECT_EQ(textOf("newLvLb"), "2");
    EXPECT_EQ(textOf("newLb"), "[FFE300]Strength[-] 1");
    back();
    EXPECT_THAT(textOf("Stamp0/Opened/Title"), EndsWith("Level 2"));
    EXPECT_EQ(textOf("statuslabel"), "[FFE300]Strength[FFFFFF] 1\n");
    EXPECT_EQ(textOf("Upgrade/Btn"), text("UI240006"));
    expectInStepWithLedger();
}

TEST_F(GrowthWindows, OnlyThreeStarsAwakenADragonSoul) {
    startWith(
        {R"(set stages {"100102":{"Clear":1,"Rank":3},"100104":{"Clear":1,"Rank":2},"100202":{"Clear":1,"Rank":1}})"});
    open<UIDragonSoul>();
    EXPECT_EQ(textOf("Chapter0/lState"), text("UI472002"));
    EXPECT_TRUE(isShown("Chapter1/Black"));
    EXPECT_FALSE(isShown("Chapter4"));

    tap("Chapter0");
    EXPECT_TRUE(isShown("Soul0/partsfx"));
    EXPECT_FALSE(isShown("Soul1/partsfx"));
    tap("Soul1/btnSoul");
    EXPECT_THAT(textOf("lbAttr"), StartsWith("Bonus: 2 [FFE300]"));
    back();

    tap("btnCollection");
    EXPECT_EQ(textOf("lbAttr1"), "[FFE300]Health[-] 20");
    EXPECT_EQ(textOf("lbAttr2"), "");
}

} // namespace
