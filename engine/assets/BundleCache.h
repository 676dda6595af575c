#pragma once
#include "engine/assets/Bundle.h"

namespace engine {

/// The downloaded bundles on this device, one version of each, by the name of their file.
/// A copy of it is plain data and works on any thread.
class BundleCache {
public:
    /// The player's cache, in the data folder.
    static BundleCache shared();
    explicit BundleCache(std::string folder) : folder(std::move(folder)) {}

    /// False while there is no folder to keep anything in.
    bool isReady() const { return !folder.empty(); }

    bool holds(std::string_view fileName, int version) const;
    /// Nothing when it isn't held. A copy that turns out damaged is removed, so that it is fetched again.
    std::optional<std::string> read(std::string_view fileName, int version) const;
    /// Replaces every other version. The caller has checked the bytes.
    Result<> store(std::string_view fileName, int version, std::string_view bytes) const;
    Result<> clear() const { return removePath(folder); }

private:
    std::string pathOf(std::string_view fileName, int version) const {
        return concat(folder, "/", fileName, "/", version);
    }

    std::string folder;
};

} // namespace engine
