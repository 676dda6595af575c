#include "game/platform/RemoteNotification.h"

#include "engine/assets/Preferences.h"
#include "engine/device/Device.h"
#include "engine/device/StandIns.h"
#include "engine/net/HttpTransfer.h"

DESCRIBE(RemoteNotification, APPLICATION_SENDER_ID, NOTI_SERVER_HOST, AppName)

namespace {

constexpr std::string_view pushSubscribedKey = "Push.subscribed";

} // namespace

bool RemoteNotification::IsSubscribed() { return Preferences::integer(pushSubscribedKey, 1) != 0; }

void RemoteNotification::SetSubscribed(bool subscribed) { Preferences::setInteger(pushSubscribedKey, subscribed); }
