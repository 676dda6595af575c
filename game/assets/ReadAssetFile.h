#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Bundle;
}

/// Turns the path of an asset that ships with the app into the loaded asset, without the network.
class ReadAssetFile {
public:
    /// From the app's resources, or else from the shipped bundle of its file name. Nothing when it is missing, and no
    /// word about it. Without a type, an asset of any type serves, and among the models' clips the clip comes first.
    static Ref<Object> Load(std::string_view path, const Type* type = nullptr);
    template<class T> static Ref<T> Load(std::string_view path) { return Load(path, &typeOf<T>()).template as<T>(); }

    static bool IsClipPath(std::string_view path);

    /// A shipped bundle is named by the MD5 of its asset's file name.
    static Ref<Bundle> GetRawFromStreamingAssets(std::string_view fileName);
    static std::string streamAssetsPath();
    /// From the app's resources, or else from a bundle of that name in the data folder.
    static Ref<Object> GetAssetsFromLocalCache(std::string_view path);
};
