#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Camera;
class Material;
class Texture;
} // namespace engine

/// The materials that one room has made for itself, so that those of its model's template stay as they are. However
/// often the graphics option changes, each is made once.
class RoomMaterials : public Object {
public:
    /// The room's copy of the material; one that is the room's already is its own copy.
    Ref<Material> OwnCopyOf(const Ref<Material>& material);
    /// The wet material for all parts with that main texture.
    Ref<Material> WetMaterialFor(const Ref<Texture>& texture, const Material& rain);

    /// What wet floors mirror; nothing before it has rained.
    Ref<Camera> renderToTexCamera;

private:
    /// Pairs, by their places.
    List<Ref<Material>> originals, copies;
    List<Ref<Texture>> allTexs;
    List<Ref<Material>> allMats;
};
