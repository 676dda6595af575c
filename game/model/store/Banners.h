#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Texture;
}

/// The picture that a setting names, in the player's language.
Ref<Texture> LoadBanner(std::string_view setting);
