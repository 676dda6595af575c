/*
 * Finds content files by relative name, in a folder on disk or in a dictionary in memory. For a
 * folder the name is checked before the disk is touched: one that leads outside is absent to
 * contains and a failure to read.
 */
#include "engine/assets/FileSource.h"

namespace engine {

bool FolderSource::contains(const std::string& file) const {
    return staysInsideFolder(file) && fileExists(concat(folder, "/", file));
}

Result<std::string> FolderSource::read(const std::string& file) const {
    if (!staysInsideFolder(file)) return Failure{concat(file, ": the name leads out of its folder")};
    return readFile(concat(folder, "/", file));
}

Result<std::string> MemorySource::read(const std::string& file) const {
    if (const std::string* bytes = files.find(file)) return *bytes;
    return Failure{concat(file, ": no such file")};
}

} // namespace engine
