#pragma once
#include "game/foundation/Engine.h"

/// Turns the path of an asset that ships with the app into the loaded asset.
class ReadAssetFile {
public:
    /// Nothing when it is missing, and no word about it. Without a type, an asset of any type serves.
    static Ref<Object> Load(std::string_view path, const Type* type = nullptr);
    template<class T> static Ref<T> Load(std::string_view path) { return Load(path, &typeOf<T>()).template as<T>(); }
};
