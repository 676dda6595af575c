#include "engine/assets/BundleCache.h"

#include "engine/assets/Folders.h"

namespace engine {

BundleCache BundleCache::shared() { return BundleCache(Folders::data.empty() ? "" : Folders::data + "/bundles"); }

bool BundleCache::holds(std::string_view fileName, int version) const {
    return isPlainFileName(fileName) && fileExists(pathOf(fileName, version));
}

std::optional<std::string> BundleCache::read(std::string_view fileName, int version) const {
    if (!holds(fileName, version)) return std::nullopt;
    Result<std::string> bytes = readFile(pathOf(fileName, version));
    if (bytes && BundleContent::unpack(*bytes)) return std::move(*bytes);
    (void)removePath(pathOf(fileName, version)); // if it stays, the download overwrites it
    return std::nullopt;
}

Result<> BundleCache::store(std::string_view fileName, int version, std::string_view bytes) const {
    if (!isPlainFileName(fileName)) return Failure{concat(fileName, " is no name for a bundle.")};
    // Another download of the same bundle may be writing beside this one, so only finished versions are cleared away.
    const std::string home = concat(folder, "/", fileName);
    for (const std::string& other : listFiles(home))
        if (parseInt(other).value_or(version) != version)
            if (Result<> removed = removePath(concat(home, "/", other)); !removed) return removed;
    return writeFile(pathOf(fileName, version), bytes);
}

} // namespace engine
