#include "engine/widgets/text/Translations.h"
#include "game/model/items/Item.h"
#include "game/model/player/PlayerVisit.h"
#include "game/model/player/bag/EnchantingManager.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/model/player/bag/PlayerItemUse.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/model/player/growth/PlayerGrowth.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/model/player/money/PlayerWallet.h"
#include "game/model/relics/RelicRecord.h"
#include "game/ui/screens/relic/UIRelicBreakResult.h"
#include "tests/support/AccountTest.h"
#include "tests/support/WindowTest.h"

namespace {

class GrowthRequests : public WithWindows<AccountTest> {
protected:
    static constexpr int aldric = 10101, lyra = 10201, secondPartner = 11101;
    static constexpr const char* sword = "111001010000000000";
    static constexpr const char* otherSword = "111001020000000000";

    Hero& hero() const { return *player.GetHeroByID(aldric); }
    FetterManager& bonds() const { return *player.fetterManager; }
    RelicRecord& relics() const { return *player.relicRecord; }
    int held(auto itemID) const { return player.GetItemAmountByID(itemID); }

    /// Lets the request end, and answers its parameters in the order in which they went out.
    std::string sent(std::string_view action) {
        rest();
        return toJson(server.requests(action).back()["params"]);
    }
    /// Lets a refusal arrive, confirms it, and answers its text.
    std::string confirmRefusal() {
        rest();
        const std::string text = dialogTexts().back();
        confirmDialog();
        rest();
        return text;
    }
    void formBothBonds() {
        prepare({"set profile.level 20", "give 700002", "give 700011"});
        for (const int partner : {lyra, secondPartner}) {
            bonds().RankUP(aldric, partner, {});
            rest();
        }
    }
    void levelUpBond(int partner, int levels) {
        for (int i = 0; i < levels; ++i)
            bonds().LevelUP(aldric, partner, FetterManager::getLevelCost(bonds().FindBond(aldric, partner)->Level));
        bonds().heroIDList.add(aldric);
        bonds().FetterIDList.add(partner);
        bonds().LevelsList.add(levels);
        bonds().isNeedSend = true;
    }

    int successes = 0, failures = 0;
    const Completion done{Action(nullptr, [this] { ++successes; }),
                          Completion::FailureHandler(nullptr, [this](const std::string&) { ++failures; })};
};

TEST_F(GrowthRequests, StarTakesOwnSoulsFirstAndThenThoseOfItsTier) {
    prepare({"set heroes.10101.star 5", "give 600001 35", "give 610001 99", "give 610002 99", "give 1 200000"});
    The<PlayerGrowth>().HeroStarUp(aldric, 6, done);
    EXPECT_EQ(sent("hero/starup"), R"({"id":"10101","star":"6"})");
    EXPECT_THAT((List<int>{held(600001), held(610001), held(610002)}), ElementsAre(0, 99 - 25, 99));
    EXPECT_EQ(player.Coin(), 205000 - 50000);

    The<PlayerGrowth>().HeroStarUp(aldric, 7, done);
    The<PlayerGrowth>().HeroSkillUp(lyra, {{1, 2}}, done);
    rest();
    EXPECT_EQ(held(610002), 99 - 70);
    EXPECT_EQ(successes, 2);
    EXPECT_THAT(server.requests("hero/skilllevelup"), IsEmpty());
    expectInStepWithLedger();
}

TEST_F(GrowthRequests, ReplyThatIsNotReadMayBeAnyJson) {
    prepare({"set heroes.10101.star 5", "give 600001 99", "give 1 200000"});
    server.order("answer hero/starup true");
    The<PlayerGrowth>().HeroStarUp(aldric, 6, done);
    rest();
    EXPECT_EQ(hero().m_iStar, 6);
    EXPECT_EQ(successes, 1);

    server.order("rubbish hero/starup");
    The<PlayerGrowth>().HeroStarUp(aldric, 7, done);
    rest();
    EXPECT_EQ(hero().m_iStar, 6);
    EXPECT_EQ(failures, 1);
}

TEST_F(GrowthRequests, PiecesMoveBetweenBagAndSlot) {
    constexpr int hand = Hero::PartType::RightHand;
    prepare({concat("give ", sword), concat("give ", otherSword)});
    The<PlayerVisit>().m_newGotItemList[sword] = make<Item>(sword, 1);
    const int barePower = hero().Power();
    const Action afterwards(nullptr, [this] { successes *= 10; });

    The<PlayerGrowth>().HeroEquipPart(nullptr, aldric, hand, sword, done, 7, 1, barePower, afterwards);
    EXPECT_EQ(sent("hero/equippart"),
              R"({"id":"10101","part":"3","item":"111001010000000000","power":"7","star":"1","heroItemID":"0"})");
    EXPECT_EQ(successes, 10);
    EXPECT_GT(hero().Power(), barePower);
    EXPECT_TRUE(The<PlayerVisit>().m_newGotItemList.empty());

    The<PlayerGrowth>().HeroEquipPart(hero().m_listParts[hand]->GetItem(), aldric, hand, otherSword, {}, 0, 0, 0);
    rest();
    EXPECT_THAT((List<int>{held(sword), held(otherSword)}), ElementsAre(1, 0));

    server.order(R"(answer hero/equippart {"error_id": 0})");
    The<PlayerGrowth>().HeroEquipPart(hero().m_listParts[hand]->GetItem(), aldric, hand, "", {}, 0, 0, 0);
    rest();
    EXPECT_EQ(held(otherSword), 1);
    EXPECT_EQ(hero().Power(), barePower);
}

TEST_F(GrowthRequests, SkillsCostCoinsAndPointsWhichCanBeBought) {
    prepare({"give 13 60"});
    The<PlayerGrowth>().HeroSkillUp(aldric, {{1, 3}, {3, 2}});
    EXPECT_EQ(sent("hero/skilllevelup"), R"({"id":"10101","skills":"{\"1\":3,\"3\":2}"})");
    EXPECT_THAT(hero().m_iSkillLevel, ElementsAre(3, 1, 2, 1));
    EXPECT_EQ(player.Coin(), 5000 - 80 - 160 - 140);
    EXPECT_EQ(The<PlayerResources>().SkillPoint(), 7);

    The<PlayerGrowth>().BuySkillPoint();
    EXPECT_EQ(sent("player/buyskillpoint"), R"({"times":"1"})");
    EXPECT_EQ(player.Gem(), 90);
    expectInStepWithLedger();

    server.order(R"(answer player/buyskillpoint {"skillPoint": 1})");
    The<PlayerGrowth>().BuySkillPoint();
    EXPECT_EQ(sent("player/buyskillpoint"), R"({"times":"2"})");
    EXPECT_EQ(The<PlayerResources>().SkillPoint(), 17);
}

TEST_F(GrowthRequests, ALostReplyThatIsFetchedLaterTellsThePointsOfThen) {
    server.order("cut hero/skilllevelup");
    The<PlayerGrowth>().HeroSkillUp(aldric, {{1, 3}});
    rest();
    server.skip(3600);
    confirmDialog();
    rest();
    expectInStepWithLedger();
}

TEST_F(GrowthRequests, AReplyThatIsSentAgainTellsTheStaminaOfThenWhateverItCallsIt) {
    prepare({"populate", "guild 1002", "set profile.level 30", "give 512001 1", "give 520001 1",
             R"(set stages.100101 {"Clear": 1, "Rank": 3})",
             R"(set quests.1001 {"id": 1001, "progress": "[1]", "finishTimes": 0})"});
    const std::tuple<const char*, ValueMap, const char*, int> cases[]{
        {"fighting/getraids", {{"levelID", 100101}, {"Count", 1}, {"usemoney", 0}}, "stamina", 40},
        {"player/useitem", {{"item_id", "512001"}, {"item_amount", 1}}, "stamina", 40},
        {"guild/respectuse", {{"accountid", 900002}, {"type", 0}, {"count", 1}}, "Stamina", 40},
        // The client adds the 20 of the reward.
        {"quest/finishquest", {{"id", "1001"}}, "newStamina", 20}};
    for (const auto& [action, params, name, amount] : cases) {
        server.ask(action, params, "once");
        server.order("set resources.stamina.amount 30");
        server.skip(3600);
        EXPECT_EQ(server.ask(action, params, "once")[name], amount) << action;
    }
}

TEST_F(GrowthRequests, CombineChangesTheBagOnceItIsAcceptedHoweverOftenItIsSent) {
    prepare({"give 211001 9", "give 300001"});
    server.order("refuse player/combineitem");
    The<PlayerItemUse>().CombineItem(211002, done);
    confirmRefusal();
    EXPECT_EQ(failures, 1);

    server.order("stall player/combineitemdict");
    The<PlayerItemUse>().CombineItemDict({{"211002", 4}, {"211003", 1}}, done);
    rest();
    EXPECT_EQ(held(211001), 9);
    confirmDialog();
    rest();
    EXPECT_EQ(sent("player/combineitemdict"), R"({"itemlist":"[{\"211002\":4},{\"211003\":1}]"})");
    EXPECT_THAT((List<int>{held(211001), held(211002), held(211003)}), ElementsAre(1, 2, 1));
    EXPECT_EQ(player.Coin(), 5000 - 4 * 200 - 1500);
    EXPECT_EQ(successes, 1);
    expectInStepWithLedger();
}

TEST_F(GrowthRequests, RefusalOfWhatWasShownFirstEndsTheSession) {
    prepare({"give 511001 3"});
    server.order("4x refuse *");
    The<PlayerGrowth>().HeroSkillUp(aldric, {{1, 2}});
    The<PlayerItemUse>().UseEXPItemDict(aldric, {{"511001", 1}});
    The<PlayerItemUse>().UseEXPItemDictbyHero("511001", {{aldric, 1}});
    The<PlayerGrowth>().BuySkillPoint();
    rest();
    confirmDialog();
    frame();
    EXPECT_EQ(std::ranges::count(logged, "Login Out"), 3);
    EXPECT_EQ(held(511001), 3);
}

TEST_F(GrowthRequests, RollWaitsForTheChoiceAndAFailedOneChangesNothing) {
    prepare({"set profile.level 40", concat("give ", sword), "give 522001", "give 11 40"});
    EnchantingManager& enchanting = *player.enchantingManager;
    server.order("refuse hero/useenchanting");
    enchanting.UseEnchanting(sword, nullptr, 3, done);
    EXPECT_TRUE(enchanting.isEnchanting);
    confirmRefusal();
    EXPECT_FALSE(enchanting.isEnchanting);

    enchanting.UseEnchanting(sword, nullptr, 3, done);
    EXPECT_EQ(sent("hero/useenchanting"), R"({"itemID":"111001010000000000","heroID":"0","partIndex":3})");
    const std::string roll = enchanting.enchantingString;
    EXPECT_TRUE(Item(roll).IsHaveEnchanting());

    // The only material is gone.
    enchanting.UseEnchanting(sword, nullptr, 3, done);
    rest();
    EXPECT_EQ(failures, 2);
    EXPECT_TRUE(enchanting.isEnchanting);
    enchanting.ConfirmEnchanting(sword, nullptr, "3", done);
    rest();
    EXPECT_EQ(successes, 2);
    EXPECT_EQ(server.ledger()["bag"], Value(ValueMap{{roll, 1}}));

    setSwitch(VersionControl::Enchanting, false);
    enchanting.UseEnchanting(roll, nullptr, 3, done);
    rest();
    EXPECT_EQ(successes, 3);
    EXPECT_EQ(server.requests("hero/useenchanting").size(), 3);
}

TEST_F(GrowthRequests, BondIsRaisedOnlyByTheStateOK) {
    formBothBonds();
    EXPECT_EQ(sent("hero/fetterherorankup"), R"({"HeroID":10101,"FHeroID":11101,"Rank":1})");
    server.order(R"(answer hero/fetterherorankup {"State": "Too weak"})");
    bonds().RankUP(aldric, lyra, {make<Item>(1, 100)}, done);
    EXPECT_EQ(confirmRefusal(), "Too weak");
    EXPECT_EQ(failures, 1);
    expectInStepWithLedger();
}

TEST_F(GrowthRequests, BondLevelsArePaidWhenAcceptedAndTakenBackWhenRefused) {
    formBothBonds();
    levelUpBond(lyra, 2);
    levelUpBond(secondPartner, 1);
    bonds().SendLevelUp();
    EXPECT_EQ(player.Coin(), 5000);
    EXPECT_EQ(sent("hero/fetterherolevelup"),
              R"({"HeroID0":10101,"FHeroID0":10201,"Level0":3,"LevelCount0":2,)"
              R"("HeroID1":10101,"FHeroID1":11101,"Level1":2,"LevelCount1":1,"All":2})");
    EXPECT_EQ(player.Coin(), 5000 - 210 - 440 - 210);

    bonds().SendLevelUp();
    rest();
    EXPECT_EQ(server.requests("hero/fetterherolevelup").size(), 1);

    server.order("refuse hero/fetterherolevelup");
    levelUpBond(lyra, 2);
    bonds().SendLevelUp();
    confirmRefusal();
    EXPECT_EQ(The<PlayerWallet>().fetterCoin, 0);
    expectInStepWithLedger();
}

TEST_F(GrowthRequests, EquippedBondsAreComparedAsAnUnorderedPair) {
    formBothBonds();
    bonds().SendEquip(aldric, 0, 0);
    bonds().Equip(aldric, secondPartner);
    bonds().SendEquip(aldric, 0, 0);
    EXPECT_EQ(sent("hero/fetterheroequip"), R"({"HeroID":10101,"FHeroID1":11101,"FHeroID2":0})");

    bonds().Equip(aldric, lyra);
    bonds().SendEquip(aldric, secondPartner, lyra);
    bonds().UnEquip(aldric, secondPartner);
    server.order("refuse hero/fetterheroequip");
    bonds().SendEquip(aldric, secondPartner, 0);
    confirmRefusal();
    EXPECT_EQ(server.requests("hero/fetterheroequip").size(), 2);
    EXPECT_THAT(bonds().EquippedPair(aldric), ElementsAre(secondPartner, 0));
}

TEST_F(GrowthRequests, RelicStopsAtItsBreakAndKeepsItsLevelWhenExchanged) {
    prepare({"set profile.level 19", "give 810101", "give 810102", "give 12 5000", "give 1 90000", "give 560001 10"});
    relics().EquipAllRelic({{1, 810101}});
    EXPECT_EQ(sent("relic/equipAllRelic"), R"({"equips":{"1":810101}})");
    const Ref<Relic> relic = relics().record.at(1);
    for (int round = 0; round < 2 && !relic->IsNeedLvBreak(); ++round) {
        relics().UpgradeRelicLevel(1, 10);
        EXPECT_EQ(sent("relic/upgradeRelicLevel"), R"({"RelicID":1,"Count":10})");
    }
    EXPECT_EQ(relic->level, 10);

    relics().UpgradeRelicLevel(1, 1, done);
    EXPECT_EQ(confirmRefusal(), Translations::text("UI620001"));
    EXPECT_EQ(failures, 1);

    relics().RelicLevelBreak(1);
    relics().ChangeRelic(1, 810102, {nullptr, [this] { player.DeleteItem(810102, 1, true); }});
    rest();
    EXPECT_FALSE(relic->IsNeedLvBreak());
    EXPECT_THAT((List<int>{relic->level, held(810101), held(560001)}), ElementsAre(10, 1, 0));
    expectInStepWithLedger();
}

TEST_F(GrowthRequests, BreakingRelicsEndsWhenTheirDustHasBeenShown) {
    prepare({"set profile.level 19", "give 810101 2", "give 810102 2", "give 810203", "give 12 1200"});
    relics().BreakAllRelic({1, 3}, The<PlayerBag>().GetItemLists(), done);
    EXPECT_EQ(sent("relic/breakAllRelic"), R"({"Types":[1,3]})");
    EXPECT_EQ(textOf("coin"), "100");
    EXPECT_EQ(The<PlayerWallet>().Dust(), 1300);
    EXPECT_EQ(The<PlayerBag>().itembag.keys(), List<std::string>{"810102"});
    EXPECT_EQ(successes, 0);
    screenshot("RelicBreakResult");

    // The window can't open on top of itself, and the caller must still hear that its relic is gone.
    relics().BreakRelic(810102, done);
    rest();
    EXPECT_EQ(successes, 1);
    tap("closeBtn");
    EXPECT_EQ(successes, 2);
}

} // namespace
