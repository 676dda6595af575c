/*
 * Finds an icon by loading its name below the icon folder.
 */
#include "game/assets/Icons.h"

#include "engine/render/Texture.h"
#include "game/assets/ReadAssetFile.h"

Ref<Texture> LoadIcon(std::string_view name) { return ReadAssetFile::Load<Texture>(concat("Texture/Icon/", name)); }
