#pragma once
#include "game/foundation/Engine.h"
#include "game/session/Platforms.h"

/// The company that runs a build.
enum class Operators { None, Orvella, Halvex, CN, KR };

/// What a build is: the settings of the text asset "Config".
struct Configuration {
    /// A missing asset is logged and gives the defaults.
    static Configuration Load();
    /// A value that doesn't convert is logged and keeps its default.
    static Configuration Parse(std::string_view text);

    /// Bundles come from `AssetUrl`, whatever the portal says.
    bool IgnoresAssetUrls() const { return Flags.contains("IgnoreAssetUrls"); }

    List<std::string> Flags;
    int TargetFrameRate = 60;
    /// The block whose addresses hold over those of the default block.
    std::string Mode;
    std::string AreaUrl;
    std::string AssetUrl;
    /// When they are given, these two replace the addresses of the chosen area and server.
    std::string PortalUrl, GameUrl;
    std::string CustomerServiceUrl;
    /// Of the relay for battles on two devices; when it is empty, this device.
    std::string RelayAddress;
    Platforms Platform = Platforms::None;
    Operators Operator = Operators::None;
    /// For a device whose language no table knows.
    std::string Language;
    List<std::string> LanguageList;
};

/// The name of the enumeration's value: "GooglePlay".
std::string_view PlatformName(Platforms platform);
