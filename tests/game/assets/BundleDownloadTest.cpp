#include "engine/assets/BundleCache.h"
#include "engine/assets/Folders.h"
#include "engine/scene/Scenes.h"
#include "game/assets/ABAssetModel.h"
#include "game/assets/AssetBundleManager.h"
#include "game/assets/BundlePublisher.h"
#include "game/assets/GUtFileLoader.h"
#include "game/assets/GUtFileLoaderWww.h"
#include "game/assets/ProxyObject.h"
#include "game/assets/TextAssetCollector.h"
#include "tests/support/EngineTest.h"
#include "tests/support/PracticeServer.h"
#include "tests/support/Recorder.h"

namespace {

using testing::UnorderedElementsAre;

class BundleDownloadTest : public EngineTest {
protected:
    BundleDownloadTest() {
        ABAssetModel::DefaultBaseURL = server.url() + "/assets";
        publish();
    }

    void publish() { ASSERT_TRUE(PublishBundles(bundles, folder)); }

    /// Answers the errors.
    std::string fetchMaps() {
        List<std::string> errors;
        const ABAssetModel::FnOnDownloaded note{nullptr, [&](const std::string& error) { errors.add(error); }};
        ABAssetModel::DownloadAssetBundleMap("assetMap.txt", note);
        ABAssetModel::DownloadVersionMap("bundleTable.txt", note);
        ABAssetModel::DownloadSizeMap("bundleSize.txt", note);
        EXPECT_TRUE(runUntil([&] { return errors.size() == 3; }, 40));
        return join(errors, "");
    }

    /// Writes into `heard`: "index!error", "index:percent" and "done total".
    ABAssetModel::Listener listener() {
        heard.clear();
        return {
            {nullptr, [this](int index, const std::string& error) { heard.add(concat(index, "!", error)); }},
            {nullptr, [this](int index, float share) { heard.add(concat(index, ":", truncateToInt(share * 100))); }},
            {nullptr, [this](int total) { heard.add(concat("done ", total)); }}};
    }
    void awaitCompletion() {
        EXPECT_TRUE(runUntil([&] { return !heard.empty() && heard.back().starts_with("done"); }, 70));
    }

    /// What a start of the game does; answers the bundles that the server was asked for meanwhile.
    List<std::string> start() {
        EXPECT_EQ(fetchMaps(), "");
        model->StartCaching(ABAssetModel::GetExpiredAssets(), listener());
        awaitCompletion();
        model->ReleaseAssetMap(true);
        model->InceptTask({"Table/Hero", "Table/Sword", "Tent"}, listener());
        awaitCompletion();
        return newlyFetched();
    }
    List<std::string> newlyFetched() {
        List<std::string> names;
        for (const ValueList log = server.requests(); seenRequests < log.size(); ++seenRequests)
            if (const std::string action = log[seenRequests]["action"].text(); action.ends_with(".vantor3d"))
                names.add(std::string(withoutExtension(fileNameOf(action))));
        return names;
    }
    std::string textOf(std::string_view path) { return model->GetAsset(path).as<TextAsset>()->text; }
    static List<std::string> cachedFiles() { return listFiles(Folders::data + "/bundles"); }

    PracticeServer server;
    const std::string folder = server.dataFolder() + "/files/assets";
    Dictionary<std::string, BundleContent> bundles{
        {"Heroes", {"", {{"Table/Hero.txt", "Aria"}, {"Table/Skin.txt", "Gala"}}}},
        {"Items", {"", {{"Table/Sword.txt", std::string(200000, 's')}}}},
        {"Tent",
         {"Props/Tent",
          {{"Props/Tent.tree", "Tent\n  + TextAssetCollector textCollects=Layers"}, {"Layers.txt", "bundled"}}}}};
    const Ref<ABAssetModel> model = make<ABAssetModel>();
    List<std::string> heard;
    int seenRequests = 0;
};

TEST_F(BundleDownloadTest, EachBundleIsFetchedOnceAndAgainOnlyWhenItHasChanged) {
    EXPECT_THAT(start(), UnorderedElementsAre("Heroes", "Items", "Tent"));
    EXPECT_EQ(textOf("Table/Hero"), "Aria");
    EXPECT_EQ(model->GetAsset("Tent").as<SceneObject>()->get<TextAssetCollector>()->textCollects[0]->text, "bundled");
    std::int64_t bytesOnServer = 0;
    for (const auto& bundle : bundles) bytesOnServer += readFile(concat(folder, "/", bundle.key, ".vantor3d"))->size();
    EXPECT_EQ(ABAssetModel::TotalSize, bytesOnServer);
    ABAssetModel::SynchronizeVersionMap();

    EXPECT_THAT(start(), IsEmpty());
    EXPECT_EQ(ABAssetModel::LocalVersionMap, ABAssetModel::VersionMap());

    bundles["Heroes"].files["Table/Hero.txt"] = "Aria II";
    publish();
    EXPECT_THAT(start(), ElementsAre("Heroes"));
    EXPECT_EQ(textOf("Table/Hero"), "Aria II");
    EXPECT_EQ(cachedFiles().size(), 3);
}

TEST_F(BundleDownloadTest, AFailedDownloadIsReportedLeavesNothingAndCanBeTriedAgain) {
    ASSERT_EQ(fetchMaps(), "");
    const std::string whole = bundles["Items"].pack();
    const auto serve = [&](std::string bytes) {
        return [this, bytes] { server.addFile("assets/Items.vantor3d", bytes); };
    };
    const auto order = [&](std::string kind) {
        return [this, kind] { server.order(kind + " assets/Items.vantor3d"); };
    };
    const std::pair<std::function<void()>, const char*> mishaps[] = {
        {order("stall"), "Time Out"},
        {order("cut"), "0!"},
        {order("rubbish"), "no bundle"},
        {serve(whole.substr(0, 1000)), "damaged or incomplete"},
        {serve(replaceAll(whole, "sss", "sts")), "damaged or incomplete"},
        {serve(BundleContent{"", {{"../../evil.txt", "x"}}}.pack()), "forbidden name"},
        {serve(BundleContent{"", {{"Table/Sword.txt", std::string(2 << 20, 's')}}}.pack()), "longer than expected"},
        {[&] { server.kill(); }, "couldn't connect"},
    };
    for (const auto& [mishap, error] : mishaps) {
        mishap();
        model->StartCaching({"Items"}, listener());
        awaitCompletion();
        EXPECT_THAT(heard, ElementsAre(HasSubstr(error), "0:100", "done 1"));
        EXPECT_THAT(cachedFiles(), IsEmpty()) << error;
    }
    server.restart();
    publish();
    model->StartCaching({"Items"}, listener());
    awaitCompletion();
    EXPECT_THAT(heard, ElementsAre("0:100", "done 1"));
}

TEST_F(BundleDownloadTest, ASlowOneOfUnknownLengthIsWaitedForWhileBytesArrive) {
    ASSERT_EQ(fetchMaps(), "");
    Recorder slowHost;
    slowHost.trickle(BundleContent{"", {{"Table/Hero.txt", "Aria"}}}.pack());
    ABAssetModel::DefaultBaseURL = slowHost.url();
    model->StartCaching({"Heroes"}, listener());
    const double start = Clocks::real();
    while (heard.empty()) {
        slowHost.letAPieceGo();
        frame(5);
    }
    EXPECT_THAT(heard, ElementsAre("0:100", "done 1"));
    EXPECT_GT(Clocks::real() - start, 120);
}

TEST_F(BundleDownloadTest, WhatAKillOrABadDiskLeftInTheCacheIsFetchedAgain) {
    start();
    for (const std::string& file : cachedFiles()) {
        const std::string path = concat(Folders::data, "/bundles/", file);
        if (file.starts_with("Heroes")) ASSERT_TRUE(writeFile(path, readFile(path)->substr(0, 40)));
        if (file.starts_with("Items")) std::rename(path.c_str(), (path + ".77.draft").c_str());
    }
    EXPECT_THAT(start(), UnorderedElementsAre("Heroes", "Items"));
    EXPECT_EQ(textOf("Table/Hero"), "Aria");
}

TEST_F(BundleDownloadTest, EveryEntryOfAListIsAccountedForOnce) {
    addFile("Notes/Local.txt", "here");
    ASSERT_TRUE(writeFile(folder + "/assetMap.txt", *readFile(folder + "/assetMap.txt") + "Ghost\tHeroes\r\n\n"));
    ASSERT_EQ(fetchMaps(), "");
    EXPECT_FALSE(model->GetAsset("Table/Hero"));
    EXPECT_THAT(takeErrors(),
                ElementsAre("Asset in AssetBundles can only be used in asynchronized loading: Table/Hero"));

    model->InceptTask({"Table/Hero", "Ghost", "Folder/", "Nowhere", "Notes/Local"}, listener());
    EXPECT_THAT(heard,
                ElementsAre("2!Illegal Asset Name.", "2:20", "3!asset can not load from resource.", "3:40", "4:60"));
    heard.clear();
    awaitCompletion();
    EXPECT_THAT(heard, ElementsAre("1!asset is missing from the bundle Heroes.", "0:80", "1:100", "done 5"));
    EXPECT_THAT(newlyFetched(), ElementsAre("Heroes"));

    model->StartCaching({"Notes/Local"}, listener());
    EXPECT_THAT(heard, ElementsAre("0!asset is not in Asset Bundle.", "0:100", "done 1"));
    model->InceptTask({}, listener());
    EXPECT_THAT(heard, ElementsAre("done 0"));

    List<Ref<Object>> found;
    model->GetAsset("Table/Skin", {nullptr, [&](Ref<Object> asset) { found.add(asset); }});
    model->GetAllAssets("Heroes", {nullptr, [&](List<Ref<Object>> assets) { found.append(assets); }});
    ASSERT_TRUE(runUntil([&] { return found.size() == 3; }));
    EXPECT_EQ(found[0].as<TextAsset>()->text, "Gala");
}

TEST_F(BundleDownloadTest, TheQueueRunsSoManyAtATimeAndCanBePaused) {
    ASSERT_EQ(fetchMaps(), "");
    server.order("stall assets/Heroes.vantor3d");
    server.order("stall assets/Items.vantor3d");
    model->StartCaching({"Heroes", "Items", "Tent"}, listener());
    runFor(1);
    EXPECT_THAT(newlyFetched(), UnorderedElementsAre("Heroes", "Items"));

    ABAssetModel::PauseAll();
    runFor(1);
    EXPECT_THAT(newlyFetched(), IsEmpty());
    ABAssetModel::ResumeAll();
    awaitCompletion();
    EXPECT_THAT(heard, ElementsAre("1:33", "0:66", "2:100", "done 3"));
}

TEST_F(BundleDownloadTest, CancellingAndLeavingTheSceneTellThoseWhoWait) {
    ASSERT_EQ(fetchMaps(), "");
    addFile("Scenes/Empty.scene", "");
    model->SetWorkerCount(1);
    for (const Action& interrupt : {Action(ABAssetModel::CancelAll), Action([] { Scenes::load("Empty"); })}) {
        server.order("stall assets/Heroes.vantor3d");
        model->StartCaching({"Heroes", "Items"}, listener());
        runFor(0.5f);
        interrupt();
        frames(3);
        EXPECT_THAT(heard, ElementsAre("0!Cancelled", "0:50", "1!Cancelled", "1:100", "done 2"));
    }
}

TEST_F(BundleDownloadTest, AMapThatFailsOrIsMalformedEndsInItsCallbackAndChangesNothing) {
    server.order("stall assets/bundleSize.txt");
    EXPECT_EQ(fetchMaps(), "Time Out");
    EXPECT_THAT(ABAssetModel::GetExpiredAssets(), IsEmpty());
    EXPECT_THAT(logged, testing::Contains("Asset and Version Map is Not Ready!"));

    ASSERT_EQ(fetchMaps(), "");
    for (const char* text : {"Hero", "Hero\tHeroes\nHero\tItems", "Hero\t../Heroes", "Hero\t/etc/x"}) {
        server.addFile("assets/assetMap.txt", text);
        EXPECT_THAT(fetchMaps(), HasSubstr("malformed")) << text;
    }
    EXPECT_THAT(ABAssetModel::GetExpiredAssets(), ElementsAre("Heroes", "Items", "Tent"));
}

TEST(BundleMaps, VersionsStandOnEverySecondLine) {
    EXPECT_EQ(*ABAssetModel::ParseVersionMapText("a\t1\r\nother\r\n\r\nskipped\nb\t2\nc\t3\n"),
              (ABAssetModel::VersionTable{{"a", 1}, {"b", 2}}));
    EXPECT_FALSE(ABAssetModel::ParseVersionMapText("a\tone"));
    EXPECT_FALSE(ABAssetModel::ParseSizeMapText("a\t-1"));
    EXPECT_EQ(ABAssetModel::GetLastFolderName("a\\b/c/"), "c");
}

TEST_F(BundleDownloadTest, FileLoadersEndInOneCallback) {
    using namespace GLib;
    server.addFile("assets/note.txt", "hello");
    const struct {
        GUtFileLoader::FnLoaderCreator create;
        std::string directory;
    } kinds[] = {
        {[]() -> Ref<GUtFileLoaderBase> { return make<GUtFileLoaderWww>(); }, ABAssetModel::DefaultBaseURL + "/"},
        {[]() -> Ref<GUtFileLoaderBase> { return make<GUtFileLoaderWww>(); }, folder},
        {[]() -> Ref<GUtFileLoaderBase> { return make<GUtFileLoaderHttp>(); }, ABAssetModel::DefaultBaseURL},
        {[]() -> Ref<GUtFileLoaderBase> { return make<GUtFileLoaderFile>(); }, folder},
    };
    for (const auto& kind : kinds) {
        GUtFileLoader facade;
        facade.CreateLoader = {nullptr, [&] {
                                   const Ref<GUtFileLoaderBase> loader = kind.create();
                                   loader->SetWorkingDirectory(kind.directory);
                                   return loader;
                               }};
        List<std::string> results;
        const GUtFileLoader::FnOnFileLoaded note{nullptr, [&](GUtFileLoader& loader, const std::string& error) {
                                                     results.add(loader.Context().value_or(error));
                                                 }};
        facade.Load("note.txt", note, false);
        facade.Load("note.txt", note, true);
        EXPECT_THAT(results, ElementsAre("hello"));
        frames(5);
        facade.Load("note.txt", note, true);
        facade.Cancel();
        frames(5);
        EXPECT_THAT(results, ElementsAre("hello", "hello", "Cancelled"));

        const bool began = facade.Load("missing.txt", note, true);
        frames(5);
        EXPECT_EQ(results.size(), began ? 4 : 3);
        EXPECT_EQ(facade.Context(), std::nullopt);
    }
    EXPECT_THROW(GUtFileLoaderFile().SetWorkingDirectory(folder + "/nowhere"), Fault);
}

class ProxyListener : public Component {
public:
    std::string heard;
    void Hear(const std::string& word) { heard += word; }
    static const Type description;
};
DESCRIBE(ProxyListener, heard, Hear)

TEST_F(BundleDownloadTest, ProxiesShareADownloadAndHoldBackCalls) {
    const Ref<SceneObject> camp =
        spawn(concat("Camp\n  + AssetBundleManager\n  Tent repeat=2\n    + ProxyListener\n    + ProxyObject AssetPath=",
                     ABAssetModel::DefaultBaseURL, "/"));
    const Ref<ProxyObject> proxy = camp->getBelow<ProxyObject>();
    proxy->AsyncMethod("Hear", "b");
    proxy->AsyncMethod([](SceneObject& own) { own.get<ProxyListener>()->Hear("a"); });
    EXPECT_FALSE(proxy->Asset());
    runFor(0.5f);
    proxy->AsyncMethod("Hear", "c");

    EXPECT_EQ(camp->getBelow<ProxyListener>()->heard, "abc");
    EXPECT_EQ(camp->allBelow<TextAssetCollector>().size(), 2);
    EXPECT_EQ(proxy->Asset()->path(), "Camp/Tent/Tent(Clone)");
    EXPECT_THAT(newlyFetched(), ElementsAre("Tent"));
}

} // namespace
