/*
 * Follows the table registry from empty to loaded: built-in tables first, then the rest, either
 * within the call or spread over frames. The fixture counts finish callbacks and collects the
 * paths that failed, which shows that a load ends once even when loads overlap or files are
 * damaged. Resets and the lists derived by MakeAssociation are checked last.
 */
#include "engine/assets/Resources.h"
#include "engine/scene/Scenes.h"
#include "game/data/CommonData.h"
#include "game/data/bsc/BscDataParser.h"
#include "tests/support/EngineTest.h"

namespace {

/// Declared as a feature's header does it, over the file of another table.
GUtTableKey1<int> staminaPrices{FeatureTable("buy_stamina")};

/// The registry before anything has been loaded.
class TableLoads : public EngineTest {
protected:
    // Both callbacks stay set for the whole test, so finishes adds up over the built-in load and
    // each later one.
    TableLoads() {
        data.OnLoadTableFinish = {nullptr, [this] { ++finishes; }};
        data.OnLoadTableError = {nullptr, [this](const std::string& path) { failed.add(path); }};
    }

    void replaceFile(const std::string& file, std::string text) {
        addFile(file, std::move(text));
        // Without this the next load could get the earlier content from the resource cache.
        Resources::unloadUnused();
    }

    CommonData& data = *CommonData::Instance();
    int finishes = 0;
    List<std::string> failed;
};

TEST_F(TableLoads, BringTheBuiltInTablesFirstAndTheRestAtOnce) {
    data.LoadLocalTables();
    EXPECT_TRUE(data.LocalTableLoaded());
    EXPECT_FALSE(data.CachedTableLoaded());
    EXPECT_EQ(data.GetLanguageMapping("zh", "CN"), "zh-CN");
    EXPECT_EQ(finishes, 1);

    data.LoadDataFromCache(false);
    EXPECT_TRUE(data.CachedTableLoaded());
    EXPECT_EQ(finishes, 2);
    EXPECT_THAT(failed, IsEmpty());
    EXPECT_EQ(data.BscData().mFullDataList.at("run")->TakeName(), "run");
}

TEST_F(TableLoads, BringTheTablesThatFeaturesDeclare) {
    data.LoadDataFromCache(false);
    EXPECT_GT(staminaPrices.GetValue(1, "Cost", 0), 0);
    // Both tables read buy_stamina, so equal prices show that the one declared above was filled
    // without being named in the load.
    EXPECT_EQ(staminaPrices.GetValue(1, "Cost", 0), data.mBuyStaminaTable.GetValue(1, "Cost", 0));
}

// The first table is read within the call itself, the others in later frames. With N default
// tables the load is still open after N - 1 frames and finishes in frame N, although the scene has
// changed meanwhile.
TEST_F(TableLoads, GoOneAFrameAndOutliveAChangeOfScene) {
    addFile("Scenes/Elsewhere.scene", "Elsewhere");
    data.LoadDataFromCache(true);
    EXPECT_TRUE(data.mHeroTable.HasKey(10101));
    EXPECT_EQ(data.mHeroAttributeTable.Count(), 0);

    const Ref<SceneLoad> scene = Scenes::load("Elsewhere");
    frames(data.DefaultAssetBundleTables().size() - 1);
    EXPECT_TRUE(scene->isDone() && !scene->hasFailed());
    EXPECT_EQ(finishes, 0);
    frame();
    EXPECT_TRUE(data.CachedTableLoaded());
    EXPECT_EQ(finishes, 1);
}

TEST_F(TableLoads, ThatOverlapFinishOnce) {
    data.LoadDataFromCache(true);
    frames(3);
    data.LoadDataFromCache(true);
    frames(160);
    // A reset also stops the load in progress: 20 more frames do not bring it to an end.
    data.ResetAssetBundleTables();
    frames(20);
    EXPECT_FALSE(data.CachedTableLoaded());

    data.LoadDataFromCache(true);
    frames(2);
    // The immediate load takes over from the one two frames in. Had the older one gone on, it
    // would have read rows twice or raised finishes to 2.
    data.LoadDataFromCache(false);
    frames(200);
    EXPECT_TRUE(data.CachedTableLoaded());
    EXPECT_EQ(finishes, 1);
    EXPECT_THAT(logged, testing::Not(testing::Contains(HasSubstr("Duplicate"))));
}

TEST_F(TableLoads, NameWhatIsDamagedOrMissingAndLoadTheRest) {
    addFile("Table/item.txt", "Table: 1\nDimension: 1, 2, 2\nID,Item_Type\n1,0\nsword,1");
    addFile("Table/vip.tree", "NoText");
    data.LoadDataFromCache(false);
    EXPECT_THAT(takeErrors(),
                testing::UnorderedElementsAre(HasSubstr("item Error: line 5"), "Failed to load table vip"));
    // Damaged ordinary tables do not keep the registry from being ready; they are merely short of
    // rows or empty.
    EXPECT_TRUE(data.CachedTableLoaded());
    EXPECT_TRUE(data.mLevelTable.HasKey(100101));
    EXPECT_EQ(data.mVIPTable.Count(), 0);
}

TEST_F(TableLoads, ReportEveryFileThatCannotBeHad) {
    Resources::clear();
    data.LoadDataFromCache(false);
    EXPECT_EQ(failed.size(), data.DefaultAssetBundleTables().size() + 1);
    EXPECT_EQ(failed.front(), "Table/HeroData");
    EXPECT_EQ(takeErrors().size(), failed.size());
    // The finish callback comes even when nothing could be read, so it says that loading ended,
    // not that it worked.
    EXPECT_EQ(finishes, 1);
}

TEST_F(TableLoads, EndWithoutBeingReadyWhenTheAnimationEventsAreMissing) {
    addFile("Table/BscJsonContainer.tree", "BscJsonContainer");
    data.LoadDataFromCache(true);
    ASSERT_TRUE(runUntil([&] { return finishes == 1; }));
    // Unlike a missing table, this file decides readiness: the load ends, but the registry does
    // not count as loaded.
    EXPECT_FALSE(data.CachedTableLoaded());
    EXPECT_THAT(failed, ElementsAre("Table/BscJsonContainer"));
    EXPECT_THAT(takeErrors(), ElementsAre("Failed to load bsc!!!!"));
}

TEST_F(TableLoads, AfterAResetReplaceRowsSettingsAndWhatIsDerived) {
    addFile("Table/version_setting_local.txt", R"("StarUpCost","[1]","built in")");
    data.LoadLocalTables();
    data.LoadDataFromCache(false);
    data.MakeAssociation();
    EXPECT_GT(data.GetHeroItem.size(), 1);
    EXPECT_GT(data.GetPowerValue(ItemAttribute::AD, 1.f, ItemAttribute::None, "ATK", "AD"), 0);

    data.ResetAssetBundleTables();
    EXPECT_FALSE(data.CachedTableLoaded());
    // The built-in settings outlast the reset and answer until the downloaded ones are read, which
    // then win with [100,200].
    EXPECT_EQ(data.GetSetting("StarUpCost"), "[1]");
    replaceFile("Table/version_setting.txt", R"("StarUpCost","[100,200]","downloaded")");
    replaceFile("Table/item.txt",
                "Table: 1\nDimension: 1,1,4\nID,Item_Type,Item_ExtentionValue,Item_EnchanceExp\n9,7,3,0");
    replaceFile("Table/HeroPower.txt", "Table: 1\nDimension: 1,1,2\nID,AD\nATK,77");
    data.LoadDataFromCache(false);
    data.MakeAssociation();
    // The new settings file lacks this key, so a value here would be left over from the earlier
    // load.
    EXPECT_EQ(data.GetSetting("MaxStamina"), "");
    EXPECT_THAT(data.HeroStarUpCost, ElementsAre(100, 200));
    EXPECT_THAT(data.GetHeroItem.values(), ElementsAre(9));
    EXPECT_EQ(data.GetPowerValue(ItemAttribute::AD, 1.f, ItemAttribute::None, "ATK", "AD"), 77);
}

// MakeAssociation finds the tables unfinished and derives nothing, but the request is remembered:
// the lists are filled once loading ends, with no second call.
TEST_F(TableLoads, DeriveTheListsAgainWhenTheyWereAskedForTooEarly) {
    data.LoadDataFromCache(true);
    data.MakeAssociation();
    EXPECT_THAT(data.HeroStarUpCost, IsEmpty());
    ASSERT_TRUE(runUntil([&] { return finishes == 1; }));
    EXPECT_FALSE(data.HeroStarUpCost.empty());
}

TEST_F(TableLoads, DeriveTheListsInSixFrames) {
    data.LoadDataFromCache(false);
    bool done = false;
    // The second argument spreads the work over frames, and the callback comes in the sixth.
    data.MakeAssociation({nullptr, [&] { done = true; }}, true);
    frames(5);
    EXPECT_FALSE(done);
    frame();
    EXPECT_TRUE(done);
}

} // namespace
