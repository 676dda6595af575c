#include "game/assets/localization/SpriteLocalization.h"

#include "engine/widgets/Widgets.h"
#include "engine/widgets/text/Translations.h"
#include "game/assets/ReadAssetFile.h"
#include "game/data/CommonData.h"

DESCRIBE(SpriteLocalization)

namespace {

template<class T> void ReplaceInFolder(std::string_view folder, std::string_view name, const std::string& replacement) {
    const Ref<T> original = ReadAssetFile::Load<T>(concat(folder, name));
    if (!original) return;
    const bool showsItself = replacement.empty() || replacement == name;
    original->setReplacement(showsItself ? nullptr : Resources::load<T>(concat(folder, replacement)));
    // Unloaded for want of users, it would come back without its replacement.
    Resources::pin(original);
}

} // namespace

void SpriteLocalization::whenCreated() {
    const Ref<Sprite> sprite = object().get<Sprite>();
    if (sprite && sprite->atlas()) LocalizeAtlasOrFont(sprite->atlas()->name, Translations::language());
}

void LocalizeAtlasOrFont(std::string_view name, std::string_view language) {
    const TableRow row = TheTables().mAtlasSetting.Row(name);
    if (!row) return;
    const std::string replacement = row.Get(language, "");
    for (const char* folder : {"UILocal/Atlas/", "Atlas/"}) ReplaceInFolder<Atlas>(folder, name, replacement);
    ReplaceInFolder<Font>("Font/", name, replacement);
}

void LocalizeAtlasesAndFonts(std::string_view language) {
    for (const std::string& name : TheTables().mAtlasSetting.GetIDList()) LocalizeAtlasOrFont(name, language);
}
