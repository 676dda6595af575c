#include "game/devtools/console/Cmd.h"

#include "engine/app/LaunchOptions.h"
#include "engine/assets/Folders.h"
#include "engine/devgui/RichText.h"
#include "game/devtools/console/CommandLine.h"

#include <fstream>

DESCRIBE(Cmd, Call)

bool Cmd::Call() {
    const LaunchOptions& options = LaunchOptions::current;
    std::ofstream file;
    if (!options.logFileOnly) {
        const std::string path = Folders::data.substr(0, Folders::data.rfind('/') + 1) + "CmdLog";
        file.open(path);
        if (!file) logWarning("The log can't be written to ", path, ".");
    }
    const CommandLine::LogListener copyToFile{
        nullptr, [&file](const LogEntry& entry) { file << withoutTags(entry.text) << std::endl; }};

    std::string command = "c";
    for (const std::string& word : options.methodWords) command += " " + CommandLine::ToLiteral(word);
    CommandLine::nonPublic = true;
    CommandLine::catchException = false;
    CommandLine::AddLogListener(copyToFile);
    const bool succeeded = CommandLine::Execute(command);
    CommandLine::RemoveLogListener(copyToFile);
    return succeeded;
}
