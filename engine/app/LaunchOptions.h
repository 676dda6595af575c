#pragma once
#include "engine/core/Core.h"

namespace engine {

/// What the command line asks for.
struct LaunchOptions {
    bool headless = false;
    bool fast = false; ///< the clocks are driven by hand, and nothing waits for the real one
    bool dev = false;  ///< as a development build
    int width = 960;
    int height = 640;
    bool hasSize = false;     ///< the size was asked for, and isn't just the usual one
    std::string dataFolder;   ///< empty: the user's own folder for this game
    std::string script;       ///< for the scripted player
    std::string server;       ///< the address of a practice server, which then stands in for every built-in one
    bool leadsServer = false; ///< the practice server's clock goes with this game's, however fast that is
    std::string scene;        ///< to start in, instead of the first
    /// "-executeMethod TYPE.OPERATION WORD…": a class-level operation to call in place of playing, and the words for
    /// it. They end before the first option.
    std::string method;
    List<std::string> methodWords;
    bool logFileOnly = false; ///< "-logFile": that operation writes no log of its own

    static Result<LaunchOptions> parse(const List<std::string>& arguments);

    /// Those of the running app.
    static LaunchOptions current;
};

} // namespace engine
