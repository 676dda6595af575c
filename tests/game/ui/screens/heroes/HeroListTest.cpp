#include "engine/assets/Preferences.h"
#include "engine/display/Display.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/session/Main.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/heroes/bonds/UIFetterView.h"
#include "game/ui/screens/heroes/list/UIHero.h"
#include "game/ui/screens/heroes/list/UIHeroView.h"
#include "game/ui/screens/heroes/sources/UIHeroIntro.h"
#include "game/ui/screens/heroes/sources/UIHeroSoulItemApproach.h"
#include "tests/game/ui/screens/heroes/HeroScreenTest.h"

namespace {

using testing::EndsWith;

class HeroList : public HeroScreenTest {
protected:
    static constexpr int kael = 10501; ///< starts with two stars, for 30 souls

    /// The ids in the row, with a sign for each group but the player's own.
    std::string row(int count) {
        List<std::string> cards;
        for (int position = 0; position < count; ++position) {
            const auto [hero, state] = list->GetHeroState(position);
            using enum UIHeroView::HeroState;
            if (hero) cards.add(concat(state == Summon ? "+" : state == NoHero ? "?" : "", hero->m_iHeroID));
        }
        return join(cards, " ");
    }
    void openList() { list = open<UIHeroView>(ShowWindowParam::eMask | ShowWindowParam::eBack); }

    Ref<UIHeroView> list;
};

TEST_F(HeroList, GroupsFollowTheFilterAndTheChosenOrder) {
    begin(
        {"give 700002", "give 700004", "give 710001", "give 600005 30", "give 600003 10", "set heroes.10401.level 9"});
    openList();
    EXPECT_EQ(row(6), "+10501 +10301 10401 10101 10201 ?10601");
    screenshot("HeroList");

    tap("SortButton");
    screenshot("HeroSort");
    tap("ByAgi");
    EXPECT_EQ(row(5), "+10501 +10301 10201 10101 10401");
    EXPECT_EQ(Preferences::integer("HeroSortType"), 5);

    tap("Classification/Agi");
    EXPECT_EQ(row(2), "+10501 10201");
    EXPECT_EQ(The<PlayerHeroes>().HeroShowList.size(), 1);
}

TEST_F(HeroList, RowBeginsAtTheEdgeOfAVeryWideScreen) {
    Display::resize(1493, 640);
    begin();
    openList();
    EXPECT_NEAR(shownObject("Hero10101")->get<Widget>()->screenRect().x, 18, 1);
}

TEST_F(HeroList, SoulsSummonAHeroOnce) {
    begin({"give 600005 35"});
    standIn(ScreenLinks::HeroPresentation);
    openList();
    server.order("refuse hero/summon");
    tap("Hero10501");
    confirm();
    EXPECT_FALSE(hero(kael));

    play("tap Hero10501\ntap Hero10501");
    rest();
    back();
    EXPECT_EQ(hero(kael)->m_iStar, 2);
    EXPECT_EQ(The<PlayerBag>().GetSoulItemAmount(kael), 5);
    EXPECT_EQ(row(3), "10501 10101 ?10201");
    expectInStepWithLedger();
}

TEST_F(HeroList, SummonedHeroHasTheSkinThatCameBeforeIt) {
    begin({"give 600002 10", "give 710002"});
    standIn(ScreenLinks::HeroPresentation);
    openList();
    tap("Hero10201");
    EXPECT_THAT(hero(lyra)->m_iSkinState, testing::ElementsAre(10202));
    expectInStepWithLedger();
}

TEST_F(HeroList, ServerSummonsOnlyForEnoughSoulsAndNeverTwice) {
    begin({"give 600005 29", "give 600001 50"});
    for (const char* id : {"10501", "10101", "10102", "7"})
        EXPECT_TRUE(server.ask("hero/summon", ValueMap{{"id", id}}).map().contains("error_id")) << id;
    expectInStepWithLedger();
}

TEST_F(HeroList, HeroWhoseSoulsWereSpentIsIntroducedInstead) {
    begin({"give 600002 10"});
    openList();
    player.DeleteItem(600002, 1, true);
    list->RefreshUI();
    rest();
    tap("Hero10201");
    EXPECT_EQ(windows.LastPath(), UIHeroIntro::Path);
}

TEST_F(HeroList, HeroStillToBeFoundTellsWhichStageDropsItsSouls) {
    constexpr int itsStage = 110203;
    begin({"give 600002 9"});
    openList();
    EXPECT_FALSE(isShown("Hero10101/Card/SoulButton"));
    screenshot("HeroListMissing");
    tap("Hero10201/Card/SoulButton");
    screenshot("HeroListSouls");
    EXPECT_EQ(textOf("ItemAmount"), FillText("UI80034", {{"%amount", 9}, {"%cost", 10}}));
    EXPECT_EQ(textOf("Source1"), data.getSimpleLevelName(itsStage, true));
    back();
    EXPECT_FALSE(list->IsHidden());
}

TEST_F(HeroList, TeamLevelIsClaimedWhenItsBarIsFull) {
    begin({"give 700002", "give 700003"});
    openList();
    const int power = hero()->Power() + hero(lyra)->Power() + hero(seraphine)->Power();
    EXPECT_EQ(textOf("TeamPower/Power"), concat(power, "[00FF00]+", The<PlayerHeroes>().HeroCountTeamPower(), "[-]"));
    tap("LevelUpButton");
    back();
    EXPECT_EQ(textOf("TeamPower/Level"), FillText("UI80101", {{"%level", 2}}));
    EXPECT_FALSE(shown<Button>("LevelUpButton")->isUsable());
    expectInStepWithLedger();
}

TEST_F(HeroList, FullyGrownHeroesReachTheHighestTeamLevel) {
    List<std::string> orders{"set profile.level 40", "set profile.teamPowerLevel 19"};
    for (int number = 1; number <= 12; ++number) {
        const int id = 10001 + 100 * number;
        const TableRow types = data.mHeroPartsTable.Row(id);
        ValueList pieces;
        for (const char* slot : {"Head1", "Body1", "Shoes1", "RightHand1", "LeftHand1", "Accessories1"})
            pieces.add(concat(100 + types.Get(slot, 0), "004052000030912"));
        orders.add(concat("give ", 700000 + number));
        for (const char* growth : {"level 40", "star 10", "rank 8", "skillLevel [40,40,40,40]"})
            orders.add(concat("set heroes.", id, '.', growth));
        orders.add(concat("set heroes.", id, ".parts ", toJson(pieces)));
    }
    begin(orders);
    openList();
    tap("LevelUpButton");
    back();
    EXPECT_EQ(textOf("TeamPower/Level"), FillText("UI80101", {{"%level", 20}}));
    EXPECT_EQ(textOf("TeamPower/Progress/Amount"), text("HeroHighestLevel"));
    EXPECT_FALSE(shown<Button>("LevelUpButton")->isUsable());
    screenshot("HeroListGrown");
    expectInStepWithLedger();
}

TEST_F(HeroList, LongRowScrollsAndGlidesBackForAFilter) {
    begin();
    openList();
    for (int swipe = 0; swipe < 3; ++swipe) play("drag 900 300 60 300 0.3\nwait 0.3");
    EXPECT_TRUE(isShown("Hero11201"));
    tap("Classification/Str");
    EXPECT_EQ(row(9), "10101 ?10701 ?11101");
    tap("Hero10101");
    EXPECT_TRUE(list->IsHidden() && isShown("StarUpButton"));
}

TEST_F(HeroList, IsWholeAgainAfterAnotherFurtherUpWasFiltered) {
    begin({"give 700002"});
    openList();
    const std::string whole = row(4);
    list->Hide();
    open<UIHeroIntro>()->Init(HeroViews::Preview(lyra));
    windows.HideLastWindow(ScreenLinks::Heroes.path);
    ScreenLinks::Heroes.Open(ShowWindowParam::ePage);
    rest();
    tap("Classification/Agi");
    EXPECT_EQ(The<PlayerHeroes>().HeroShowList.size(), 1);

    for (int window = 0; window < 2; ++window) back();
    EXPECT_EQ(windows.LastWindow(), list);
    EXPECT_EQ(row(4), whole);
}

TEST_F(HeroList, CompactRowShowsSoulsAndWhatCanBeFilled) {
    begin({"give 600001 4", "give 211001"});
    const Ref<UIHero> compact = instantiate(UIHero::Path, windows.GetUICamera())->get<UIHero>();
    compact->Init(hero(), UIHero::EType::eNormal, noting("tapped"));
    EXPECT_EQ(textOf("Souls/Amount"), "4/20");
    EXPECT_TRUE(isShown("Slot0/Plus"));
    EXPECT_FALSE(isShown("Slot1/Plus"));
    tap("Head");
    EXPECT_EQ(takeNotes(), "tapped");

    compact->Init(HeroViews::Preview(lyra), UIHero::EType::eSummon, {});
    EXPECT_EQ(textOf("Souls/Amount"), text("UI80083"));
    EXPECT_FALSE(isShown("Slot0"));
}

TEST_F(HeroList, OpenBondStagesComeFirstAndLeadToTheirDifficulties) {
    begin({"give 700002", "set heroes.10101.level 9", "activity 19 3002 11 3"});
    standIn(ScreenLinks::Difficulty);
    open<UIFetterView>();
    screenshot("HeroBondStages");
    tap("Hero10101");
    EXPECT_EQ(takeNotes(), "");
    EXPECT_LT(shownObject("Hero10201")->localPosition().x, shownObject("Hero10101")->localPosition().x);
    tap("Hero10201");
    EXPECT_EQ(takeNotes(), "3002 0");
}

} // namespace
