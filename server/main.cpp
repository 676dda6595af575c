#include "server/frame/Dispatcher.h"
#include "server/frame/Listener.h"

#include <sys/prctl.h>
#include <unistd.h>

#include <csignal>

using namespace server;

namespace {

struct ServerOptions {
    ServerFolders folders{.assets = programFolder() + "/assets"};
    std::string portFile;
    List<std::string> orders;
    int port = 0;
};

Result<ServerOptions> parseOptions(std::span<char*> words) {
    const Failure usage{
        "Usage: dawnbrand-server --data FOLDER [--assets FOLDER] [--port NUMBER] [--port-file FILE] [--order ORDER]…"};
    ServerOptions options;
    for (; words.size() >= 2; words = words.subspan(2)) {
        const std::string_view name = words[0], value = words[1];
        if (name == "--data") options.folders.data = value;
        else if (name == "--assets") options.folders.assets = value;
        else if (name == "--port-file") options.portFile = value;
        else if (name == "--order") options.orders.add(std::string(value));
        else if (name == "--port" && parseInt(value)) options.port = *parseInt(value);
        else return usage;
    }
    if (!words.empty() || options.folders.data.empty()) return usage;
    return options;
}

/// From now on these signals reach `sigwait` alone, on whatever thread; the parent's death sends one too.
sigset_t holdEndingSignals() {
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGTERM);
    sigaddset(&signals, SIGINT);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
    const pid_t parent = getppid();
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    if (getppid() != parent) kill(getpid(), SIGTERM);
    return signals;
}

[[noreturn]] void serve(const ServerOptions& options) {
    const sigset_t endingSignals = holdEndingSignals();
    Random::shared() = Random(truncateToInt64(Clocks::device()));
    claimFolder(options.folders.data);
    Listener listener;
    const int port = *listener.bind(options.port);
    Dispatcher dispatcher(options.folders, concat("http://127.0.0.1:", port, '/'));
    for (const std::string& order : options.orders)
        if (const Outgoing reply = dispatcher.obey(order); reply.status != 200) throw Fault(reply.body);
    if (options.portFile.empty()) logInfo("Listening on http://127.0.0.1:", port);
    else if (const Result<> written = writeFile(options.portFile, concat(port)); !written) throw Fault(written.error());
    listener.start(dispatcher);

    int signal = 0;
    sigwait(&endingSignals, &signal);
    // Every reply was saved before it went out, so there is nothing to wind up, and no stalled one to wait for.
    std::_Exit(0);
}

} // namespace

int main(int argumentCount, char** arguments) {
    try {
        serve(*parseOptions({arguments + 1, arguments + argumentCount}));
    } catch (const Fault& fault) {
        logError(fault.what());
        return 1;
    }
}
