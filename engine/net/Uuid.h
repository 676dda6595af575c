#pragma once
#include <string>

namespace engine {

/// A random UUID in its 36 lower-case characters. It takes no draw from the game's generator.
std::string newUuid();

} // namespace engine
