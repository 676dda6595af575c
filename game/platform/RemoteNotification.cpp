#include "game/platform/RemoteNotification.h"

#include "engine/assets/Preferences.h"
#include "engine/device/Device.h"
#include "engine/device/StandIns.h"
#include "engine/net/HttpTransfer.h"
#include "engine/net/WebAddress.h"
#include "game/session/Main.h"

DESCRIBE(RemoteNotification, APPLICATION_SENDER_ID, NOTI_SERVER_HOST, AppName, Register)

namespace {

constexpr std::string_view pushSubscribedKey = "Push.subscribed";
constexpr double pushUploadSeconds = 30;

} // namespace

void RemoteNotification::Register() {
    if (!Device::isAndroid() || APPLICATION_SENDER_ID.empty() || NOTI_SERVER_HOST.empty()) return;
    const auto finish = [this](ServiceOutcome outcome) {
        if (outcome != ServiceOutcome::success)
            logWarning("The push registration ended in ", enumeratorName(outcome), ".");
        else if (isRunning()) run(Upload(StandIns::newToken()));
    };
    StandIns::request(PhoneService::push, {this, finish});
}

Routine RemoteNotification::Upload(std::string registrationId) {
    const std::string form =
        concat("regid=", escapeFormValue(registrationId), "&app=", escapeFormValue(AppName),
               "&device=", escapeFormValue(Main::GetMachineID()), "&model=", escapeFormValue(Device::model()));
    const Ref<HttpTransfer> upload = HttpTransfer::start({.url = NOTI_SERVER_HOST, .method = "POST", .body = form});
    for (const double end = Clocks::real() + pushUploadSeconds; !upload->isDone() && Clocks::real() < end;)
        co_await nextFrame();
    upload->abort();
    if (!upload->error().empty()) logWarning("The push registration wasn't uploaded: ", upload->error());
}

bool RemoteNotification::IsSubscribed() { return Preferences::integer(pushSubscribedKey, 1) != 0; }

void RemoteNotification::SetSubscribed(bool subscribed) { Preferences::setInteger(pushSubscribedKey, subscribed); }
