/*
 * Submits a draw for each part of a mesh, taken from the mesh itself or from a static batch.
 * `batchStatic` groups opaque parts by material and layer, copies them in world space into one
 * shared mesh, and notes for each renderer where its parts lie and what they were made from.
 * `submit` compares those notes with the present state each time, so a renderer that has changed
 * falls back on its own mesh by itself.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/render/Frustum.h"
#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE_ENUM(BasicShape, none, quad, cube)
DESCRIBE(MeshRenderer, mesh, ("shape", &Self::shape, &Self::setShape), ("private"), place)

namespace {

/// Appends the triangles of `range`, with the vertices that they use, as they stand in the world.
IndexRange appendInWorld(Mesh& batch, const Mesh& mesh, IndexRange range, const Mat4& toWorld) {
    const IndexRange appended{batch.indices.size(), range.count};
    // Under uneven scaling, the plain matrix would tilt normals away from their surfaces.
    const Mat4 normalToWorld = toWorld.inverse().transposed();
    // Leads from a vertex's old index to its new one; -1 means not copied yet. A vertex used by
    // several triangles is thus copied once.
    List<int> movedTo(mesh.vertices.size(), -1);
    for (int i = range.first; i < range.first + range.count; ++i) {
        const int index = mesh.indices[i];
        if (movedTo[index] < 0) {
            movedTo[index] = batch.vertices.size();
            Vertex& vertex = batch.vertices.add(mesh.vertices[index]);
            vertex.position = toWorld.point(vertex.position);
            vertex.normal = normalToWorld.vector(vertex.normal).normalized();
        }
        batch.indices.add(movedTo[index]);
    }
    // Mirroring turns fronts into backs. Reversing 0 1 2, 2 3 0 gives 0 3 2, 2 1 0: the same
    // triangles, wound the other way.
    if (mirrors(toWorld)) std::reverse(batch.indices.begin() + appended.first, batch.indices.end());
    return appended;
}

} // namespace

// Transparent parts stay out, since they are sorted by distance.
void MeshRenderer::batchStatic(SceneObject& root) {
    struct Piece {
        MeshRenderer* renderer;
        int part;
    };
    Dictionary<std::string, List<Piece>> alike;
    for (const Ref<MeshRenderer>& renderer : root.allBelow<MeshRenderer>(Search::includeInactive)) {
        const Ref<Mesh>& mesh = renderer->mesh;
        if (!mesh || mesh->topology != MeshTopology::triangles) continue;
        // The ranges start empty, and those of parts that stay out of the batch remain so, which
        // `submit` relies on.
        renderer->place = {nullptr, mesh, List<IndexRange>(mesh->partCount()), mesh->version(),
                           renderer->object().localToWorld()};
        for (int part = 0; part < mesh->partCount(); ++part) {
            const Material& material = renderer->materialOfPart(part);
            if (material.queue() > RenderQueue::lastOpaque) continue;
            alike[concat(reinterpret_cast<std::uintptr_t>(&material), " ", renderer->object().layer())].add(
                {&*renderer, part});
        }
    }
    const Ref<Mesh> batch = make<Mesh>();
    // Going group by group gives parts that look alike adjoining ranges in the batch.
    for (const auto& group : alike)
        for (const Piece& piece : group.value) piece.renderer->joinBatch(batch, piece.part);
}

void MeshRenderer::joinBatch(const Ref<Mesh>& batch, int part) {
    place.batch = batch;
    place.parts[part] = appendInWorld(*batch, *mesh, mesh->part(part), place.toWorld);
}

// The pose is compared exactly. The place is kept when the object moves, so one that returns to
// that pose is in the batch again.
bool MeshRenderer::isBatched() const {
    return place.batch && mesh == place.original && mesh->version() == place.meshVersion &&
           object().localToWorld() == place.toWorld;
}

std::optional<Bounds> MeshRenderer::worldBounds() const {
    return transformed(mesh ? mesh->bounds() : Bounds(), object().localToWorld());
}

void MeshRenderer::submit(DrawList& list) {
    if (!mesh) return;
    const bool batched = isBatched();
    for (int part = 0; part < mesh->partCount(); ++part) {
        const Material* material = &materialOfPart(part);
        // Batched vertices already stand in the world, so this draw is given no matrix.
        if (batched && place.parts[part].count > 0)
            list.add({.mesh = &*place.batch, .material = material, .range = place.parts[part], .isBatched = true});
        else
            list.add(
                {.mesh = &*mesh, .material = material, .toWorld = object().localToWorld(), .range = mesh->part(part)});
    }
}

BasicShape MeshRenderer::shape() const {
    return mesh == Mesh::quad() ? BasicShape::quad : mesh == Mesh::cube() ? BasicShape::cube : BasicShape::none;
}

void MeshRenderer::setShape(BasicShape shape) {
    // `none` keeps whatever mesh is there.
    if (shape != BasicShape::none) mesh = shape == BasicShape::quad ? Mesh::quad() : Mesh::cube();
}

} // namespace engine
