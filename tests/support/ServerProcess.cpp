/*
 * Starts a child program, learns its port from a file that the program writes, and ends it with
 * SIGKILL. `id` is 0 whenever there is no child to wait for, and `kill` relies on that. The
 * destructor ends the child before it removes the folder the child writes to.
 */
#include "tests/support/ServerProcess.h"

#include "tests/support/EngineTest.h"

#include <spawn.h>
#include <sys/wait.h>

#include <csignal>
#include <thread>

ServerProcess::ServerProcess() : folder(newScratchFolder()) {}

ServerProcess::~ServerProcess() {
    kill();
    EXPECT_TRUE(removePath(folder));
}

void ServerProcess::start(List<std::string> command) {
    kill();
    // A port file left by the earlier process would end the wait below at once, with the old port.
    EXPECT_TRUE(removePath(portFile()));
    // The pointers lead into `command`, which outlives the spawn; the list must end with a null.
    List<char*> arguments;
    for (std::string& word : command) arguments.add(word.data());
    arguments.add(nullptr);
    if (posix_spawnp(&id, arguments[0], nullptr, nullptr, arguments.begin(), environ) != 0)
        throw Fault(command[0] + " can't be started.");

    while (!fileExists(portFile())) {
        // With WNOHANG, 0 means that the child still runs. Otherwise it has been reaped, and `id`
        // is cleared so that `kill` can't signal a process that has since got the same number.
        if (waitpid(id, nullptr, WNOHANG) != 0) {
            id = 0;
            throw Fault(command[0] + " ended before it listened.");
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    listeningPort = valueAs<int>(*readFile(portFile()));
}

void ServerProcess::kill() {
    if (id == 0) return;
    ::kill(id, SIGKILL);
    // Waiting reaps the child, so no zombie remains, and a second `kill` finds 0 and does nothing.
    waitpid(std::exchange(id, 0), nullptr, 0);
}

ValueList ServerProcess::readJsonLines(std::string_view file) const {
    ValueList entries;
    for (const std::string& line : split(*readFile(concat(folder, '/', file)), "\n", EmptyPieces::drop))
        entries.add(*parseJson(line));
    return entries;
}
