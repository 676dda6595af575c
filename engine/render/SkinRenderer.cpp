/*
 * Poses a mesh by its bones on the processor and submits the result, already in world space.
 * submit asks posedMesh, which reads the bones' matrices and blends the vertices again only if a
 * matrix, the mesh or its version has changed. Several cameras thus share one posed copy.
 * worldBounds works from the bones alone and needs no posing.
 */
#include "engine/render/SkinRenderer.h"

#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE(SkinRenderer, mesh, ("optional"), bones, coveredMaterial, ("private"), posed, posedFrom, posedVersion,
         meshToWorld)

namespace {

void poseVertex(Vertex& posed, const Vertex& rest, const BoneWeights& influence, const List<Mat4>& meshToWorld) {
    Vec3 position, normal;
    // Stops at the first weight of zero, so weights must be packed to the front: of 0.5, 0, 0.5, 0
    // only the first would count. They should add up to 1, since the sum isn't divided here.
    for (int i = 0; i < 4 && influence.weights[i] > 0; ++i) {
        const Mat4& matrix = meshToWorld[influence.bones[i]];
        position += matrix.point(rest.position) * influence.weights[i];
        normal += matrix.vector(rest.normal) * influence.weights[i];
    }
    posed.position = position;
    posed.normal = normal;
}

} // namespace

const SceneObject& SkinRenderer::bone(int index) const {
    return bones.hasIndex(index) && bones[index] ? *bones[index] : object();
}

bool SkinRenderer::readBones() {
    bool moved = false;
    meshToWorld.resize(mesh->skin.meshToBone.size());
    for (int i = 0; i < meshToWorld.size(); ++i) {
        const Mat4 matrix = bone(i).localToWorld() * mesh->skin.meshToBone[i];
        // Stores the new matrix and compares the old one. The loop doesn't stop at the first
        // difference, since all matrices must be fresh.
        moved |= matrix != std::exchange(meshToWorld[i], matrix);
    }
    return moved;
}

const Mesh& SkinRenderer::posedMesh() {
    const bool isNewMesh = posedFrom != mesh || posedVersion != mesh->version();
    if (isNewMesh) {
        posed = make<Mesh>();
        // Posing overwrites only position and normal; the other vertex data stays as copied here.
        posed->vertices = mesh->vertices;
        posed->indices = mesh->indices;
        posed->parts = mesh->parts;
        posedFrom = mesh;
        posedVersion = mesh->version();
    }
    // readBones must stand first: after a new mesh the test would otherwise skip it, and the
    // vertices would be posed with matrices of the old one.
    if (readBones() || isNewMesh) {
        const Vertex* rest = mesh->vertices.begin();
        const List<BoneWeights>& weights = mesh->skin.weights;
        // Vertices beyond the list of weights keep their rest position.
        const std::span vertices(posed->vertices.begin(), std::min(posed->vertices.size(), weights.size()));
        for (std::size_t i = 0; i < vertices.size(); ++i)
            poseVertex(vertices[i], rest[i], weights.begin()[i], meshToWorld);
        posed->markChanged();
    }
    return *posed;
}

std::optional<Bounds> SkinRenderer::worldBounds() const {
    Bounds box = Bounds::around(bone(0).position());
    for (int i = 0; mesh && i < mesh->skin.meshToBone.size(); ++i) {
        const Mat4& pose = bone(i).localToWorld();
        // The longest axis counts, so that uneven scaling can't push vertices out of the box. Axes
        // of length 1, 2 and 1 with a reach of 0.5 give 1 each way around the bone.
        const float scale =
            std::sqrt(std::max({pose.columns[0].xyz().lengthSquared(), pose.columns[1].xyz().lengthSquared(),
                                pose.columns[2].xyz().lengthSquared()}));
        const Vec3 reach = Vec3::one * (mesh->skin.reach * scale);
        box.include(pose.translation() - reach);
        box.include(pose.translation() + reach);
    }
    return box;
}

void SkinRenderer::submit(DrawList& list) {
    if (!mesh) return;
    const Mesh& inWorld = posedMesh();
    // All else that is solid comes first, and the mesh itself last: it mustn't count as covered by its own arm.
    const bool showsThrough = coveredMaterial && list.camera();
    for (int part = 0; showsThrough && part < inWorld.partCount(); ++part)
        list.add({.mesh = &inWorld,
                  .material = coveredMaterial.get(),
                  .range = inWorld.part(part),
                  .queue = RenderQueue::lastOpaque - 1});
    for (int part = 0; part < inWorld.partCount(); ++part) {
        const Material& material = materialOfPart(part);
        // The covered look is drawn at 2499, so the mesh itself waits until at least 2500: a
        // material at 2000 is raised, one at 3000 stays.
        const int queue = showsThrough ? std::max(material.queue(), RenderQueue::lastOpaque) : material.queue();
        list.add({.mesh = &inWorld, .material = &material, .range = inWorld.part(part), .queue = queue});
    }
}

} // namespace engine
