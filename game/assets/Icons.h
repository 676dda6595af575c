#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Texture;
}

/// The picture of that name in "Texture/Icon", as tables and the server name icons; nothing when it is missing.
Ref<Texture> LoadIcon(std::string_view name);
