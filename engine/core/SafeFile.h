#pragma once
#include "engine/core/Files.h"

namespace engine {

/// `writeFile` for what can't be had again: after a power cut, too, the old content or the new is there. It waits for
/// the disk, which can take longer than a frame.
Result<> writeFileSafely(const std::string& path, std::string_view bytes, Readers readers = Readers::anyone);

} // namespace engine
