#include "engine/net/BundleDownload.h"

#include "engine/assets/BundleCache.h"
#include "engine/core/BackgroundJob.h"

namespace engine {

Ref<BundleDownload> BundleDownload::start(const std::string& address, int version, std::int64_t listedBytes) {
    // The list may be a little older than the bundle.
    constexpr std::int64_t slackBytes = 1 << 20;
    const std::int64_t expected = listedBytes > 0 ? listedBytes + listedBytes / 4 + slackBytes : largestBundleBytes;
    const auto download = make<BundleDownload>();
    download->begin(download->obtain({.url = address, .mostBytes = std::min(expected, largestBundleBytes)}, version));
    return download;
}

Routine BundleDownload::obtain(HttpCall call, int version) {
    const BundleCache cache = BundleCache::shared();
    const std::string name(fileNameOf(call.url));

    const auto reading = inBackground([=] { return cache.read(name, version); });
    co_await reading;
    std::optional<std::string> cached = reading->take();
    if (cached) content = std::move(*cached);
    else co_await fetch(call);
    if (!failure.empty()) co_return;

    // The worker borrows the bytes, since copying them would hold up a frame.
    const auto bytes = std::make_shared<std::string>(std::exchange(content, {}));
    const auto unpacking = inBackground([=, isNew = !cached]() -> Result<BundleContent> {
        Result<BundleContent> unpacked = BundleContent::unpack(*bytes);
        const Result<> stored = unpacked && isNew ? cache.store(name, version, *bytes) : Result<>();
        if (!stored) return Failure{concat(notKept, stored.error())};
        return unpacked;
    });
    co_await unpacking;
    Result<BundleContent> unpacked = unpacking->take();
    failure = unpacked.error();
    if (!unpacked) co_return;
    opened = make<Bundle>(std::move(*unpacked));
    content = std::move(*bytes);
}

} // namespace engine
