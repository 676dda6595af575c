#include "game/assets/ReadAssetFile.h"

#include "engine/assets/Resources.h"

Ref<Object> ReadAssetFile::Load(std::string_view path, const Type* type) {
    return Resources::find(path, type ? *type : typeOf<Object>());
}
