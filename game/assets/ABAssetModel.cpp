#include "game/assets/ABAssetModel.h"

#include "engine/assets/Resources.h"
#include "game/assets/ReadAssetFile.h"

void ABAssetModel::InceptTask(const List<std::string>& paths, const Listener& listener) {
    for (int i = 0; i < paths.size(); ++i) {
        if (fileNameOf(paths[i]).empty()) listener.onLoadError.callIfSet(i, "Illegal Asset Name.");
        else if (!GetAsset(paths[i])) listener.onLoadError.callIfSet(i, "asset can not load from resource.");
        listener.onLoadProgress.callIfSet(i, static_cast<float>(i + 1) / paths.size());
    }
    listener.onLoadComplete.callIfSet(paths.size());
}

Ref<Object> ABAssetModel::GetAsset(std::string_view path) {
    const std::string_view name = fileNameOf(path);
    if (name.empty()) return nullptr;
    if (const Ref<Object>* cached = CachedAssetMap.find(name)) return *cached;
    const Ref<Object> asset = ReadAssetFile::Load(path);
    if (asset) CachedAssetMap[name] = asset;
    return asset;
}

void ABAssetModel::GetAsset(std::string_view path, const Callback<void(Ref<Object>)>& onLoaded) {
    if (onLoaded) onLoaded(ReadAssetFile::Load(path));
}

void ABAssetModel::ReleaseAssetMap(bool unloadAsset) {
    CachedAssetMap.clear();
    if (unloadAsset) Resources::unloadUnused();
}
