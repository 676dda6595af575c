#include "engine/assets/Preferences.h"
#include "engine/assets/Resources.h"
#include "engine/device/Device.h"
#include "engine/widgets/text/Translations.h"
#include "game/assets/localization/Languages.h"
#include "game/assets/localization/LocalizationEx.h"
#include "game/assets/localization/SpriteLocalization.h"
#include "game/data/CommonData.h"
#include "game/session/Main.h"

namespace {

constexpr std::string_view languageSettledKey = "AutoDetectLanguage";

} // namespace

void Main::TakeLanguageProfiles() {
    auto& profiles = TheTables().mLanguageProfile;
    List<std::string> available = profiles.GetIDList();
    available.removeIf([&profiles](const std::string& code) { return profiles.GetValue(code, "Available", 0) != 1; });
    if (!available.empty()) m_languageList = available;
}

void Main::SetupLanguage() {
    if (Preferences::has("Language")) SwitchLanguage(Translations::language());
    else AutoSwitchLanguageFrom(TheTables().mLanguageSetting);
    LocalizationEx::ReloadTableFiles();
}

void Main::AutoSwitchLanguageFrom(GUtTableKey2<std::string, std::string>& languageSetting) {
    const DeviceFacts& device = Device::facts();
    TableRow row = languageSetting.Row(device.language, device.country);
    if (!row) row = languageSetting.Row("en", "");
    const std::string code =
        row.Get("Language", m_config.Language.empty() ? std::string(Languages::CHT) : m_config.Language);
    SwitchLanguage(m_languageList.empty() || m_languageList.contains(code) ? code : m_languageList.front());
}

bool Main::IsLanguageOpen() { return Preferences::integer(languageSettledKey) != 1; }

void Main::SettleLanguage() {
    Preferences::setInteger(languageSettledKey, 1);
    Preferences::save();
}

void Main::SwitchLanguage(std::string_view code) {
    if (BuildPlatform() == Platforms::Tessel) code = Languages::CHS;
    LocalizationEx::SetLanguage(code);
    LocalizeAtlasesAndFonts(code);
    Resources::unloadUnused();
}

void Main::SwitchSingleAtlas(std::string_view atlasName, std::string_view code) {
    LocalizeAtlasOrFont(atlasName, code);
    Resources::unloadUnused();
}
