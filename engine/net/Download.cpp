#include "engine/net/Download.h"

#include "engine/core/BackgroundJob.h"
#include "engine/net/WebAddress.h"

namespace engine {

namespace {

/// The folders are as their owner wrote them; only the file's name is escaped.
std::optional<std::string> localPathOf(std::string_view address) {
    constexpr std::string_view scheme = "file://";
    if (!address.starts_with(scheme)) return std::nullopt;
    address.remove_prefix(scheme.size());
    const std::string_view name = fileNameOf(address);
    return concat(address.substr(0, address.size() - name.size()), unescapeFormValue(name));
}

} // namespace

Ref<Download> Download::start(const std::string& address) {
    const auto download = make<Download>();
    download->begin(download->fetch({address}));
    return download;
}

void Download::abort() {
    if (std::exchange(done, true)) return;
    running.stop();
    if (transfer) transfer->abort();
    content.clear();
    failure = HttpTransfer::abortedError;
}

Routine Download::fetch(HttpCall call) {
    if (const std::optional<std::string> path = localPathOf(call.url)) {
        const auto reading = inBackground([path] { return readFile(*path); });
        co_await reading;
        Result<std::string> read = reading->take();
        if (read) content = std::move(*read);
        failure = read.error();
        co_return;
    }
    transfer = HttpTransfer::start(call);
    co_await transfer;
    failure = transfer->error();
    if (failure.empty()) content = transfer->takeBody();
}

void Download::begin(Routine work) {
    running = finishAfter(work);
    running.start();
}

Routine Download::finishAfter(Routine work) {
    co_await work;
    done = true;
}

Result<std::string> downloadNow(const std::string& address, double limitSeconds) {
    if (const std::optional<std::string> path = localPathOf(address)) return readFile(*path);
    const Ref<HttpTransfer> transfer = HttpTransfer::perform({.url = address}, ceilToInt(limitSeconds * 1000));
    if (!transfer->error().empty()) return Failure{transfer->error()};
    return transfer->body();
}

} // namespace engine
