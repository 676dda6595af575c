#pragma once
#include "engine/render/Renderer.h"

namespace engine {

/// Draws a mesh that follows bones; its own object's pose doesn't matter.
///
/// The mesh is posed on the processor, once for all the cameras and passes of a frame, and only when it is in view
/// and a bone has moved. That suits small meshes, and is several times faster than a software driver's vertex shader.
class SkinRenderer final : public Renderer {
public:
    /// The mesh as the bones hold it now, in the world.
    const Mesh& posedMesh();

    std::optional<Bounds> worldBounds() const override;
    void submit(DrawList& list) override;

    Ref<Mesh> mesh;
    /// In the order of the mesh's skin. For one that is missing, the renderer's own object stands in.
    List<Ref<SceneObject>> bones;
    /// How the mesh looks where something nearer covers it, if it is to be seen there. Its shader has `depth=behind`.
    Ref<Material> coveredMaterial;

private:
    static const Type description;

    const SceneObject& bone(int index) const;
    /// True when a bone has moved since the last call.
    bool readBones();

    Ref<Mesh> posed, posedFrom;
    std::uint32_t posedVersion = 0;
    List<Mat4> meshToWorld; ///< by bone
};

} // namespace engine
