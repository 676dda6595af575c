#include "game/assets/ResourcesLoader.h"

#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "game/assets/ReadAssetFile.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/session/Scene3D.h"
#include "game/foundation/logging/DebugFight.h"
#include "game/foundation/pools/NewObjectPool.h"

DESCRIBE(ResourcesLoader, ("private"), map, SoundMap, SFXMap)

namespace {

bool IsEffectPath(std::string_view path) {
    return containsText(path, "SFX/") && !containsText(path, "SFX/_Animation/");
}

bool IsModelPath(std::string_view path) { return containsText(path, "Model/") && !ReadAssetFile::IsClipPath(path); }

} // namespace

ResourcesLoader::Listener::Listener()
    : onLoadProgress([](int done, int total) { DebugFight::Log(done, "/", total); }),
      onLoadComplete([](float) { DebugFight::Log("load end."); }) {}

void ResourcesLoader::Load(const List<std::string>& paths, const Listener& listener, int workerCount) {
    List<std::string> distinct;
    for (const std::string& path : paths)
        if (!path.empty() && !distinct.contains(path)) distinct.add(path);
    run(Preload(distinct, listener, std::max(workerCount, 1)));
}

// Files are read in one frame and taken in in the next, so that no frame pays for both.
Routine ResourcesLoader::Preload(List<std::string> paths, Listener listener, int workerCount) {
    const float startSeconds = Clocks::real();
    for (int next = 0, done = 0; done < paths.size();) {
        AssetMap read;
        for (; next < paths.size() && read.size() < workerCount; ++next) {
            const std::string& path = paths[next];
            if (map.contains(path)) listener.onLoadProgress(++done, paths.size());
            else read[path] = ReadAssetFile::Load(path);
        }
        if (!read.empty()) co_await nextFrame();

        int worker = 0;
        for (const auto& [path, asset] : read) {
            if (asset) {
                DebugFight::Log("Thread", ++worker, ",  Async PreLoading ...OK => ", path);
                WarmUp(path, asset);
                Keep(path, asset);
            } else {
                DebugFight::Log("Thread", ++worker, ", (X) ", path, " is not exist.");
            }
            listener.onLoadProgress(++done, paths.size());
        }
    }
    listener.onLoadComplete.callIfSet(startSeconds);
}

void ResourcesLoader::UpdateMap(const List<std::string>& leftRoom, const List<std::string>& nextRoom) {
    for (const std::string& path : leftRoom) {
        if (nextRoom.contains(path)) continue;
        map.erase(path);
        const auto monsterPool = NewObjectPool<NPCController>::Instance();
        if (AssetMap* byFileName = FileNameMapOf(path)) RemoveAsset(path, *byFileName);
        else if (IsModelPath(path) && monsterPool) monsterPool->Release(fileNameOf(path));
    }
}

Ref<Object> ResourcesLoader::GetAsset(std::string_view path, bool keep) {
    if (path.empty()) return nullptr;
    if (const Ref<Object>* kept = map.find(path)) return *kept;
    const Ref<Object> asset = ReadAssetFile::Load(path);
    if (asset && keep) Keep(path, asset);
    return asset;
}

Ref<Object> ResourcesLoader::GetSFXAsset(std::string_view fileName, std::string_view folder) {
    const Ref<Object>* kept = SFXMap.find(fileName);
    return kept ? *kept : GetAsset(concat(folder, fileName));
}

Ref<Object> ResourcesLoader::GetSoundAsset(std::string_view fileName, std::string_view folder) {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    if (!scene || !scene->isLoadingCompleted) return ReadAssetFile::Load(concat(folder, fileName));
    const Ref<Object>* kept = SoundMap.find(fileName);
    return kept ? *kept : GetAsset(concat(folder, fileName));
}

void ResourcesLoader::Keep(std::string_view path, const Ref<Object>& asset) {
    if (!map.tryAdd(path, asset)) return;
    if (AssetMap* byFileName = FileNameMapOf(path)) AddAsset(path, asset, *byFileName);
}

ResourcesLoader::AssetMap* ResourcesLoader::FileNameMapOf(std::string_view path) {
    return containsText(path, "Sound/") ? &SoundMap : IsEffectPath(path) ? &SFXMap : nullptr;
}

void ResourcesLoader::AddAsset(std::string_view path, const Ref<Object>& asset, AssetMap& byFileName) {
    if (!byFileName.tryAdd(fileNameOf(path), asset))
        DebugFight::LogError("key : ", fileNameOf(path), " is allready exist.");
}

void ResourcesLoader::WarmUp(const std::string& path, const Ref<Object>& asset) {
    if (!createNDestroyList.tryAdd(path, true)) return;
    if (IsModelPath(path) || IsEffectPath(path) || containsText(path, "UILocal/Prefabs/")) {
        if (const Ref<SceneObject> copy = instantiate(asset.as<SceneObject>())) copy->destroyNow();
    } else if (containsText(path, "Material/") && asset.as<Material>()) {
        const Ref<SceneObject> holder = SceneObject::create(path);
        holder->add<MeshRenderer>()->setMaterial(asset.as<Material>());
        holder->destroyNow();
    }
}
