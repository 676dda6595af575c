/*
 * Loads the game's tables and texts twice, from the build and from a local server, and compares
 * them cell by cell; a second test changes the scene while the bundles are held back. A downloaded
 * load needs fetchMaps first, then startLoad, then awaitLoad, which waits for the tables and the
 * texts together. The tables live in the CommonData singleton, so a new load must reset what the
 * last one left there.
 */
#include "engine/assets/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/text/Translations.h"
#include "game/assets/ABAssetModel.h"
#include "game/assets/localization/LocalizationEx.h"
#include "game/data/CommonData.h"
#include "game/data/bsc/BscDataParser.h"
#include "tests/support/EngineTest.h"
#include "tests/support/PracticeServer.h"

namespace {

/// The registry, and a server that offers the bundles which the build has made.
class DownloadedTables : public EngineTest {
protected:
    DownloadedTables() {
        // A table that fails to load fails the test at once, with its path, instead of showing up
        // only as a timeout or a difference.
        data.OnLoadTableError = {nullptr, [](const std::string& path) { ADD_FAILURE() << path; }};
        ABAssetModel::DefaultBaseURL = server.url() + "/assets";
    }

    void fetchMaps() {
        ABAssetModel::DownloadAssetBundleMap("assetMap.txt", nullptr);
        ABAssetModel::DownloadVersionMap("bundleTable.txt", nullptr);
        ABAssetModel::DownloadSizeMap("bundleSize.txt", nullptr);
        // A failed ASSERT in a helper leaves only the helper; the test itself runs on and fails
        // later.
        ASSERT_TRUE(runUntil(ABAssetModel::Initialized));
    }
    void startLoad() {
        data.ResetAssetBundleTables();
        data.LoadDataFromCache(false);
        // Cleared before the load is requested, since the callback may set it as soon as the texts
        // are complete, and a value from an earlier load would end awaitLoad too early.
        hasTexts = false;
        LocalizationEx::LoadAssetBundleTable({nullptr, [this](bool complete) { hasTexts = complete; }}, false);
    }
    bool awaitLoad() {
        return runUntil([this] { return data.CachedTableLoaded() && hasTexts; });
    }

    /// Every cell of the tables with labels, the settings, the records of every take, and every text, by name.
    Dictionary<std::string, std::string> everything() {
        // The result starts with the texts, and each table adds its content under its path. Tables
        // with labels and setting tables store their rows differently, hence the two casts;
        // objects and takes are gathered separately below.
        Dictionary<std::string, std::string> all{{"texts", Translations::loader()}};
        for (GUtTable* table : data.DefaultAssetBundleTables()) {
            // The reference points into the dictionary, so nothing else may be inserted while it
            // is in use.
            std::string& cells = all[table->m_sPath];
            if (auto* stored = dynamic_cast<GUtTableEX*>(table)) {
                cells = join(stored->GetLabelList(), ",");
                for (int row = 0; row < stored->m_iRows; ++row) cells += join(*TableRow(*stored, row).Cells(), ",");
            } else if (const auto* settings = dynamic_cast<GUtTableSetting*>(table)) {
                for (const auto& [name, values] : settings->m_mapData) cells += name + join(values, ",");
            }
        }
        auto& objects = data.mObjectTable.m_mapEntry;
        for (const int id : objects.Keys()) all["ObjectTable"] += join(objects[id].values(), ",");
        for (const auto& [key, take] : data.BscData().mFullDataList)
            for (const BscData& list : take->mDataList)
                for (const Ref<BscFrameData>& record : list.mFrameDataList)
                    all["takes"] += concat(key, record->Frame, record->IP1, record->FP1, record->SP1);
        return all;
    }

    PracticeServer server{programFolder() + "/assets"};
    CommonData& data = *CommonData::Instance();
    bool hasTexts = false;
};

TEST_F(DownloadedTables, EqualTheBuiltInOnes) {
    LocalizationEx::SetLanguage("en-US");
    startLoad();
    ASSERT_TRUE(awaitLoad());
    const Dictionary<std::string, std::string> builtIn = everything();

    // With neither the built-in files nor their rows left, all must come from the server.
    Resources::clear();
    // Each table gets a stub with a single row, so a table that the download does not replace
    // differs from its built-in content.
    for (GUtTable* table : data.DefaultAssetBundleTables()) {
        table->Reset();
        table->SetTextAsset("Table: 1\nDimension: 0, 0, 1\nNothing");
    }
    fetchMaps();
    startLoad();
    ASSERT_TRUE(awaitLoad());

    const Dictionary<std::string, std::string> downloaded = everything();
    // Empty built-in content counts as a failure, as two empty tables would otherwise pass for
    // equal. A name absent from the download fails too, because its fallback is empty.
    for (const auto& [name, content] : builtIn)
        EXPECT_TRUE(!content.empty() && downloaded.valueOr(name) == content) << name;
}

TEST_F(DownloadedTables, ArriveThoughTheSceneChangesDuringTheirDownload) {
    addFile("Scenes/Elsewhere.scene", "Elsewhere");
    fetchMaps();
    // The bundle names come from the version map, so fetchMaps has to run before the orders are
    // given.
    for (const std::string& bundle : ABAssetModel::VersionMap().keys())
        server.order(concat("stall assets/", bundle, ".vantor3d"));
    startLoad();
    // These frames let the requests go out before the scene changes.
    frames(3);
    Scenes::load("Elsewhere");
    frames(3);
    // New requests must be served normally before the held ones are let go.
    server.order("behave");
    server.order("release");

    ASSERT_TRUE(awaitLoad());
    EXPECT_TRUE(data.mHeroTable.HasKey(10101));
}

} // namespace
