#include "game/startup/AssetUpdate.h"

#include "engine/net/BundleDownload.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/ABAssetModel.h"
#include "game/assets/localization/LocalizationEx.h"
#include "game/data/CommonData.h"
#include "game/net/CUIWebService.h"
#include "game/session/Main.h"
#include "game/startup/Awaited.h"

DESCRIBE(AssetUpdate, Status, Bar, Count, ("private"), m_outcome, m_missing, m_bundleCount)

namespace {

/// How many bundles load side by side. The scene's first model settles it for all.
constexpr int workerCount = 5;

std::string BundleAddress() {
    const Configuration& config = Main::Instance()->Config();
    return config.IgnoresAssetUrls() ? config.AssetUrl : CUIWebService::m_sAssetURL;
}

std::int64_t BytesOfBundles(const List<std::string>& bundles) {
    std::int64_t bytes = 0;
    for (const std::string& bundle : bundles) bytes += ABAssetModel::SizeMap().valueOr(bundle);
    return bytes;
}

/// Nothing when it is missing, which is logged.
Ref<TextAsset> StartupText(const ABAssetModel& model, const std::string& path) {
    const Ref<TextAsset> text = model.CachedAssetMap.valueOr(fileNameOf(path)).as<TextAsset>();
    if (!text) logError("Failed to load table ", path);
    return text;
}

} // namespace

Routine AssetUpdate::Run() {
    m_outcome = Outcome::ready;
    ABAssetModel::DefaultBaseURL = BundleAddress();
    if (ABAssetModel::DefaultBaseURL.empty()) {
        // The maps of an earlier area would still place the tables in its bundles.
        ABAssetModel::Initialize({}, {});
    } else {
        co_await DownloadMaps();
        if (m_outcome == Outcome::ready) co_await DownloadBundles();
        if (m_outcome != Outcome::ready) co_return;
        ABAssetModel::SynchronizeVersionMap();
    }
    Status->setKey("LSReadingData");
    co_await LoadStartupTables();
    co_await LoadTables();
}

void AssetUpdate::whenDestroyed() {
    if (!m_missing.empty()) ABAssetModel::CancelAll();
}

Routine AssetUpdate::DownloadMaps() {
    Status->setKey("LSCheckingUpdates");
    const List<Ref<Awaited<std::string>>> errors{make<Awaited<std::string>>(), make<Awaited<std::string>>(),
                                                 make<Awaited<std::string>>()};
    ABAssetModel::DownloadAssetBundleMap("assetMap.txt", errors[0]->Taker());
    ABAssetModel::DownloadVersionMap("bundleTable.txt", errors[1]->Taker());
    ABAssetModel::DownloadSizeMap("bundleSize.txt", errors[2]->Taker());
    for (const Ref<Awaited<std::string>>& error : errors) {
        co_await error;
        if (!error->value.empty()) m_outcome = Outcome::downloadFailed;
    }
}

Routine AssetUpdate::DownloadBundles() {
    constexpr int automaticRetries = 5;
    m_missing = ABAssetModel::GetExpiredAssets();
    if (m_missing.empty()) co_return;
    const auto online = make<Signal>();
    CUIWebService::CheckConnect(online->Raiser());
    co_await online;

    m_bundleCount = m_missing.size();
    ABAssetModel::TotalSize = BytesOfBundles(m_missing);
    Status->setKey("LSDownloading");
    ShowProgress();
    Bar->object().setActive(true);
    for (int retries = 0; retries <= automaticRetries && !m_missing.empty() && m_outcome == Outcome::ready; ++retries)
        co_await DownloadMissing();
    Bar->object().setActive(false);
    if (!m_missing.empty() && m_outcome == Outcome::ready) m_outcome = Outcome::downloadFailed;
}

Routine AssetUpdate::DownloadMissing() {
    const List<std::string> bundles = m_missing;
    const auto failed = std::make_shared<List<int>>();
    const auto onSettled = [this, bundles, failed](int index, float) {
        if (isDestroyed() || failed->contains(index)) return;
        m_missing.remove(bundles[index]);
        ShowProgress();
    };
    const auto onError = [this, failed](int index, const std::string& error) {
        failed->add(index);
        if (error.starts_with(BundleDownload::notKept)) m_outcome = Outcome::diskFull;
    };
    const auto ended = make<Signal>();
    const auto model = make<ABAssetModel>();
    model->SetWorkerCount(workerCount);
    model->StartCaching(bundles, {.onLoadError = {this, onError},
                                  .onLoadProgress = {this, onSettled},
                                  .onLoadComplete = {nullptr, [ended](int) { ended->Raise(); }}});
    co_await ended;
}

void AssetUpdate::ShowProgress() const {
    constexpr double bytesPerMegabyte = 1 << 20;
    const double total = ABAssetModel::TotalSize, arrived = total - BytesOfBundles(m_missing);
    Bar->setValue(shareOf(0, total, arrived));
    Count->setText(formatText("{0:F2} / {1:F2} MB  ({2}/{3})", arrived / bytesPerMegabyte, total / bytesPerMegabyte,
                              m_bundleCount - m_missing.size(), m_bundleCount));
}

Routine AssetUpdate::LoadStartupTables() {
    GUtTable& profiles = TheTables().mLanguageProfile;
    const std::string builtInTexts(LocalizationEx::BuiltInTable);
    const auto loaded = make<Signal>();
    const auto model = make<ABAssetModel>();
    model->SetWorkerCount(workerCount);
    model->InceptTask({profiles.ResourcePath(), builtInTexts},
                      {.onLoadComplete = {nullptr, [loaded](int) { loaded->Raise(); }}});
    co_await loaded;

    if (const Ref<TextAsset> table = StartupText(*model, profiles.ResourcePath())) {
        profiles.Reset();
        profiles.SetTextAsset(table->text);
        Main::Instance()->TakeLanguageProfiles();
    }
    if (const Ref<TextAsset> table = StartupText(*model, builtInTexts))
        LocalizationEx::SetResourceTable(builtInTexts, table->text);
}

// Most tables are parsed only when they are first read, so all are taken in at once: one a frame would keep the player
// waiting for three seconds.
Routine AssetUpdate::LoadTables() {
    CommonData& data = TheTables();
    const auto tablesEnded = make<Signal>(), tableMissing = make<Signal>();
    const auto textsComplete = make<Awaited<bool>>();
    data.ResetAssetBundleTables();
    data.OnLoadTableFinish = tablesEnded->Raiser();
    data.OnLoadTableError = {nullptr, [tableMissing](const std::string&) { tableMissing->Raise(); }};
    data.LoadDataFromCache(false);
    LocalizationEx::LoadAssetBundleTable({textsComplete, &Awaited<bool>::Take}, false);
    co_await tablesEnded;
    co_await textsComplete;

    if (tableMissing->isDone() || !data.CachedTableLoaded() || !textsComplete->value) {
        m_outcome = Outcome::tablesFailed;
        co_return;
    }
    // The derived lists hold items, which take their names as they are made.
    LocalizationEx::ReloadTableFiles();
    data.MakeAssociation();
    Main::Instance()->ParseTableDatas();
}
