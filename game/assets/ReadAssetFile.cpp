/*
 * Looks in the app's resources first and opens a bundle only when they have nothing. Load takes a
 * shipped bundle, found by a hash, while GetAssetsFromLocalCache takes one from the data folder by
 * its path; both then give the bundle's main asset.
 */
#include "game/assets/ReadAssetFile.h"

#include "engine/animation/AnimationClip.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/Folders.h"
#include "game/foundation/text/GUtMd5.h"

bool ReadAssetFile::IsClipPath(std::string_view path) {
    return containsText(path, "Model/animation/") || containsText(path, "Model/Animation/");
}

// The inner call for a clip names its type, so it skips the clip branch and can't repeat itself.
Ref<Object> ReadAssetFile::Load(std::string_view path, const Type* type) {
    // A clip's file is a model too, and asked for as anything it would give its bare skeleton.
    if (!type && IsClipPath(path))
        if (Ref<Object> clip = Load<AnimationClip>(path)) return clip;
    const Type& wanted = type ? *type : typeOf<Object>();
    if (Ref<Object> builtIn = Resources::find(path, wanted)) return builtIn;
    // Folders don't count here: "Texture/Icon/sword" opens the bundle of "sword".
    const Ref<Bundle> bundle = GetRawFromStreamingAssets(fileNameOf(path));
    return bundle ? bundle->loadMainAsset(wanted) : nullptr;
}

Ref<Bundle> ReadAssetFile::GetRawFromStreamingAssets(std::string_view fileName) {
    return fileName.empty() ? nullptr : Bundle::open(streamAssetsPath() + GLib::GUtMd5::GetMD5Hash(fileName));
}

std::string ReadAssetFile::streamAssetsPath() { return Folders::content + "!assets/"; }

Ref<Object> ReadAssetFile::GetAssetsFromLocalCache(std::string_view path) {
    if (Ref<Object> builtIn = Resources::find<Object>(path)) return builtIn;
    // A path that would lead out of the data folder opens nothing.
    const Ref<Bundle> bundle =
        staysInsideFolder(path) ? Bundle::open(concat(Folders::data, "/", path, ".vantor3d")) : nullptr;
    return bundle ? bundle->loadMainAsset() : nullptr;
}
