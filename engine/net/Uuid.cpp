#include "engine/net/Uuid.h"

#include "engine/core/Fault.h"

#include <unistd.h>

namespace engine {

std::string newUuid() {
    constexpr std::string_view pattern = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
    // In one call: std::random_device takes 20 microseconds for each number on some machines.
    unsigned char entropy[pattern.size()];
    if (getentropy(entropy, sizeof entropy) != 0) throw Fault("The system gives no random bytes.");

    std::string uuid(pattern);
    for (std::size_t i = 0; i < uuid.size(); ++i) {
        if (uuid[i] == 'x') uuid[i] = "0123456789abcdef"[entropy[i] % 16];
        else if (uuid[i] == 'y') uuid[i] = "89ab"[entropy[i] % 4];
    }
    return uuid;
}

} // namespace engine
