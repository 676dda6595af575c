#pragma once
#include "game/foundation/Engine.h"

/// Registers the device for the server's push messages.
class RemoteNotification : public Component {
public:
    std::string APPLICATION_SENDER_ID;
    std::string NOTI_SERVER_HOST;
    std::string AppName;

    /// Gets a registration id from the push service and uploads it to the host. Only on Android, and only with a
    /// sender id and a host. A failure is logged and not tried again.
    void Register();

    /// Whether the push service delivers to this device. It lasts from one run to the next.
    static bool IsSubscribed();
    static void SetSubscribed(bool subscribed);

private:
    static const Type description;

    Routine Upload(std::string registrationId);
};
