#include "engine/app/LaunchOptions.h"

namespace engine {

namespace {

bool isOption(std::string_view word) { return word.starts_with('-') && !parseNumber(word); }

} // namespace

LaunchOptions LaunchOptions::current;

Result<LaunchOptions> LaunchOptions::parse(const List<std::string>& arguments) {
    LaunchOptions options;
    std::string size = concat(options.width, "x", options.height);
    const Dictionary<std::string, std::string*> withValue{{"--size", &size},
                                                          {"--data", &options.dataFolder},
                                                          {"--script", &options.script},
                                                          {"--server", &options.server},
                                                          {"--scene", &options.scene},
                                                          {"-executeMethod", &options.method}};

    for (int i = 0; i < arguments.size(); ++i) {
        const std::string& option = arguments[i];
        if (option == "--headless") options.headless = true;
        else if (option == "--fast") options.fast = true;
        else if (option == "--lead-server") options.leadsServer = true;
        else if (option == "--dev") options.dev = true;
        else if (option == "-logFile") options.logFileOnly = true;
        else if (!withValue.contains(option))
            return Failure{concat(option, " is none of --headless, --fast, --lead-server, --dev, -logFile, ",
                                  join(withValue.keys(), ", "), ".")};
        else if (++i == arguments.size()) return Failure{concat(option, " needs a value.")};
        else *withValue.at(option) = arguments[i];

        while (option == "-executeMethod" && arguments.hasIndex(i + 1) && !isOption(arguments[i + 1]))
            options.methodWords.add(arguments[++i]);
    }

    if (options.fast && !options.headless) return Failure{"--fast goes with --headless."};
    options.hasSize = arguments.contains("--size");
    const List<std::string> sides = split(size, "x");
    options.width = parseInt(sides.front()).value_or(0);
    options.height = parseInt(sides.back()).value_or(0);
    if (sides.size() != 2 || std::min(options.width, options.height) < 64 ||
        std::max(options.width, options.height) > 8192)
        return Failure{concat("--size ", size, " is no size such as 960x640.")};
    return options;
}

} // namespace engine
