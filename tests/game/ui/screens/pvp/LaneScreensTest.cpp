#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/HeroRequests.h"
#include "game/model/pvp/AramManger.h"
#include "game/model/pvp/AramMatch.h"
#include "game/ui/framework/routing/UIWindowType.h"
#include "tests/support/FeatureTest.h"

namespace {

/// Battles are entered and reported past the fight, which has tests of its own.
class LaneScreens : public FeatureTest {
protected:
    void openChoice() {
        CUIManager::ShowAramWindow({});
        rest();
    }
    bool match(int heroID) {
        std::optional<bool> found;
        AramMatch{.heroIDs = {heroID}}.Request({nullptr, [&found](const CJsonValue&) { found = true; }},
                                               {nullptr, [&found] { found = false; }});
        EXPECT_TRUE(runUntil([&found] { return found.has_value(); }, 5));
        return found.value_or(false);
    }
    Value report(bool won) { return server.ask("arena/clearAram", ValueMap{{"win", won ? 1 : 0}, {"reviveItem", 0}}); }
    Value standing() { return server.ask("arena/allAramInit")["Aram"]; }
    static std::int64_t restOf(int heroID) { return ThePlayer().aramManger->aramRankHeroDict.at(heroID)->getSeconds(); }
};

TEST_F(LaneScreens, ModesThatAreOutOfReachSayWhy) {
    prepare({"set profile.level 12"});
    openChoice();
    screenshot("LaneChoice");
    tap("_rank_Lock");
    EXPECT_EQ(takeAlert(), "Opens at level 15.");
    tap("_guild_Lock");
    EXPECT_THAT(takeAlert(), testing::HasSubstr("21"));
    tap("_stroy_Game_Btn");
    tap("StoryCard1");
    EXPECT_FALSE(isShown("UITeam"));
    tap("StoryCard0");
    EXPECT_TRUE(isShown("UITeam"));
}

TEST_F(LaneScreens, TheLobbiesShowTheLaddersAndTheirRules) {
    prepare({"populate", "veteran", "guild 1001", "set lanes.ranked.points 9000"});
    openChoice();
    EXPECT_EQ(textOf("_rank_Rank_Text"), "Diamond group, rank 1");
    tap("_rank_Game_Btn");
    EXPECT_TRUE(isShown("Badges/Diamond"));
    EXPECT_EQ(textOf("Row0/Taken/Plate/Name"), ThePlayer().Username());
    tap("_rule_Btn");
    EXPECT_EQ(textOf("_next_Rank_Point"), text("UI20270"));
    back(), back();

    tap("_guild_Game_Btn");
    EXPECT_TRUE(isShown("Row2/Taken/Crest"));
    for (const char* button : {"_rule_Btn", "_reward_Btn", "_log_Btn", "_rank_Btn"}) {
        tap(button);
        EXPECT_EQ(windows.getWindowCount(), 3) << button;
        back();
    }
}

TEST_F(LaneScreens, ASearchNeedsAHeroAndCanBeCancelledAlsoAfterARefusal) {
    prepare({"veteran"});
    openChoice();
    tap("_rank_Game_Btn");
    tap("_Enter_Fight_Btn");
    EXPECT_EQ(takeAlert(), text("UI20253"));
    for (const char* step : {"Choice0", "Row0/Cell0/Head", "Row0/Cell1/Head", "ARAMButton"}) tap(step);

    play("tap _Enter_Fight_Btn");
    ASSERT_TRUE(runUntil([] { return !dialogTexts().empty(); }, 6));
    EXPECT_THAT(dialogTexts(), ElementsAre(text("LaneNobody")));
    confirm();
    play("tap _Enter_Fight_Btn\ntap search_Cancel_Btn");
    EXPECT_FALSE(isShown("_onSearchUI"));
    EXPECT_TRUE(ThePlayer().aramManger->aramRankHeroDict.empty());
}

TEST_F(LaneScreens, AHeroRestsLongerEachTimeUnlessItIsPaidFor) {
    prepare({"populate", "veteran"});
    ASSERT_TRUE(match(10101));
    EXPECT_NEAR(restOf(10101), 300, 2);
    EXPECT_FALSE(match(10101));
    confirm();

    HeroRequests::ClearAramRest(10101, 5, HeroRequests::AramRest{}, {});
    rest();
    ASSERT_TRUE(match(10101));
    EXPECT_NEAR(restOf(10101), 600, 2);
    expectInStepWithLedger();
    reload();
    EXPECT_NEAR(restOf(10101), 600, 5);
}

TEST_F(LaneScreens, PointsFollowTheReportsAndASeasonIsPaidOnce) {
    prepare({"populate", "veteran", "set lanes.ranked.points 190"});
    ASSERT_TRUE(match(10101));
    EXPECT_EQ(report(true)["Group"], 1);
    EXPECT_TRUE(report(true)["NewScore"].isNone()) << "No fight is open.";
    ASSERT_TRUE(match(10201));
    EXPECT_EQ(standing()["Score"], 210) << "A fight without a report is lost.";

    const int mails = server.ledger()["mail"].map().size();
    server.skip(7 * 86400);
    standing(), standing();
    EXPECT_EQ(server.ledger()["mail"].map().size(), mails + 1);
}

} // namespace
