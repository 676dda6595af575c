/*
 * Brings listed assets into a model's cache, from the app's own files or from downloaded bundles,
 * and tells a listener how it goes. A list gets a counter, its bundled entries are grouped so that
 * a bundle is asked for once, and the loader's callback reports those entries and counts them off
 * until the last one completes the list. The methods that take a callback for the asset itself
 * pass by the cache. The cache belongs to one model, while the maps and the download queue are
 * shared by all.
 */
#include "game/assets/ABAssetModel.h"

#include "engine/assets/Folders.h"
#include "game/assets/GUtAssetBundleLoader.h"
#include "game/assets/ReadAssetFile.h"

#include <memory>

using GLib::GUtAssetBundleLoader;

/// Keeps count of one list's entries and tells its listener.
class ABAssetModel::Counter final : public Object {
public:
    // The total must be the length of the list given to Begin. Completion comes when that many
    // entries have been counted, so each must be counted exactly once, whether it failed or not.
    Counter(int total, Listener listener) : total(total), listener(std::move(listener)) {}

    /// The entries with a name; the others have failed by the time it returns.
    List<Meta> Begin(const List<std::string>& paths) {
        // With an empty list nothing is ever counted, so the completion has to be told here.
        if (paths.empty()) listener.onLoadComplete.callIfSet(0);
        List<Meta> entries;
        for (int i = 0; i < paths.size(); ++i) {
            // The index is the place in the caller's list and stays with the entry when others are
            // filtered out.
            if (fileNameOf(paths[i]).empty()) Settle({paths[i], i}, "Illegal Asset Name.");
            else entries.add({paths[i], i});
        }
        return entries;
    }
    void Report(const Meta& entry, const std::string& error) const {
        if (!error.empty()) listener.onLoadError.callIfSet(entry.index, error);
    }
    void AddCount(const Meta& entry) {
        // Decided before the listener runs: if its progress handler led to further entries being
        // counted, a later look at the count could complete the list twice. The third of 4 entries
        // reports 0.75.
        const bool isLast = ++current == total;
        listener.onLoadProgress.callIfSet(entry.index, static_cast<float>(current) / total);
        if (isLast) listener.onLoadComplete.callIfSet(total);
    }
    void Settle(const Meta& entry, const std::string& error) {
        Report(entry, error);
        AddCount(entry);
    }

private:
    const int total;
    int current = 0;
    const Listener listener;
};

namespace {

/// Empty for an asset that lies in none.
std::string BundleOf(std::string_view path) { return ABAssetModel::AssetToBundleMap().valueOr(fileNameOf(path)); }

Ref<Object> AssetIn(Bundle& bundle, std::string_view bundleName, std::string_view path) {
    // An asset named like its bundle is the bundle's main asset; any other is looked up by its
    // file name.
    return fileNameOf(path) == bundleName ? bundle.loadMainAsset() : bundle.load(fileNameOf(path));
}

} // namespace

void ABAssetModel::InceptTask(const List<std::string>& paths, const Listener& listener) {
    const auto counter = make<Counter>(paths.size(), listener);
    List<Meta> uncached, bundled;
    // Entries already in the cache are counted before anything is loaded.
    for (const Meta& entry : counter->Begin(paths)) {
        if (CachedAssetMap.contains(fileNameOf(entry.name))) counter->AddCount(entry);
        else uncached.add(entry);
    }
    for (const Meta& entry : uncached) {
        // Bundled entries wait for their download. The others are read from the app at once, so
        // their progress, and even the completion, can be told before this method returns.
        if (!BundleOf(entry.name).empty()) bundled.add(entry);
        else counter->Settle(entry, GetAsset(entry.name) ? "" : "asset can not load from resource.");
    }
    Download(bundled, counter, Purpose::load);
}

void ABAssetModel::InceptTaskAcrossScenes(const List<std::string>& paths, const Listener& listener) {
    // Shared, because the two callbacks are separate objects and must see the same errors. Each
    // attempt makes its own, so errors of an earlier attempt are never told.
    const auto errors = std::make_shared<Dictionary<int, std::string>>();
    const auto note = [errors](int index, const std::string& error) { (*errors)[index] = error; };
    const auto finish = [this, paths, listener, errors](int total) {
        // One cancelled entry is enough to start the whole list again. What has arrived meanwhile
        // is found in the cache and only counted: if just the last of 3 entries was cut off, the
        // first two aren't loaded anew.
        if (errors->values().contains(GUtAssetBundleLoader::CancelledError))
            return InceptTaskAcrossScenes(paths, listener);
        for (const auto& [index, error] : *errors) listener.onLoadError.callIfSet(index, error);
        listener.onLoadComplete.callIfSet(total);
    };
    InceptTask(paths, {.onLoadError = {this, note}, .onLoadComplete = {this, finish}});
}

void ABAssetModel::StartCaching(const List<std::string>& names, const Listener& listener) {
    const auto counter = make<Counter>(names.size(), listener);
    const List<Meta> entries = counter->Begin(names);
    // These entries remain in the list but aren't counted twice, since HandleBundleMapping leaves
    // out whatever has no bundle.
    for (const Meta& entry : entries)
        if (BundleOf(entry.name).empty()) counter->Settle(entry, "asset is not in Asset Bundle.");
    Download(entries, counter, Purpose::cacheOnly);
}

Dictionary<std::string, List<ABAssetModel::Meta>> ABAssetModel::HandleBundleMapping(const List<Meta>& entries) {
    Dictionary<std::string, List<Meta>> byBundle;
    for (const Meta& entry : entries)
        if (const std::string bundleName = BundleOf(entry.name); !bundleName.empty()) byBundle[bundleName].add(entry);
    return byBundle;
}

void ABAssetModel::Download(const List<Meta>& entries, const Ref<Counter>& counter, Purpose purpose) {
    for (const auto& [name, held] : HandleBundleMapping(entries)) {
        // Holds its own copy of the bundle's entries, as it may run long after this loop has
        // ended.
        const auto settle = [this, held, counter, purpose](Ref<Bundle> bundle, const std::string& bundleName,
                                                           const std::string& error, std::string_view) {
            // With a bundle to load from, the asset is taken into the cache and a missing one is
            // that entry's error. Otherwise the loader's error, empty after a success, goes to
            // every entry of the bundle.
            for (const Meta& entry : held)
                counter->Report(entry, bundle && purpose == Purpose::load
                                           ? TakeFromBundle(*bundle, bundleName, entry.name)
                                           : error);
            // Counted in a second pass, so that when the listener hears of progress, all of this
            // bundle's assets are in the cache and their errors told.
            for (const Meta& entry : held) counter->AddCount(entry);
        };
        LoadBundle(DefaultBaseURL, name, WorkerCount(), {this, settle});
    }
}

/// Answers the error, if there is one.
std::string ABAssetModel::TakeFromBundle(Bundle& bundle, const std::string& bundleName, std::string_view path) {
    const Ref<Object> asset = AssetIn(bundle, bundleName, path);
    if (!asset) return concat("asset is missing from the bundle ", bundleName, ".");
    // Stored by file name, so assets of the same file name in different folders share one place
    // and the later one holds.
    CachedAssetMap[fileNameOf(path)] = asset;
    return {};
}

Ref<Object> ABAssetModel::GetAsset(std::string_view path) {
    const std::string_view name = fileNameOf(path);
    if (name.empty()) return nullptr;
    // The cache comes first, which is how a bundled asset that a task has brought can be had here.
    // Without it a bundled asset would need a download, which can't be waited for, so it is
    // refused below.
    if (const Ref<Object>* cached = CachedAssetMap.find(name)) return *cached;
    if (!BundleOf(name).empty()) {
        logError("Asset in AssetBundles can only be used in asynchronized loading: ", path);
        return nullptr;
    }
    const Ref<Object> asset = ReadAssetFile::Load(path);
    // A missing asset isn't remembered, so the next call tries to read it again.
    if (asset) CachedAssetMap[name] = asset;
    return asset;
}

void ABAssetModel::GetAsset(std::string_view path, const Callback<void(Ref<Object>)>& onLoaded) {
    if (!onLoaded) return;
    if (BundleOf(path).empty()) return onLoaded(ReadAssetFile::Load(path));
    // The path is copied into a string, since the caller's view may be gone when the bundle
    // arrives.
    const auto hand = [path = std::string(path), onLoaded](Ref<Bundle> bundle, const std::string& bundleName,
                                                           const std::string&, std::string_view) {
        onLoaded(bundle ? AssetIn(*bundle, bundleName, path) : nullptr);
    };
    LoadBundle(DefaultBaseURL, BundleOf(path), WorkerCount(), {this, hand});
}

void ABAssetModel::GetAllAssets(std::string_view path, const Callback<void(List<Ref<Object>>)>& onLoaded) {
    if (!onLoaded) return;
    if (BundleOf(path).empty()) {
        List<Ref<Object>> assets;
        // The files are listed with their extensions, but Resources is asked without them. Files
        // that it can't find as an object are left out.
        for (const std::string& file : listFiles(concat(Folders::content, "/", path)))
            if (const auto asset = Resources::find<Object>(concat(path, "/", withoutExtension(file))))
                assets.add(asset);
        return onLoaded(assets);
    }
    const auto hand = [onLoaded](Ref<Bundle> bundle, const std::string&, const std::string&, std::string_view) {
        // A bundle that failed to load gives an empty list, so the callback can't tell it from one
        // without assets.
        onLoaded(bundle ? bundle->loadAll() : List<Ref<Object>>());
    };
    LoadBundle(DefaultBaseURL, BundleOf(path), WorkerCount(), {this, hand});
}

void ABAssetModel::ReleaseAssets(const List<std::string>& paths, bool unloadAsset) {
    // The cache lets go first, or its own references would still keep the assets in use during the
    // unloading.
    for (const std::string& path : paths) CachedAssetMap.erase(fileNameOf(path));
    if (unloadAsset) Resources::unloadUnused();
}

void ABAssetModel::ReleaseAssetMap(bool unloadAsset) {
    CachedAssetMap.clear();
    if (unloadAsset) Resources::unloadUnused();
}

void ABAssetModel::LoadBundle(const std::string& baseUrl, const std::string& bundleName, int workerCount,
                              LoadingCallback callback) {
    const auto loader = make<GUtAssetBundleLoader>();
    loader->SetWorkingDirectory(baseUrl);
    loader->Version = GetAssetBundleVersion(bundleName);
    loader->ListedBytes = SizeMap().valueOr(bundleName);
    loader->WorkerCount = workerCount;
    const auto relay = [bundleName, callback](GLib::GUtFileLoaderBase& base, const std::string& error) {
        // The cast holds because this callback is only given to the bundle loader made above.
        const auto& loaded = static_cast<GUtAssetBundleLoader&>(base);
        if (!error.empty()) logWarning("The bundle ", bundleName, " was not loaded: ", error);
        callback(loaded.AssetBundle(), bundleName, error, loaded.DataBytes());
    };
    loader->Load(bundleName, {nullptr, relay});
}

void ABAssetModel::CancelAll() {
    // The shared reference is cleared before the queue is destroyed, so that code running during
    // the destruction no longer finds it.
    if (const Ref<SceneObject> queue = std::exchange(GUtAssetBundleLoader::AssistObject, nullptr)) queue->destroyNow();
}

void ABAssetModel::PauseAll() { GUtAssetBundleLoader::PauseAll(); }
void ABAssetModel::ResumeAll() { GUtAssetBundleLoader::ResumeAll(); }
