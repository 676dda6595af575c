#pragma once
#include "engine/core/Core.h"

namespace engine {

/// Something loaded by path and shared by all who use it: a picture, a sound, a font, a text.
class Asset : public Object {
public:
    std::string name; ///< the last piece of the path, or what its maker called it
    std::string path; ///< without the extension; empty for an asset made at run time

private:
    static const Type description;
};

/// The bytes of a ".txt", ".json" or ".bytes" file.
class TextAsset : public Asset {
public:
    std::string text;

private:
    static const Type description;
};

} // namespace engine
