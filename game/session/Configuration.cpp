#include "game/session/Configuration.h"

#include "engine/assets/Asset.h"
#include "game/assets/ReadAssetFile.h"
#include "game/foundation/text/GUtConfiguration.h"

namespace {

constexpr std::string_view operatorNames[] = {"None", "Orvella", "Halvex", "CN", "KR"};
constexpr std::string_view platformNames[] = {"None", "iOS",    "GooglePlay", "Hami",  "Tstore",   "UC",
                                              "TWM",  "Tessel", "TesseliOS",  "KRiOS", "OneStore", "VipDailyOnly"};

template<class Enum> Enum ValueNamed(std::span<const std::string_view> names, std::string_view name) {
    const auto found = std::ranges::find(names, name);
    return found == names.end() ? Enum::None : static_cast<Enum>(found - names.begin());
}

} // namespace

Configuration Configuration::Load() {
    if (const Ref<TextAsset> asset = ReadAssetFile::Load<TextAsset>("Config")) return Parse(asset->text);
    logError("The asset Config is missing.");
    return {};
}

Configuration Configuration::Parse(std::string_view text) {
    GLib::GUtConfiguration labels;
    labels.AppendString(text);

    Configuration read;
    read.Flags = labels.GetParams("Flags");
    guarded("Config", [&] { read.TargetFrameRate = labels.GetExt("TargetFrameRate", read.TargetFrameRate); });
    read.Mode = labels.GetExt("Mode", "");
    const auto address = [&](std::string_view label) {
        return labels.GetExt2(read.Mode, label, labels.GetExt(label, ""));
    };
    read.AreaUrl = address("AreaUrl");
    read.AssetUrl = address("AssetUrl");
    read.PortalUrl = address("PortalUrl");
    read.GameUrl = address("GameUrl");
    read.RelayAddress = address("RelayAddress");
    read.CustomerServiceUrl = labels.GetExt("CustomerServiceUrl", "");
    read.Platform = ValueNamed<Platforms>(platformNames, labels.GetExt("Platform", ""));
    read.Operator = ValueNamed<Operators>(operatorNames, labels.GetExt("Operator", ""));
    read.Language = labels.GetExt("Language", "");
    read.LanguageList = labels.GetParams("LanguageList");
    return read;
}

std::string_view PlatformName(Platforms platform) { return platformNames[static_cast<int>(platform)]; }
