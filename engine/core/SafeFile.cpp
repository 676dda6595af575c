#include "engine/core/SafeFile.h"

#include "engine/core/Format.h"

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <unistd.h>

namespace engine {

namespace {

bool waitForDisk(const std::string& path) {
    const int descriptor = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (descriptor < 0) return false;
    const bool isWritten = fsync(descriptor) == 0;
    close(descriptor);
    return isWritten;
}

} // namespace

Result<> writeFileSafely(const std::string& path, std::string_view bytes, Readers readers) {
    // Named like the drafts of `writeFile`, so that `claimFolder` clears it away as well.
    const std::string draft = concat(path, ".", gettid(), ".draft");
    if (Result<> written = writeFile(draft, bytes, readers); !written) return written;
    if (waitForDisk(draft) && std::rename(draft.c_str(), path.c_str()) == 0) return {};
    const Failure failure{concat(path, ": ", std::strerror(errno))};
    std::remove(draft.c_str());
    return failure;
}

} // namespace engine
