#include "game/startup/Main.h"

#include "engine/assets/Preferences.h"
#include "engine/device/Device.h"
#include "engine/net/Uuid.h"
#include "engine/scene/Scenes.h"
#include "game/model/activities/ActivityList.h"
#include "game/startup/LoginLoad.h"

DESCRIBE(Main, ("private"), ActivityManager)

Main::Main() : ActivityManager(make<ActivityList>()) {}

std::string Main::Platform() { return Device::platform(); }

std::string Main::GetMachineID() {
    if (Preferences::text("IdentifierID").empty()) {
        Preferences::setText("IdentifierID", newUuid());
        Preferences::save();
    }
    return Preferences::text("IdentifierID");
}

void Main::SetAccount(std::string_view gameServerID, std::int64_t accountID) {
    playerLabel = concat(gameServerID, '_', accountID);
}

void Main::DownloadNecessaryData(const Action& onFinished) { LoginLoad::Start(onFinished); }

void Main::Logout() {
    logInfo("Login Out");
    Preferences::setInteger("IsLoginFail", 1);
    Scenes::load("LoginScene_s2");
}
