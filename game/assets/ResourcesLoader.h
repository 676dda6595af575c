#pragma once
#include "game/foundation/Engine.h"

/// Preloads and keeps the assets of one 3D scene, a few files a frame so that the loading page keeps moving.
/// Each model, effect and window is also copied once in the life of the process, which takes the cost of its first use
/// out of the fight.
///
/// The lists of what a scene needs are made elsewhere (`ZephLoadingState`, for a battle). What isn't on them is read
/// when it is asked for, which works and costs a stutter. The interface has `Resources` and doesn't need this.
class ResourcesLoader : public Component {
public:
    using AssetMap = Dictionary<std::string, Ref<Object>>;

    /// A new one logs what it hears.
    struct Listener {
        Listener();

        Callback<void(int done, int total)> onLoadProgress;
        /// Once, with the real time at which the preload began.
        Callback<void(float startSeconds)> onLoadComplete;
    };

    /// Reads up to `workerCount` new files a frame. A missing file counts as done. Sounds are taken on demand.
    void Load(const List<std::string>& paths, const Listener& listener, int workerCount);
    /// Drops what the room being left needed and the next one doesn't.
    void UpdateMap(const List<std::string>& leftRoom, const List<std::string>& nextRoom);

    /// Nothing when it is missing.
    Ref<Object> GetAsset(std::string_view path, bool keep = true);
    /// A kept asset of that file name, from whatever folder; else the one in `folder`, which ends in a slash.
    Ref<Object> GetSFXAsset(std::string_view fileName, std::string_view folder);
    /// The same, but nothing is kept before the scene has finished loading.
    Ref<Object> GetSoundAsset(std::string_view fileName, std::string_view folder);

private:
    static const Type description;

    Routine Preload(List<std::string> paths, Listener listener, int workerCount);
    void Keep(std::string_view path, const Ref<Object>& asset);
    /// The map in which such a path is also kept by its file name; nullptr for most.
    AssetMap* FileNameMapOf(std::string_view path);
    static void AddAsset(std::string_view path, const Ref<Object>& asset, AssetMap& byFileName);
    static void RemoveAsset(std::string_view path, AssetMap& byFileName) { byFileName.erase(fileNameOf(path)); }
    static void WarmUp(const std::string& path, const Ref<Object>& asset);

    AssetMap map;
    AssetMap SoundMap;
    AssetMap SFXMap;

    static inline Dictionary<std::string, bool> createNDestroyList;
};
