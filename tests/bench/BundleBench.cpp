/*
 * Publishes 20 bundles on a practice server, downloads them with five workers and finds the frame
 * that costs the main thread most. Frames are turned by hand until the callback for completion
 * sets a flag.
 */
#include "game/assets/ABAssetModel.h"
#include "game/assets/BundlePublisher.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"
#include "tests/support/PracticeServer.h"

#include <ctime>

namespace {

class BundleBench : public EngineTest {};

// Hand-driven frames wait for transfers and workers, so what counts is the time that the main thread itself computes.
double mainThreadMilliseconds() {
    // This clock counts the processor time of the calling thread alone, so it has to be read on
    // the main thread. 2 s and 500,000,000 ns give 2,500 ms.
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

TEST_F(BundleBench, Downloading) {
    PracticeServer server;
    Dictionary<std::string, BundleContent> bundles;
    ABAssetModel::NameMap assetMap;
    for (int i = 0; i < 20; ++i) {
        const std::string name = concat("Bundle", i);
        // Each bundle is filled with a letter of its own, from a to t, so no two have the same
        // content.
        bundles[name].files[name + ".bytes"] = std::string(500'000, 'a' + i);
        assetMap[name] = name;
    }
    ASSERT_TRUE(PublishBundles(bundles, server.dataFolder() + "/files/assets"));
    ABAssetModel::DefaultBaseURL = server.url() + "/assets";
    ABAssetModel::Initialize(assetMap, {});

    bool done = false;
    const auto model = make<ABAssetModel>();
    model->SetWorkerCount(5);
    // The callbacks hold references to locals, which stay alive because the loop below ends only
    // when done is set. An error is noted as a failure of the test.
    model->StartCaching(bundles.keys(), {.onLoadError = [](int, const std::string& error) { ADD_FAILURE() << error; },
                                         .onLoadComplete = {nullptr, [&](int) { done = true; }}});
    double longest = 0;
    while (!done) {
        const double start = mainThreadMilliseconds();
        frame();
        longest = std::max(longest, mainThreadMilliseconds() - start);
    }
    reportBudget("The longest frame while 20 bundles of 500 kB download, 5 at a time", longest, 16);
}

} // namespace
