#pragma once
#include <string>

namespace engine {

struct AppIdentity {
    std::string title;
    std::string firstScene;
};

/// Opens the window, runs frames until the player or the script quits, and answers the process's exit status:
/// 0 when all went well, 1 when the script or the start failed, 2 for a wrong command line.
int runApp(const AppIdentity& identity, int argumentCount, char** arguments);

/// Finds content/ beside the running program or above it, and makes it the first place for `Resources` to look in.
void mountContent();

} // namespace engine
