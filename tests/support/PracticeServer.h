#pragma once
#include "tests/support/ServerProcess.h"

/// A practice server that belongs to one test: a new process with no accounts, the device's time on a clock that
/// stands still, and a fixed seed. The game's requests, and the scripted player's `server` steps, go to it.
/// docs/server.md has an example.
///
/// A reply arrives in the frame after its request. Make it a member of a fixture, or derive from `ServerTest`.
/// What goes wrong in these operations raises a `Fault`, which fails the test.
class PracticeServer {
public:
    /// Without a folder of bundles it offers those that `addFile` puts under "assets/".
    explicit PracticeServer(std::string assetsFolder = {});

    /// Gives an order, such as "refuse player/rename 1004", and answers what it prints.
    std::string order(std::string_view text);
    /// Lets time pass on the server and on the client alike, without a frame.
    void skip(int seconds);
    /// Ends the process without warning. `restart` brings it back on the same port, with what it had saved.
    void kill() { process.kill(); }
    /// Of a server that still runs, the clock stands where it stood, however long the new process takes.
    void restart();
    /// Ends the process for good, and uses another test's server from now on; that one has the files and the log.
    void giveWayTo(int port);

    /// Logs in as the guest of that device, and answers the account's id. From then on
    /// the game's requests, `ask` and `ledger` are that account's.
    std::int64_t logIn(std::string_view device = "test-device");
    /// Sends a request past the game, at once, and answers its reply.
    engine::Value ask(std::string_view action, const engine::ValueMap& params = {}, std::string_view qid = {});
    engine::Value askPortal(std::string_view action, const engine::ValueMap& params = {}, std::string_view qid = {});

    engine::Value ledger();
    /// The entries of the request log, oldest first; only those of one action when it is named.
    engine::ValueList requests(std::string_view action = {}) const;

    /// Puts a file where "`url()`/`path`" finds it.
    void addFile(std::string_view path, std::string_view bytes);
    /// "http://127.0.0.1:PORT"
    std::string url() const { return process.url(); }
    int port() const { return process.port(); }
    const std::string& dataFolder() const { return process.folder; }

private:
    void start(int port);
    void leadTheGameHere() const;
    engine::Value post(const std::string& path, const engine::ValueMap& params, std::string_view qid);

    ServerProcess process;
    const std::string assetsFolder;
};
