#include "game/startup/Main.h"

#include "engine/assets/Preferences.h"
#include "engine/device/Device.h"
#include "engine/net/Uuid.h"
#include "engine/scene/Scenes.h"

DESCRIBE(Main)

std::string Main::Platform() { return Device::platform(); }

std::string Main::GetMachineID() {
    if (Preferences::text("IdentifierID").empty()) {
        Preferences::setText("IdentifierID", newUuid());
        Preferences::save();
    }
    return Preferences::text("IdentifierID");
}

void Main::Logout() {
    logInfo("Login Out");
    Preferences::setInteger("IsLoginFail", 1);
    Scenes::load("LoginScene_s2");
}
