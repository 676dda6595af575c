#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Mesh;
}

/// Keeps a room's rain about the camera. The drops are quads in a mesh that never changes; their shader lets them fall.
/// When it starts, the mesh renderers below it that have no mesh get one.
class RainManager : public Component {
public:
    /// The one that started last.
    static Ref<RainManager> s_RainManager() { return newest; }

    /// Hands out `preGennedMeshes` in turn; nothing when there are none.
    Ref<Mesh> GetPreGennedMesh();
    /// A box of drops that face the main camera; nothing without one. The second texture coordinates sort the drops
    /// into eight kinds.
    Ref<Mesh> CreateMesh();

    /// Twice the drops of a mesh.
    int numberOfParticles = 400;
    float areaSize = 40, areaHeight = 15;
    /// Half a drop's length, and what chance may add to that.
    float particleSize = 0.2f, flakeRandom = 0.1f;
    List<Ref<Mesh>> preGennedMeshes;
    /// What the rain goes with.
    Ref<SceneObject> Target;

private:
    static const Type description;

    void whenStarted() override;
    void update() override;
    void whenDestroyed() override;

    static inline Ref<RainManager> newest;
    int preGennedIndex = 0;
    Random m_chance;
};
