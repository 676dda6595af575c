#include "game/platform/DeviceBridges.h"

#include "engine/device/Device.h"
#include "engine/device/StandIns.h"
#include "engine/display/Display.h"

DESCRIBE(PermissionBridge, ("private"), m_granted)
DESCRIBE(FullScreenBridge)

void PermissionBridge::Request(const std::string& permission, Callback<void(bool)> onAnswered) {
    if (!Device::isAndroid() || m_granted.contains(permission)) return onAnswered.callIfSet(true);
    const auto finish = [this, permission, onAnswered](ServiceOutcome outcome) {
        if (outcome == ServiceOutcome::success) m_granted.add(permission);
        onAnswered.callIfSet(outcome == ServiceOutcome::success);
    };
    StandIns::request(PhoneService::permission, {this, finish});
}

void FullScreenBridge::whenFocused(bool focused) {
    if (focused && Device::isAndroid()) Display::setFullScreen(true);
}

bool ExpansionFiles::IsReady() { return static_cast<bool>(Resources::read("Layers.txt")); }

void ExpansionFiles::Download(Callback<void(float)> onProgress, Callback<void(const std::string&)> onFinished) {
    const auto finish = [onProgress, onFinished](ServiceOutcome outcome) {
        if (outcome != ServiceOutcome::success)
            return onFinished.callIfSet(concat("The download ended in ", enumeratorName(outcome), "."));
        if (!IsReady()) return onFinished.callIfSet("No store delivers the content of this build.");
        onProgress.callIfSet(1);
        onFinished.callIfSet("");
    };
    StandIns::request(PhoneService::expansionFiles, {nullptr, finish});
}

bool WebView::Show(const std::string& address) { return Device::openUrl(address); }
