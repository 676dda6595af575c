#include "engine/assets/Preferences.h"
#include "engine/widgets/Widgets.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/PlayerProfile.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/model/special/NationalWarsManager.h"
#include "tests/game/ui/screens/special/RealmTest.h"
#include "tests/support/social/MailedItems.h"

namespace {

/// In the first area the places 0 and 2 are free, and inhabitants hold 1 and 3. Markers and flags count from 1.
class Wars : public RealmTest {
protected:
    void openMap() { openByType(UIWindowType::NationalWars); }
    void openFirstArea() {
        openMap();
        tap("Province1");
    }
    void occupy(int placeID) {
        tap(concat("Area1/Place", placeID + 1));
        sendTheTeam();
    }
    void challenge(int placeID) {
        tap(concat("Area1/Place", placeID + 1));
        tap("fightBtn");
        sendTheTeam();
    }
    static ValueMap report(int placeID, bool isEmpty, const std::string& heroes = team) {
        return {
            {"ID", placeID}, {"Win", 1}, {"IsEmpty", isEmpty ? 1 : 0}, {"heroID", heroes}, {"defenseHeroID", heroes}};
    }
    static std::string holderOf(int placeID) { return textOf(concat("Place", placeID + 1, "/nameLabel")); }

    NationalWarsManager& wars() { return *player.nationalWarsManager; }
};

TEST_F(Wars, AFreePlaceIsHeldForEightHoursAndPaidByMail) {
    openFirstArea();
    EXPECT_EQ(holderOf(0), text("UI320020"));
    occupy(0);
    screenshot("WarArea");
    EXPECT_EQ(holderOf(0), "Player1");
    tap("Area1/Place1");
    EXPECT_EQ(textOf("teamLeaveTimeLabel"), "The team leaves in 7 h");
    tap("fightBtn");
    tap("Area1/Place2");
    screenshot("WarPlace");
    tap("fightBtn");
    EXPECT_EQ(takeAlert(), text("UI440114"));
    back();
    back();
    screenshot("WarMap");
    EXPECT_TRUE(isShown("Flag1/sfx_CP_Loop_blue") && isShown("Flag2/sfx_CP_Loop_red") &&
                isShown("Flag3/sfx_CP_Loop_white"));
    EXPECT_EQ(textOf("takePlaceCountLabel"), "Your places: 1");
    EXPECT_EQ(textOf("Energy/Amount"), "[FF8200]9/10[-]");
    EXPECT_EQ(server.ask("mine/setNationalChallengeResult", report(2, true))["error_id"], 1012);
    expectQuestsInStep();

    openMap();
    server.skip(3600);
    runFor(1);
    EXPECT_EQ(textOf("Energy/Amount"), "[5DFF00]10[-]/[FF8200]10[-]") << "while the map is open";
    tap("Province1");
    server.skip(8 * 3600);
    runFor(1);
    rest();
    EXPECT_EQ(holderOf(0), text("UI320020"));
    EXPECT_EQ(textOf("takePlaceCountLabel"), "Your places: 0");
    EXPECT_THAT(wars().placeHeroUse, IsEmpty());
    EXPECT_EQ(mailedItems(server.ledger()),
              (Dictionary<std::string, int>{{"1", 8000}, {"5", 80}, {"12", 32}, {"560001", 4}}));
}

TEST_F(Wars, OfTwoWhoReachForOnePlaceTheSecondIsTold) {
    addRival({"give 700004"});
    openFirstArea();
    askAsRival("mine/setNationalChallengeResult", report(0, true));
    askAsRival("mine/challengeNationalWars", {{"ID", 1}, {"heroID", "[10401]"}});

    occupy(0);
    EXPECT_EQ(takeAlert(), text("UI440300"));
    EXPECT_EQ(holderOf(0), "Player2");
    challenge(1);
    EXPECT_EQ(takeAlert(), text("UI440301"));
    EXPECT_EQ(server.ask("mine/setNationalChallengeResult", report(1, false))["errorCode"], "1001");

    for (const char* reply : {R"({"errorCode": 1003, "heroData": [{}]})", R"({"OthreAttr": {}})"}) {
        server.order(concat("answer mine/challengeNationalWars ", reply));
        challenge(3);
        EXPECT_EQ(takeAlert(), text("LSBadReply"));
    }
    EXPECT_TRUE(isShown("UINationalWarsPlace"));
    EXPECT_FALSE(BattleInfo::Instance()->IsNationalWars || Preferences::has("FightNationalWars"));
    EXPECT_EQ(The<PlayerResources>().noUpdateNationalWarsStamina(), 10u);
    expectInStepWithLedger();
}

TEST_F(Wars, WhoHoldsAWholeAreaIsItsKingAndHasItsTributeOnceADay) {
    constexpr int lionheart = 1002;
    prepare({"give 700004", "give 700005", "give 700006", concat("guild ", lionheart)});
    for (const auto& [placeID, hero] : {std::pair{1, "[10501]"}, {3, "[10601]"}}) {
        server.ask("mine/challengeNationalWars", {{"ID", placeID}, {"heroID", hero}});
        server.ask("mine/setNationalChallengeResult", report(placeID, false, hero));
    }
    const Value told = *parseJson(server.order("shared news"));
    EXPECT_EQ(told["notices"].list().size(), 2) << "the town hears of each place that was taken by force";
    EXPECT_EQ(told["notices"].list().back()["TypeID"], 3);
    server.ask("mine/setNationalChallengeResult", report(2, true, "[10401]"));
    openMap();
    EXPECT_TRUE(!isShown("King1") && isShown("King6"));

    tap("overViewBtn");
    tap("Card0");
    occupy(0);
    back();
    screenshot("WarOverview");
    EXPECT_EQ(textOf("Card0/King"), "Player1");
    back();
    screenshot("WarMapKing");
    EXPECT_EQ(textOf("King1/guild"), The<PlayerProfile>().GuildName());
    const auto guildsPlaces = std::ranges::count_if(
        wars().nationalWarsDict, [](const auto& place) { return place.value->ownerGuildID == lionheart; });
    EXPECT_THAT(textOf("guildTakePlaceCountLabel"), HasSubstr(concat(std::lround(guildsPlaces * 100 / 29.0), "%")));
    EXPECT_GT(World::allNamed("sfx_CP_Loop_green").size(), 0);

    openMap();
    EXPECT_EQ(mailedItems(server.ledger()), (Dictionary<std::string, int>{{"2", 50}, {"560001", 5}}));
    tap("namesBtn");
    screenshot("WarTributes");
    EXPECT_EQ(textOf("Tribute0/areaLabel"), "Its king has 50 gems a day");
    tap("pageButton2");
    screenshot("WarPay");
    EXPECT_TRUE(isShown("page2") && !isShown("page1"));
    EXPECT_FALSE(isShown("Goods0/ItemAmount")) << "How much depends on the hours.";
    back();
    tap("logBtn");
    screenshot("WarLog");
    EXPECT_EQ(textOf("Row0/whereLabel"), "Millford");
    EXPECT_EQ(textOf("Row0/winSprite/Word"), "WIN");
}

TEST_F(Wars, AHolderWhoIsDrivenOutIsPaidForTheHoursHeld) {
    addRival();
    server.ask("mine/setNationalChallengeResult", report(4, true));
    server.skip(2 * 3600);
    askAsRival("mine/challengeNationalWars", {{"ID", 4}, {"heroID", team}});
    ValueMap withoutDefenders = report(4, false);
    withoutDefenders["defenseHeroID"] = "[]";
    askAsRival("mine/setNationalChallengeResult", withoutDefenders);

    EXPECT_EQ(mailedItems(server.ledger())["1"], 4000);
    EXPECT_EQ(server.ask("mine/getNationalWarsLog").list()[0]["Win"], false);
    openMap();
    EXPECT_EQ(wars().CheckOwnerID(4), 2);
    EXPECT_EQ(wars().nationalWarsDict[4]->heroList.size(), 3);
}

TEST_F(Wars, ALockedAreaOpensNeitherFromTheMapNorFromTheOverview) {
    prepare({"set profile.level 33"});
    openMap();
    screenshot("WarMapLocked");
    tap("Province3");
    EXPECT_EQ(takeAlert(), "Level 34 opens the Deepwood.");
    tap("overViewBtn");
    tap("Card5");
    EXPECT_EQ(takeAlert(), text("OpenWarArea6"));
    EXPECT_FALSE(isShown("UINationalWarsPlace"));
    EXPECT_EQ(server.ask("mine/setNationalChallengeResult", report(8, true))["error_id"], 1012);
}

TEST_F(Wars, StaminaIsBoughtWhenItIsUsedUp) {
    openMap();
    tap("Energy/Add");
    EXPECT_EQ(takeAlert(), text("UI440607"));
    for (int point = 0; point < 10; ++point) server.ask("mine/challengeNationalWars", {{"ID", 1}, {"heroID", team}});
    prepare({"give 13 5000"});
    openFirstArea();
    occupy(0);
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI1042")));
    confirm();
    back();
    tap("Energy/Add");
    const unsigned gems = player.Gem();
    tap("UIBuyBossStaminaDialog/OKBtn");
    EXPECT_EQ(player.Gem(), gems - 20);
    EXPECT_EQ(textOf("Energy/Amount"), "[5DFF00]10[-]/[FF8200]10[-]");
    play("hold Energy/Amount 0.5");
    rest();
    EXPECT_FALSE(isShown("UIBossStamina"));
    for (const auto& [button, window] :
         {std::pair{"changeBtn", "UIShop"}, {"rankBtn", "UIRanking_2"}, {"f1Btn", "UINationalWarsF1"}}) {
        tap(button);
        rest();
        EXPECT_TRUE(isShown(window)) << button;
        screenshot(concat("War-", button));
        back();
    }
}

TEST_F(Wars, APlaceThatTheServerLeavesOutIsFreeUnderItsOwnId) {
    server.order(R"(answer mine/nationalWarsData {"placeDict": {"1": {"id": 1, "owner": 7, "heroID": "[10101,0,10301]",
                    "heroData": {"10301": {"level": 9, "rank": 2, "star": 3, "power": 77}}}}})");
    openFirstArea();
    const List<Ref<Hero>>& defenders = wars().nationalWarsDict[1]->heroList;
    ASSERT_EQ(defenders.size(), 2);
    EXPECT_EQ(defenders[1]->m_iTempPower, 77);
    occupy(2);
    EXPECT_EQ(server.requests("mine/setNationalChallengeResult")[0]["params"]["ID"], "2");
}

} // namespace
