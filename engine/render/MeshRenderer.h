#pragma once
#include "engine/render/Renderer.h"

namespace engine {

enum class BasicShape { none, quad, cube };

/// Draws a mesh at its object's pose.
class MeshRenderer final : public Renderer {
public:
    /// Merges the meshes of all mesh renderers in the tree, so that those that look alike cost one draw together.
    /// Each can still be hidden, destroyed or given other materials; one that moves, or whose mesh changes, just
    /// leaves the batch.
    static void batchStatic(SceneObject& root);

    std::optional<Bounds> worldBounds() const override;
    void submit(DrawList& list) override;

    Ref<Mesh> mesh;

private:
    static const Type description;

    /// Where its mesh lies in a static batch, and what must stay the same for that to hold.
    struct BatchPlace {
        Ref<Mesh> batch, original;
        List<IndexRange> parts;
        std::uint32_t meshVersion = 0;
        Mat4 toWorld;
    };

    bool isBatched() const;
    void joinBatch(const Ref<Mesh>& batch, int part);
    /// Templates may ask for a `shape` in place of a mesh.
    BasicShape shape() const;
    void setShape(BasicShape shape);

    BatchPlace place;
};

} // namespace engine
