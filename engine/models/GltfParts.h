#pragma once
#include "engine/animation/AnimationClip.h"
#include "engine/models/GltfFile.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

// The assets within a glTF file. Internal to the models layer; what is wrong raises a `Fault`.
namespace engine {

/// With a part for each primitive. `skin` is -1 for a rigid mesh.
Ref<Mesh> readGltfMesh(const GltfFile& file, int mesh, int skin);
Ref<AnimationClip> readGltfClip(const GltfFile& file, int animation);

/// Who wears a material decides its shader, unless the material's extras name one.
enum class Wearer { scenery, character };

/// Reads each of a file's materials and pictures once.
class GltfMaterials {
public:
    explicit GltfMaterials(const GltfFile& file) : file(file) {}

    /// -1 gives plain white.
    Ref<Material> material(int index, Wearer wearer);

private:
    Ref<Texture> texture(int index);

    const GltfFile& file;
    Dictionary<std::string, Ref<Material>> materials;
    Dictionary<int, Ref<Texture>> textures;
};

} // namespace engine
