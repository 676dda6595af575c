#pragma once
#include "engine/net/HttpTransfer.h"

namespace engine {

/// One whole file on its way here from an "http://", "https://" or "file://" address. It has no time limit.
class Download : public Pending {
public:
    static Ref<Download> start(const std::string& address);

    bool isDone() const override { return done; }
    /// From 0 to 1.
    float progress() const { return done ? 1 : transfer ? transfer->progress() : 0; }
    /// Grows while a download is healthy, also when its length is unknown.
    std::int64_t receivedBytes() const { return transfer ? transfer->receivedBytes() : 0; }
    /// Empty after a success.
    const std::string& error() const noexcept { return failure; }
    /// Empty until it has succeeded.
    const std::string& bytes() const noexcept { return content; }

    void abort();

protected:
    /// Fills `content` or `failure`.
    Routine fetch(HttpCall call);
    /// Runs the routine; the download is done when it ends.
    void begin(Routine work);

    std::string content;
    std::string failure;

private:
    Routine finishAfter(Routine work);

    Ref<HttpTransfer> transfer;
    Routine running;
    bool done = false;
};

/// The same, while the caller waits.
Result<std::string> downloadNow(const std::string& address, double limitSeconds);

} // namespace engine
