#pragma once
#include "engine/core/Core.h"

#include <sys/types.h>

/// A program that listens on 127.0.0.1 for the length of a test, and a folder for its files.
class ServerProcess {
public:
    ServerProcess();
    ServerProcess(const ServerProcess&) = delete;
    ~ServerProcess();

    /// Ends the earlier process, runs the command, and waits until that has written its port into `portFile`.
    void start(engine::List<std::string> command);
    void kill();
    bool isRunning() const { return id != 0; }
    /// Ends the process, and stands for the one on that port.
    void giveWayTo(int port) {
        kill();
        listeningPort = port;
    }

    /// A log in the folder.
    engine::ValueList readJsonLines(std::string_view file) const;

    std::string portFile() const { return folder + "/port"; }
    int port() const { return listeningPort; }
    std::string url() const { return engine::concat("http://127.0.0.1:", listeningPort); }

    const std::string folder;

private:
    pid_t id = 0;
    int listeningPort = 0;
};
