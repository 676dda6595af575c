#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Bundle;
}

/// Loads assets for one user and keeps them until it releases them: from the downloadable bundle in which the asset map
/// places them, and otherwise from the app itself. Within bundles and the cache an asset is known by its file name.
///
/// `AssetUpdate` fetches the maps and all new bundles before the login. What may have come with them is then asked for
/// here: tables, texts, animation events. Models and effects always ship with the app, so scenes take them from their
/// `ResourcesLoader`, and anybody else by `ReadAssetFile`.
///
/// The class-level half holds the three maps of the asset server. While they are empty, everything comes from the app.
class ABAssetModel : public Object {
public:
    using NameMap = Dictionary<std::string, std::string>;
    using VersionTable = Dictionary<std::string, int>;
    using SizeTable = Dictionary<std::string, std::int64_t>;
    /// The error is empty after a success.
    using FnOnDownloaded = Callback<void(const std::string& error)>;
    using LoadingCallback = Callback<void(Ref<Bundle> bundle, const std::string& bundleName, const std::string& error,
                                          std::string_view bytes)>;

    /// Hears how the loading of a list goes. Any of the three may run before the call that starts it returns.
    struct Listener {
        using FnErrorHandler = Callback<void(int index, const std::string& error)>;
        using FnProgressHandler = Callback<void(int index, float progress)>;
        using FnCompleteHandler = Callback<void(int total)>;

        FnErrorHandler onLoadError;
        /// For every entry, failed or not, after its error.
        FnProgressHandler onLoadProgress;
        /// Once, when every entry has been loaded, has failed or was cancelled.
        FnCompleteHandler onLoadComplete;
    };

    /// Loads the listed assets into this model's cache.
    void InceptTask(const List<std::string>& paths, const Listener& listener = {});
    /// The same for a load that belongs to no scene: the downloads that a change of scene, or `CancelAll`, cuts off
    /// are started again. The listener hears only the errors of the last attempt and the completion.
    void InceptTaskAcrossScenes(const List<std::string>& paths, const Listener& listener);
    /// Only brings the bundles of the listed assets into the download cache.
    void StartCaching(const List<std::string>& names, const Listener& listener = {});
    /// From this model's cache, or else from the app; nothing when it is missing or lies in a bundle.
    Ref<Object> GetAsset(std::string_view path);
    /// What a task has brought; nothing when it has failed.
    template<class T> Ref<T> Loaded(std::string_view path) const {
        return CachedAssetMap.valueOr(fileNameOf(path)).template as<T>();
    }
    /// Passes by the cache. The callback gets nothing for a missing asset, and may run before this returns.
    void GetAsset(std::string_view path, const Callback<void(Ref<Object>)>& onLoaded);
    /// All of the asset's bundle, or all that the app has in the folder of that path.
    void GetAllAssets(std::string_view path, const Callback<void(List<Ref<Object>>)>& onLoaded);
    void ReleaseAssets(const List<std::string>& paths, bool unloadAsset);
    void ReleaseAssetMap(bool unloadAsset);
    void StopAssetLoading() { CachedAssetMap.clear(); }

    int WorkerCount() const { return m_workerCount > 0 ? m_workerCount : DefaultWorkerCount; }
    void SetWorkerCount(int count) { m_workerCount = count; }

    Dictionary<std::string, Ref<Object>> CachedAssetMap;

    // The downloads of all models

    static void LoadBundle(const std::string& baseUrl, const std::string& bundleName, int workerCount,
                           LoadingCallback callback);
    /// What was under way fails with "Cancelled" in the next frame.
    static void CancelAll();
    static void PauseAll();
    static void ResumeAll();

    // The maps. One that fails to arrive, or is malformed, leaves the former in place.

    static void DownloadAssetBundleMap(const std::string& fileName, FnOnDownloaded callback);
    static void DownloadVersionMap(const std::string& fileName, FnOnDownloaded callback);
    static void DownloadSizeMap(const std::string& fileName, FnOnDownloaded callback);
    static void Initialize(NameMap assetToBundleMap, VersionTable versionMap);
    /// All three maps have arrived.
    static bool Initialized();

    static const NameMap& AssetToBundleMap();
    static NameMap AssetToBundleMap_ExceptTable() { return ParseAssetMapText_ExceptTable(AssetToBundleMap()); }
    static const VersionTable& VersionMap();
    static const SizeTable& SizeMap();
    static bool LookupBundleName(std::string_view assetName, std::string& bundleName);
    static int GetAssetBundleVersion(std::string_view bundleName) { return VersionMap().valueOr(bundleName); }

    /// The bundles that the download cache lacks at their current version, each once.
    static List<std::string> GetExpiredAssets();
    static bool IsCachingReady();
    /// Saves the version map on the device; the next download of it reads that copy as `LocalVersionMap`.
    static void SynchronizeVersionMap();
    static bool IsVersionCached(std::string_view bundleName, int version);

    static Result<NameMap> ParseAssetMapText(std::string_view text);
    static Result<VersionTable> ParseVersionMapText(std::string_view text);
    static Result<SizeTable> ParseSizeMapText(std::string_view text);
    static NameMap ParseAssetMapText_ExceptTable(NameMap source);
    static VersionTable PostProcessVersionMapToLocal();
    static std::string MergePath(std::string_view path, std::string_view fileName);
    static std::string GetLastFolderName(std::string_view path);

    static inline std::string DefaultBaseURL;
    static inline int DefaultWorkerCount = 2;
    /// In bytes: of all bundles, until the download screen sets it to those it is about to fetch.
    static inline std::int64_t TotalSize = 0;
    static inline VersionTable LocalVersionMap;

private:
    class Counter;
    /// One entry of a list.
    struct Meta {
        std::string name;
        int index;
    };
    enum class Purpose { load, cacheOnly };

    static Dictionary<std::string, List<Meta>> HandleBundleMapping(const List<Meta>& entries);
    void Download(const List<Meta>& entries, const Ref<Counter>& counter, Purpose purpose);
    std::string TakeFromBundle(Bundle& bundle, const std::string& bundleName, std::string_view path);

    int m_workerCount = 0;
};
