#include "game/assets/TextureSave.h"

#include "engine/assets/Folders.h"
#include "engine/render/Texture.h"

namespace {

Result<std::string> SavedPicturePath(const std::string& fileName) {
    if (!isPlainFileName(fileName)) return Failure{concat("\"", fileName, "\" is no name for a file.")};
    return concat(Folders::data, "/", fileName);
}

} // namespace

bool TextureSave::SaveTextureToFile(const Texture& texture, const std::string& fileName) {
    const Result<std::string> path = SavedPicturePath(fileName);
    const Result<> written = path ? writeFile(*path, texture.image().encodePng()) : Failure{path.error()};
    if (!written) logWarning("A picture can't be saved: ", written.error());
    return static_cast<bool>(written);
}

Ref<Texture> TextureSave::LoadTextureFromFile(const std::string& fileName) {
    const Result<std::string> path = SavedPicturePath(fileName);
    const Result<std::string> bytes = path ? readFile(*path) : path;
    Result<Image> image = bytes ? Image::decode(*bytes) : Failure{bytes.error()};
    if (image) return make<Texture>(std::move(*image));
    logWarning("The saved picture ", fileName, " can't be read: ", image.error());
    return nullptr;
}

void TextureSave::RemoveClinetFile(const std::string& fileName) {
    const Result<std::string> path = SavedPicturePath(fileName);
    if (!path || !fileExists(*path)) return;
    if (const Result<> removed = removePath(*path); !removed)
        logWarning("A picture can't be removed: ", removed.error());
}
