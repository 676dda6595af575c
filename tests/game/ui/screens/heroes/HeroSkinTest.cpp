#include "engine/render/MeshRenderer.h"
#include "game/model/heroes/HeroLooks.h"
#include "game/model/player/PlayerAvatar.h"
#include "game/model/player/PlayerVisit.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/model/quests/QuestRecord.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/heroes/skins/UIHeroSkin2.h"
#include "game/ui/screens/heroes/skins/UIHeroSkinSlot.h"
#include "game/ui/screens/heroes/skins/UIHeroSkinWing.h"
#include "tests/game/ui/screens/heroes/HeroScreenTest.h"

namespace {

class HeroSkins : public HeroScreenTest {
protected:
    static constexpr int solarAldric = 10102, autumnLyra = 10202, dawnWings = 101011;

    void openWardrobe(int heroID, const List<std::string>& orders) {
        begin(orders);
        HeroViews::OpenSkins(hero(heroID));
        rest();
    }
    void buy() {
        tap("Btn_RightDown");
        confirm();
    }
    static bool modelHasWings() { return shownObject("SkinStage")->allBelow<MeshRenderer>().size() > 1; }
};

TEST_F(HeroSkins, SkinAndWingsAreTriedBoughtAndWorn) {
    openWardrobe(aldric, {"give 2 580"});
    The<PlayerVisit>().SetNewLobbyTempControl(true);
    const int power = hero()->Power();
    tap("Skin1");
    EXPECT_TRUE(isShown("Dawn_Hero_AldricSolar"));
    screenshot("HeroSkinForSale");
    buy();
    runFor(3);
    EXPECT_EQ(takeAlert(), FillText("UI190034", {{"%name", text("Hero10102Title")}}));

    tap("_selectWing_Btn");
    EXPECT_FALSE(modelHasWings());
    tap("Wing0");
    EXPECT_TRUE(modelHasWings());
    screenshot("HeroWings");
    buy();
    runFor(3);
    tap("Btn_showdetail");
    EXPECT_EQ(textOf("_allgrid"), text("UI80045") + "+8");
    screenshot("HeroLookBonuses");

    tap("Btn_RightDown");
    EXPECT_EQ(windows.getWindowCount(), 0);
    EXPECT_FALSE(isShown("SkinStage"));
    EXPECT_EQ(player.Gem(), 0u);
    EXPECT_EQ(The<PlayerAvatar>().IconHero(), concat(solarAldric));
    EXPECT_EQ(hero()->m_iNowWing, dawnWings);
    EXPECT_GT(hero()->Power(), power + 70);
    expectInStepWithLedger();
}

TEST_F(HeroSkins, ModelTurnsWithTheFinger) {
    openWardrobe(aldric, {});
    const auto facing = [] { return shownObject("SkinStage/Plate")->localRotation() * Vec3::forward; };
    const Vec3 before = facing();
    play("drag 320 300 140 300 0.2");
    EXPECT_LT(dot(before, facing()), -0.8f);
}

TEST_F(HeroSkins, EarnedSkinIsClaimedForWhatItsQuestAsks) {
    openWardrobe(lyra, {"give 700002", "set heroes.10201.level 20", "give 600002 45"});
    tap("Skin1");
    EXPECT_EQ(textOf("Btn_RightDown"), text("HeroClaimSkin"));
    screenshot("HeroSkinEarned");
    tap("Btn_RightDown");
    back();
    EXPECT_EQ(hero(lyra)->SkinID(), autumnLyra);
    EXPECT_EQ(player.Gem(), 100u);
    EXPECT_EQ(The<PlayerBag>().GetSoulItemAmount(lyra), 5);
    expectInStepWithLedger();
}

TEST_F(HeroSkins, WhatIsNotOwnedIsDroppedOnLeaving) {
    openWardrobe(borin, {"give 700004"});
    tap("Skin1");
    tap("Btn_RightDown");
    EXPECT_THAT(dialogTexts(), ElementsAre(HasSubstr(FillText("UI190001", {{"%vip", 2}}))));
    tap("OKBtn");
    tap("_selectWing_Btn");
    tap("Wing0");
    buy();
    EXPECT_THAT(server.requests("hero/buyherowings"), IsEmpty());
    back();
    back();
    EXPECT_EQ(windows.getWindowCount(), 0);
    EXPECT_THAT(server.requests("hero/setheroskin"), IsEmpty());
}

TEST_F(HeroSkins, ServersWordOnGemsAndOwnedWingsCounts) {
    openWardrobe(aldric, {"give 2 200"});
    tap("_selectWing_Btn");
    tap("Wing0");
    server.order("set money.gemfree 0");
    buy();
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI3002")));
    back();

    server.order("set heroes.10101.hadwings [101011]");
    buy();
    EXPECT_FALSE(isShown("_buy_Action")) << "nothing has been bought";
    EXPECT_EQ(textOf("Btn_RightDown"), text("UI290002"));
}

TEST_F(HeroSkins, WingsComeOffAndARefusalChangesNothing) {
    const List<std::string> winged{"set heroes.10101.hadwings [101011]", "set heroes.10101.nowwing 101011"};
    for (const bool isRefused : {true, false}) {
        openWardrobe(aldric, winged);
        if (isRefused) server.order(R"(answer hero/setheroskin {"State":"Error"})");
        tap("_selectWing_Btn");
        tap("Wing2");
        back();
        EXPECT_EQ(windows.getWindowCount(), 0);
        EXPECT_EQ(hero()->m_iNowWing, isRefused ? dawnWings : 0);
        expectInStepWithLedger();
    }
}

TEST_F(HeroSkins, EvenTheLastOfManyWingsCanBeWornAndTakenOff) {
    std::string rows = "HeroID, HeroAttrRank";
    for (const int wings : {102011, 102013, 103011, 103012, 104011, dawnWings}) rows += concat("\n10101, ", wings);
    setTable(data.mHeroSkinWing, rows);
    for (const auto& [cell, worn] : {std::pair("Wing5", dawnWings), {"Wing6", 0}}) {
        openWardrobe(aldric, {"set heroes.10101.hadwings [101011,102011]",
                              concat("set heroes.10101.nowwing ", worn == 0 ? dawnWings : 102011)});
        tap("_selectWing_Btn");
        screenshot("HeroManyWings");
        tap(cell);
        back();
        EXPECT_EQ(hero()->m_iNowWing, worn);
    }
}

TEST_F(HeroSkins, ServerChecksPricesLocksAndOwners) {
    begin({"give 700002", "give 700004", "give 2 2000", "give 710001"});
    const Value before = server.ledger();
    for (const auto& [action, body] : {
             std::pair("hero/buyheroskin", R"({"QuestID":6002,"State":"Free"})"), // unfinished
             {"hero/buyheroskin", R"({"QuestID":6001,"State":"Buy"})"},           // owned
             {"hero/buyheroskin", R"({"QuestID":6003,"State":"Buy"})"},           // without its hero
             {"hero/buyheroskin", R"({"QuestID":6004,"State":"Buy"})"},           // for VIPs
             {"hero/setheroskin", R"({"HeroID":10201,"SkinID":10102,"WingID":0,"ChangeIcon":0})"},
             {"hero/setheroskin", R"({"HeroID":10101,"SkinID":10102,"WingID":101011,"ChangeIcon":0})"},
             {"hero/setherowings", R"({"HeroID":10101,"type":101011})"},
         }) {
        server.ask(action, parseJson(body)->map());
        EXPECT_EQ(server.ledger(), before) << body;
    }
}

TEST_F(HeroSkins, EarlierWardrobeOnlyShowsAndASelectedCardBuys) {
    begin({"give 2 300"});
    open<UIHeroSkin>()->SettingUI(hero(), {}, true);
    screenshot("HeroSkinEarlier");
    tap("_selectSkin_Btn");
    tap("_card");
    back();
    EXPECT_EQ(windows.getWindowCount(), 0);

    const auto card = instantiate("UILocal/Prefabs/Hero/SkinCard", windows.GetUICamera())->get<UIHeroSkinSlot>();
    card->SettingUI(LookOffer::Skin(solarAldric), noting("bought"), noting("picked"));
    tap("SkinCard");
    card->setActive(true);
    tap("SkinCard");
    confirm();
    EXPECT_EQ(takeNotes(), "picked bought");
    EXPECT_EQ(hero()->SkinID(), aldric);
    expectInStepWithLedger();
}

TEST_F(HeroSkins, SelectedCardTakesAFreeWingAtOnceAndShowsOneThatTheHeroHas) {
    for (const bool hasIt : {false, true}) {
        begin({"give 2 300"});
        const auto card = instantiate("UILocal/Prefabs/Hero/SkinCard", windows.GetUICamera())->get<UIHeroSkinSlot>();
        LookOffer wings = LookOffer::Wing(*hero(), dawnWings);
        wings.gems = 0;
        card->SettingUI(wings, noting("bought"));
        card->setActive(true);
        if (hasIt) server.order("set heroes.10101.hadwings [101011]");
        tap("SkinCard");
        EXPECT_EQ(takeNotes(), hasIt ? "" : "bought");
        EXPECT_FALSE(isShown("_lock_UI"));
        EXPECT_THAT(hero()->m_iWing, ElementsAre(dawnWings));
        card->object().destroyNow();
    }
}

TEST_F(HeroSkins, SmallWingCardChoosesBuysAndTakesOff) {
    begin({"give 2 200"});
    const Ref<UIHeroSkinWing> card = instantiate(UIHeroSkinWing::Path, windows.GetUICamera())->get<UIHeroSkinWing>();
    card->SettingUI(LookOffer::Wing(*hero(), dawnWings), UIHeroSkinWing::State::forSale, false,
                    {noting("changed"), {card, &UIHeroSkinWing::CancelSelect}, [](int id) { notes.add(concat(id)); }});
    tap("UIHeroSkinWing");
    runFor(1.6);
    EXPECT_GT(shown<Label>("Again")->alpha(), shown<Label>("_wing_cost")->alpha());
    tap("UIHeroSkinWing");
    confirm();
    EXPECT_EQ(hero()->m_iNowWing, dawnWings);
    tap("UIHeroSkinWing");
    EXPECT_EQ(takeNotes(), "101011 101011 changed 0 changed");
    expectInStepWithLedger();
}

} // namespace
