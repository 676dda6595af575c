#pragma once
#include "engine/assets/Bundle.h"
#include "engine/net/Download.h"

namespace engine {

/// A bundle from the `BundleCache` when it holds that version; otherwise from its address, and then into the cache.
/// Reading, checking and writing happen on other threads, and only a whole bundle is ever stored.
class BundleDownload final : public Download {
public:
    static constexpr std::int64_t largestBundleBytes = 128 << 20;
    /// How the error begins when the bundle has come, and this device can't keep it.
    static constexpr std::string_view notKept = "The bundle can't be kept: ";

    /// The last piece of the address names the bundle in the cache. A download that is far longer than the size that
    /// was listed for it is refused; 0 stands for a size that isn't known.
    static Ref<BundleDownload> start(const std::string& address, int version, std::int64_t listedBytes = 0);

    /// Nothing until it has succeeded.
    const Ref<Bundle>& bundle() const noexcept { return opened; }

private:
    Routine obtain(HttpCall call, int version);

    Ref<Bundle> opened;
};

} // namespace engine
