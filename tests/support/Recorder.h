#pragma once
#include "engine/net/HttpTransfer.h"
#include "tests/support/ServerProcess.h"

/// An independent witness of what goes over the wire: recorder.py. It needs an `EngineTest` around it.
class Recorder {
public:
    enum class Security { none, unsignedCertificate };

    explicit Recorder(Security security = Security::none);

    /// What every request gets from now on; "{}" at first.
    void answer(std::string body, const engine::List<engine::HttpHeader>& headers = {}, int status = 200);
    /// From now on the body comes without a length, and a byte for each `letAPieceGo`.
    void trickle(std::string body);
    /// Returns when the byte is on its way, if a request is waiting for one.
    void letAPieceGo() const;
    /// Each has "method", "target", "headers" (a map) and "form" (a list of name and value pairs).
    engine::ValueList requests() const;
    engine::Value last() const { return requests().back(); }

    std::string certificateFile() const { return process.folder + "/cert.pem"; }
    int port() const { return process.port(); }
    std::string url() const { return process.url(); }

private:
    ServerProcess process;
};
