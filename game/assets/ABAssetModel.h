#pragma once
#include "game/foundation/Engine.h"

/// Loads assets for one user and keeps them until it releases them.
class ABAssetModel : public Object {
public:
    /// Hears how the loading of a list goes. Any of the three may run before `InceptTask` returns.
    struct Listener {
        Callback<void(int index, const std::string& error)> onLoadError;
        Callback<void(int index, float progress)> onLoadProgress;
        /// Once, when every entry has been loaded or has failed.
        Callback<void(int total)> onLoadComplete;
    };

    /// Loads the listed assets into the cache.
    void InceptTask(const List<std::string>& paths, const Listener& listener);
    /// From the cache, or else from the app's own assets; nothing when it is missing.
    Ref<Object> GetAsset(std::string_view path);
    /// Passes by the cache. The callback gets nothing for a missing asset, and may run before this returns.
    void GetAsset(std::string_view path, const Callback<void(Ref<Object>)>& onLoaded);
    void ReleaseAssetMap(bool unloadAsset);

    /// By file name, without folders.
    Dictionary<std::string, Ref<Object>> CachedAssetMap;
};
