#include "engine/net/Uuid.h"

#include <random>

namespace engine {

std::string newUuid() {
    static std::random_device entropy;
    std::string uuid = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
    for (char& digit : uuid) {
        if (digit == 'x') digit = "0123456789abcdef"[entropy() % 16];
        else if (digit == 'y') digit = "89ab"[entropy() % 4];
    }
    return uuid;
}

} // namespace engine
