#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Texture;
}

/// Keeps pictures as PNG files directly in the data folder. A name with folders in it is refused; failures are logged.
class TextureSave {
public:
    static bool SaveTextureToFile(const Texture& texture, const std::string& fileName);
    /// Nothing when the file is missing or no picture.
    static Ref<Texture> LoadTextureFromFile(const std::string& fileName);
    static void RemoveClinetFile(const std::string& fileName);
};
