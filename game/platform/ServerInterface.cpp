#include "game/platform/ServerInterface.h"

#include "engine/device/Device.h"

std::string ServerInterface::Version() {
    if (Device::isAndroid()) {
        if (!Device::facts().appVersion.empty()) return Device::facts().appVersion;
        logErrorOnce("The app's package tells no version.");
    }
    return "1.0.0";
}
