#include "game/model/store/Banners.h"

#include "engine/render/Texture.h"
#include "engine/widgets/text/Translations.h"
#include "game/assets/ReadAssetFile.h"
#include "game/data/CommonData.h"

Ref<Texture> LoadBanner(std::string_view setting) {
    const std::string language = Translations::language();
    return ReadAssetFile::Load<Texture>(TheTables().GetSetting(setting) + (language == "zh-TW" ? "" : language));
}
