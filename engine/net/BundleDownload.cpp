#include "engine/net/BundleDownload.h"

#include "engine/assets/BundleCache.h"
#include "engine/core/BackgroundJob.h"

namespace engine {

Ref<BundleDownload> BundleDownload::start(const std::string& address, int version) {
    const auto download = make<BundleDownload>();
    download->begin(download->obtain(address, version));
    return download;
}

Routine BundleDownload::obtain(std::string address, int version) {
    const BundleCache cache = BundleCache::shared();
    const std::string name(fileNameOf(address));

    const auto reading = inBackground([=] { return cache.read(name, version); });
    co_await reading;
    std::optional<std::string> cached = reading->take();
    if (cached) content = std::move(*cached);
    else co_await fetch(address);
    if (!failure.empty()) co_return;

    const auto unpacking = inBackground([=, bytes = content, isNew = !cached]() -> Result<BundleContent> {
        Result<BundleContent> unpacked = BundleContent::unpack(bytes);
        const Result<> stored = unpacked && isNew ? cache.store(name, version, bytes) : Result<>();
        if (!stored) return Failure{stored.error()};
        return unpacked;
    });
    co_await unpacking;
    Result<BundleContent> unpacked = unpacking->take();
    if (unpacked) opened = make<Bundle>(std::move(*unpacked));
    else content.clear();
    failure = unpacked.error();
}

} // namespace engine
