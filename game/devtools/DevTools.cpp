#include "game/devtools/DevTools.h"

#include "engine/app/LaunchOptions.h"
#include "game/devtools/console/CommandLineUI.h"
#include "game/devtools/inspector/DebugMain.h"
#include "game/session/Configuration.h"

void DevTools::Start(const Configuration& build) {
    if (!build.Flags.contains("Development") && !LaunchOptions::current.dev) return;
    CommandLineUI::Create();
    DebugMain::Instance();
    logInfo("CMD_ENABLED");
}
