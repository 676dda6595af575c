#include "game/data/CommonData.h"
#include "game/model/quests/NewGuide.h"
#include "game/model/relics/RelicRecord.h"
#include "game/rules/RuneRules.h"
#include "game/ui/screens/relic/UIRelic.h"
#include "game/ui/screens/relic/runes/UIRelicOnRune.h"
#include "game/ui/screens/relic/runes/UIRuneOnClick.h"
#include "game/ui/screens/relic/runes/UIRuneOnCompare.h"
#include "tests/support/items/ItemScreenTest.h"

namespace {

class RelicScreens : public ItemScreenTest {
protected:
    /// The order that equips that position's relic of that rank. `more` are further members, each after a comma.
    static std::string equipped(int position, int rank = 1, int level = 1, const std::string& more = "") {
        return concat("set relics.", position, R"( {"relicID":)", position, R"(,"itemID":)",
                      810'000 + 100 * position + rank, R"(,"level":)", level,
                      R"(,"star":1,"levelBreak":true,"starBreak":true)", more, "}");
    }
    /// The order that has a shop sell but that row of its table.
    static std::string onlyGoods(int shopID, int row, int itemID, int amount) {
        return concat("set shops.", shopID, R"( {"lastupdatetime":4000000000,"manualupdate":1,"uid1":)", row,
                      R"(,"itemID1":)", itemID, R"(,"amount1":)", amount, "}");
    }
    void buyOnlyGoods() {
        tap("Column0/UIBlock_Shop(Clone)");
        tap("Btn_Buy");
        back();
        back();
    }
    const Relic& relicAt(int position) { return *player.relicRecord->record.at(position); }
    void watchShow() { runFor(3); }
};

TEST_F(RelicScreens, TheBestAreEquippedAndTheRestGround) {
    startWith({"give 810101 2", "give 810103", "give 810301", "give 810502"});
    open<UIRelic>();
    EXPECT_FALSE(isUsable("LevelBtn")) << "Nothing is equipped yet that could grow.";
    EXPECT_THAT(listedIDs(), ElementsAre("810103", "810502", "810101", "810101", "810301"));
    EXPECT_TRUE(isShown("Position3/Hint") && isShown("OutHint"));
    tap("Position2/slot");
    EXPECT_EQ(textOf("itemNamelb"), Item(810201).Name);
    back();
    tap("RuenBtn");
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI300008")));
    confirm();

    tapItem("810101");
    tap("equipBtn");
    tap("OneClickEquip");
    EXPECT_FALSE(isUsable("OneClickEquip")) << "There is nothing better left.";
    EXPECT_TRUE(isUsable("LevelBtn"));
    EXPECT_EQ(relicAt(1).itemID, 810103);
    EXPECT_THAT(listedIDs(), ElementsAre("810101", "810101"));
    EXPECT_FALSE(isShown("EquipBtn/Hint") || isShown("OutHint")) << "The red dots follow the bag.";

    tapItem("810101");
    EXPECT_FALSE(isUsable("equipBtn"));
    tap("breakBtn");
    tap("closeBtn");
    tap("OneClickBreak");
    tap("Check_Blue");
    EXPECT_FALSE(isUsable("oneBreak")) << "No relic of that rank is left.";
    tap("Check_White");
    tap("oneBreak");
    tap("closeBtn");
    EXPECT_EQ(textOf("Dustlb"), "40");
    EXPECT_TRUE(isShown("UIRelicEquipR/Nothing"));
    expectInStepWithLedger();
}

TEST_F(RelicScreens, ALevelBringsWhatWasPreviewedAndABreakOpensTheNext) {
    startWith({equipped(3), equipped(5), "give 12 1000", "give 560001 9"});
    open<UIRelic>();
    EXPECT_TRUE(isShown("Position3/Select"));
    const std::string promised = textOf("newattr");
    EXPECT_EQ(relicAt(3).level, 1) << "A preview changes nothing.";

    tap("oneUPBtn");
    tap("tenUPBtn");
    watchShow();
    EXPECT_EQ(server.requests("relic/upgradeRelicLevel").size(), 1) << "A tap during the show buys nothing.";
    EXPECT_EQ(textOf("nowattr"), promised);

    tap("tenUPBtn");
    watchShow();
    EXPECT_EQ(textOf("NewTitle"), "Up to +20");
    tap("BreakBtn");
    tap("UIRelicMatApproach/mainPanel/slotList/Material0");
    back();
    EXPECT_FALSE(isShown("subPanel"));
    back();
    back();

    prepare({"give 560001"});
    open<UIRelic>();
    const std::string promisedByBreak = textOf("newattr");
    tap("BreakBtn");
    watchShow();
    EXPECT_EQ(textOf("nowattr"), promisedByBreak);
    EXPECT_FALSE(isShown("BreakGo"));
    expectQuestsInStep();
}

TEST_F(RelicScreens, ALevelShowsItsWorthOnAStrongRelicToo) {
    startWith({equipped(1, 3, 21)});
    open<UIRelic>();
    EXPECT_NE(textOf("newattr"), textOf("nowattr"));
}

TEST_F(RelicScreens, TenStarsAreBrokenIntoATier) {
    startWith({equipped(1), "set relics.1.star 10", "set relics.1.starBreak false", "give 560001 20", "give 560002 3"});
    open<UIRelic>();
    EXPECT_TRUE(isShown("StarBtn/Hint"));
    tap("StarBtn");
    const std::string promised = textOf("newattr");
    tap("BreakBtn");
    watchShow();
    EXPECT_EQ(textOf("nowattr"), promised);
    EXPECT_EQ(textOf("NowStarRank"), "Tier 1");
    EXPECT_FALSE(isShown("StarBtn/Hint")) << "There is no dust for the next star.";
    screenshot("UIRelicStarR");
    expectQuestsInStep();
}

TEST_F(RelicScreens, AFailedTrySaysSoAndIsPaidFor) {
    startWith({equipped(1), "give 12 100"});
    open<UIRelic>();
    server.order(R"(answer relic/upgradeRelicLevel {"level":1,"dust":92})");
    tap("oneUPBtn");
    runFor(0.5f);
    EXPECT_EQ(textOf("Outcome"), text("WorkshopFailure"));
    screenshot("RelicFailure");
    watchShow();
    EXPECT_EQ(textOf("NowTitle"), "+1");
    EXPECT_EQ(textOf("Dustlb"), "92");
}

TEST_F(RelicScreens, TheTabsTakeTapsAgainHoweverAShowEnds) {
    startWith({equipped(1), equipped(2), "give 12 70"});
    open<UIRelic>();
    tap("StarBtn");
    for (const char* mishap : {"refuse relic/upgradeRelicStar", "answer relic/upgradeRelicStar {}"}) {
        server.order(mishap);
        tap("oneUPBtn");
        if (takeAlert().empty()) confirm();
        EXPECT_FALSE(isShown("Effects")) << mishap;
        EXPECT_FALSE(NewGuide::Instance()->IsOtherLock());
    }

    tap("oneUPBtn");
    tap("RankBtn");
    EXPECT_FALSE(NewGuide::Instance()->IsOtherLock());
    tap("StarBtn");
    EXPECT_EQ(shownObject("NowStar")->get<Sprite>()->width(), 2 * 46);
    tap("Position2/slot");
    tap("oneUPBtn");
    EXPECT_TRUE(isShown("sfx_star/Star1"));
    EXPECT_FALSE(isShown("sfx_star/Star0")) << "Only the new ones flash up.";
    watchShow();
    EXPECT_EQ(relicAt(2).star, 2);
    EXPECT_THAT(textOf("StepGo/Dust"), StartsWith("[FF0000]"));
    tap("oneUPBtn");
    EXPECT_TRUE(isShown("UIRelicMatApproach"));
    expectInStepWithLedger();
}

TEST_F(RelicScreens, ARankUpKeepsLevelAndRunesAndEndsAtTheTop) {
    startWith({equipped(1, 3, 7, R"(,"slot1":820101)"), equipped(2), "give 560001 15", "give 560002 3"});
    open<UIRelic>();
    tap("Nowslot/slot");
    EXPECT_EQ(textOf("LevelNow"), "+7");
    tap("RankUPBtn");
    EXPECT_TRUE(isShown("RankBtn/Hint"));
    const std::string promised = textOf("newattr");
    tap("upBtn");
    watchShow();
    EXPECT_EQ(textOf("nowattr"), promised);
    EXPECT_TRUE(isShown("AtTop"));
    EXPECT_EQ(relicAt(1).Slot[0], 820101);

    tap("Position2/slot");
    tap("upBtn");
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI1016")));
    expectQuestsInStep();
}

TEST_F(RelicScreens, ResonanceWaitsForTheLowestOfAllEight) {
    List<std::string> orders{"give 12 100"};
    for (int position = 1; position <= 8; ++position) orders.add(equipped(position, 1, position == 1 ? 2 : 3));
    startWith(orders);
    open<UIRelic>();
    EXPECT_EQ(textOf("LevelLinkBtn/Phase"), "7/8");
    tap("LevelLinkBtn");
    const std::string promised = textOf("NewAttr");
    EXPECT_THAT(textOf("nextLevel"), HasSubstr("level 3"));
    back();

    tap("oneUPBtn");
    EXPECT_EQ(textOf("LevelLinkBtn/Step"), "1");
    tap("LevelLinkBtn");
    EXPECT_EQ(textOf("NowAttr"), promised);
    back();
    tap("AllStatusBtn");
    EXPECT_EQ(split(textOf("View/title"), "\n").size(), split(textOf("View/vit"), "\n").size());
    EXPECT_NE(textOf("View/str"), textOf("View/vit"));
}

TEST_F(RelicScreens, RunesAreFittedSwitchedAndTakenOut) {
    startWith({equipped(1), "set profile.level 30", "give 820101", "give 820103", "give 820201 2", "give 820301"});
    open<UIRelic>();
    tap("RuenBtn");
    EXPECT_EQ(windows.getWindowCount(), 1);
    EXPECT_FALSE(isShown("Btn_DownLeft"));
    EXPECT_EQ(textOf("Socket2/Note"), "At level 32");

    tap("Socket0");
    EXPECT_THAT(listedIDs(), ElementsAre("820101", "820103", ""));
    EXPECT_FALSE(isShown("Btn_TakeOut"));
    tap("Btn_Switch");
    confirm();
    tapItem("820103");
    tap("Btn_Switch");
    EXPECT_EQ(textOf("Socket0/Note"), "Level 3");

    tap("Socket0");
    tapItem("820101");
    EXPECT_THAT(textOf("LeftDown/broad/LbItemAttr"), HasSubstr("[FF0000]-"));
    server.order(R"(answer relic/runeswitch {"result":false})");
    tap("Btn_Switch");
    EXPECT_NE(takeAlert(), "");
    tap("Btn_Switch");
    EXPECT_EQ(owned("820103"), 1);

    tap("Btn_FullSlot");
    EXPECT_THAT(relicAt(1).Slot, ElementsAre(820103, 820201, 0, 0));
    EXPECT_EQ(takeAlert(), "");
    tap("Btn_FullSlot");
    EXPECT_EQ(takeAlert(), text("RunesAreTheBest"));
    tap("Socket1");
    tap("Btn_TakeOut");
    EXPECT_EQ(owned("820201"), 2);
    expectInStepWithLedger();

    for (const auto& [slot, rune] : {std::pair{2, 820301}, {0, 820201}, {4, 820101}, {0, 820105}})
        EXPECT_TRUE(server.ask("relic/runeswitch", {{"RelicID", 1}, {"SlotID", slot}, {"ItemID", rune}})
                        .map()
                        .contains("error_id"))
            << slot << " " << rune;
}

TEST_F(RelicScreens, RunesCombineOneAtATimeOrAllTheWayUp) {
    startWith({equipped(1), "give 820101 13", "give 820302 2", "give 820405 3"});
    open<UIRelicOnRune>();
    for (const auto& [rune, refusal] : {std::pair{"820302", "UI300007"}, {"820405", "UI300009"}}) {
        tapItem(rune);
        tap("Btn_OnClick");
        EXPECT_THAT(dialogTexts(), ElementsAre(text(refusal)));
        confirm();
        back();
    }

    tap("Red");
    tapItem("820101");
    tap("Btn_OnClick");
    EXPECT_THAT(listedIDs(), ElementsAre("820101", "820102", "")) << "The filter stays.";
    takeAlert();
    tap("Btn_CombineAll");
    EXPECT_EQ(takeAlert(), text("UI50014"));
    EXPECT_THAT((List<int>{owned("820101"), owned("820102"), owned("820103")}), ElementsAre(1, 1, 1));
    tap("Btn_CombineAll");
    EXPECT_EQ(takeAlert(), text("UI510010"));
    expectQuestsInStep();
}

TEST_F(RelicScreens, TheCarouselChoosesTheRelicInItsMiddle) {
    startWith({equipped(1), equipped(4), equipped(6), "give 820101"});
    open<UIRelicOnRune>();
    const auto expectChosen = [this](int position) {
        runFor(0.5f);
        EXPECT_EQ(textOf("Lb_RelicName"), relicAt(position).RelicName());
    };
    expectChosen(1);
    tap("Btn_DownLeft");
    expectChosen(6);
    tap("336 554");
    expectChosen(1);
    play("drag 300 554 215 554 0.5");
    expectChosen(4);

    tap("Btn_FullSlot");
    expectChosen(4);
    EXPECT_EQ(relicAt(4).Slot[0], 820101);
}

TEST_F(RelicScreens, TwoRelicsTakeTurnsAndThePlusLeadsToTheShop) {
    startWith({equipped(2), equipped(7), onlyGoods(1, 10028, 820101, 3)});
    open<UIRelicOnRune>();
    for (const int position : {7, 2, 7}) {
        tap("Btn_DownRight");
        runFor(0.5f);
        EXPECT_EQ(textOf("Lb_RelicName"), relicAt(position).RelicName());
    }
    screenshot("UIRelicOnRune");

    tap("RightScroll/View/WrapContent/Row0/Cell0");
    screenshot("UIRuneOnSerch");
    tap("btnRuneFram");
    buyOnlyGoods();
    EXPECT_THAT(listedIDs(), ElementsAre("820101", ""));
}

TEST_F(RelicScreens, AnEmptyPositionLeadsToWhereItsRelicIsSoldAndBack) {
    startWith({"give 5 400", onlyGoods(5, 50004, 810101, 1)});
    open<UIRelic>();
    tap("Position1/slot");
    screenshot("UIRelicApproach");
    tap("Source0");
    buyOnlyGoods();
    EXPECT_EQ(windows.LastPath(), UIRelic::Path);
    EXPECT_THAT(listedIDs(), ElementsAre("810101"));
}

TEST_F(RelicScreens, MissingMaterialsLeadToWhereTheyAreSoldAndAreCountedAnew) {
    startWith({equipped(1, 1, 10), "set relics.1.levelBreak false", "give 560001 9", onlyGoods(1, 10017, 560001, 5)});
    open<UIRelic>();
    tap("BreakBtn");
    EXPECT_THAT(textOf("mainPanel/slotList/Material0"), HasSubstr(CUIManager::redlb));
    tap("mainPanel/slotList/Material0");
    tap("Source1");
    buyOnlyGoods();
    EXPECT_TRUE(isShown("UIRelicMatApproach"));
    EXPECT_THAT(textOf("mainPanel/slotList/Material0"), Not(HasSubstr(CUIManager::redlb)));
}

TEST_F(RelicScreens, TheComparisonAndTheDetailsWorkOnASlotToo) {
    startWith({equipped(1, 1, 1, R"(,"slot1":820102)"), "give 820101", "give 820201"});
    const Ref<UIRuneOnCompare> comparison = open<UIRuneOnCompare>();
    comparison->SetItem(make<Item>(820102), make<Item>(820201), 1, 0);
    tap("Btn_OnClick");
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI300002")));
    confirm();
    comparison->SetItem(make<Item>(820102), make<Item>(820101), 1, 0);
    EXPECT_EQ(comparison->Sp_UpDown[0]->sprite(), "arrow_worse");
    screenshot("UIRuneOnCompare");
    tap("Btn_OnClick");

    open<UIRuneOnClick>()->SetItem(make<Item>(820101), RuneType::UnEquip, 1, 0);
    tap("Btn_OnClick");
    EXPECT_EQ(owned("820101") + owned("820102"), 2);
    expectInStepWithLedger();
}

TEST_F(RelicScreens, RecipesThatLeadInACircleOrTakeNothingComeToAnEnd) {
    setTable(TheTables().mItemTable, R"(ItemID, Item_Type, Item_SubType, Item_Combinematerial1, Item_MaterialCount1
        1, 13, 101, 2, 1
        2, 13, 101, 1, 1
        3, 13, 101, 0, 0
        4, 13, 101, 3, 0)");
    RuneRules::Stock stock{{1, 2}, {3, 5}};
    RuneRules::CombineAll(TheTables(), stock);
    EXPECT_EQ(stock[1] + stock[2], 2);
    EXPECT_EQ(stock[3], 5);
}

} // namespace
