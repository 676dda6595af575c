#pragma once
#include "engine/assets/Bundle.h"
#include "engine/net/Download.h"

namespace engine {

/// A bundle from the `BundleCache` when it holds that version; otherwise from its address, and then into the cache.
/// Reading, checking and writing happen on other threads, and only a whole bundle is ever stored.
class BundleDownload final : public Download {
public:
    /// The last piece of the address names the bundle in the cache.
    static Ref<BundleDownload> start(const std::string& address, int version);

    /// Nothing until it has succeeded.
    const Ref<Bundle>& bundle() const noexcept { return opened; }

private:
    Routine obtain(std::string address, int version);

    Ref<Bundle> opened;
};

} // namespace engine
