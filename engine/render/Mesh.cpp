/*
 * Builds geometry in lists and copies it to the driver's buffers when it is drawn. A change only
 * raises a version number and drops the cached bounds. `draw` compares that number with the
 * version it last sent, and calls `upload` when they differ or the driver's objects are new.
 */
#include "engine/render/Mesh.h"

#include "engine/display/OpenGl.h"

namespace engine {

DESCRIBE(Mesh, ("private"), vertices, indices, parts, topology, skin, changes, knownBounds, uploadedVersion,
         uploadedIndexCount, layout, vertexBuffer, indexBuffer)

namespace {

/// A unit square that looks along -z when `turn` is none, that far in front of the origin.
void addFace(Mesh& mesh, Quat turn, float offset) {
    const auto corner = [&](float u, float v) {
        return Vertex{turn * Vec3{u - 0.5f, v - 0.5f, -offset}, {u, v}, Color::white, turn * -Vec3::forward, {u, v}};
    };
    mesh.addQuad(corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0));
}

/// The numbers are those of the inputs in content/Shader/Common.glsl.
void describeVertexLayout() {
    const std::pair<int, std::size_t> attributes[] = {{3, offsetof(Vertex, position)},
                                                      {2, offsetof(Vertex, uv)},
                                                      {4, offsetof(Vertex, color)},
                                                      {3, offsetof(Vertex, normal)},
                                                      {2, offsetof(Vertex, lightMapUv)}};
    // The pointers are stored in the bound vertex array and refer to the bound array buffer, so
    // both must be bound before this.
    for (GLuint number = 0; const auto& [size, offset] : attributes) {
        glEnableVertexAttribArray(number);
        glVertexAttribPointer(number++, size, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<void*>(offset));
    }
}

} // namespace

Ref<Mesh> Mesh::quad() {
    static const Ref<Mesh> shared = make<Mesh>();
    if (shared->vertices.empty()) addFace(*shared, {}, 0);
    return shared;
}

// Its six faces share no corners, since each needs its own normals: 24 vertices and 36 indices.
Ref<Mesh> Mesh::cube() {
    static const Ref<Mesh> shared = make<Mesh>();
    if (shared->vertices.empty())
        for (const Vec3 turn : {Vec3{0, 0, 0}, {0, 90, 0}, {0, 180, 0}, {0, 270, 0}, {90, 0, 0}, {270, 0, 0}})
            addFace(*shared, Quat::fromEuler(turn), 0.5f);
    return shared;
}

void Mesh::clear() {
    vertices.clear();
    indices.clear();
    parts.clear();
    markChanged();
}

void Mesh::addQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
    const int first = vertices.size();
    for (const Vertex* corner : {&a, &b, &c, &d}) vertices.add(*corner);
    // With 4 vertices already there, the indices are 4, 5, 6 and 6, 7, 4.
    for (const int corner : {0, 1, 2, 2, 3, 0}) indices.add(first + corner);
    markChanged();
}

void Mesh::computeNormals() {
    for (Vertex& vertex : vertices) vertex.normal = {};
    for (int i = 0; i + 2 < indices.size(); i += 3) {
        Vertex &a = vertices[indices[i]], &b = vertices[indices[i + 1]], &c = vertices[indices[i + 2]];
        // With edges of length 1, a large triangle weighs no more than a small one of the same
        // shape. The corners (0, 0, 0), (0, 1, 0) and (1, 0, 0), clockwise for a viewer at -z,
        // give (0, 0, -1).
        const Vec3 normal = cross((b.position - a.position).normalized(), (c.position - a.position).normalized());
        for (Vertex* corner : {&a, &b, &c}) corner->normal += normal;
    }
    for (Vertex& vertex : vertices) vertex.normal = vertex.normal.normalized();
    markChanged();
}

void Mesh::markChanged() noexcept {
    ++changes;
    knownBounds.reset();
}

const Bounds& Mesh::bounds() const {
    if (!knownBounds) {
        // Starting from a real vertex keeps the origin out of the box unless the mesh reaches it.
        // An empty mesh gets a point at the origin.
        knownBounds = Bounds::around(vertices.empty() ? Vec3() : vertices.front().position);
        for (const Vertex& vertex : vertices) knownBounds->include(vertex.position);
    }
    return *knownBounds;
}

void Mesh::draw(IndexRange range) const {
    const bool isNew = layout.ensure();
    glBindVertexArray(layout.id());
    if (isNew) {
        vertexBuffer.ensure();
        indexBuffer.ensure();
        glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer.id());
        // The vertex array remembers the index buffer but not the array buffer, which `upload`
        // therefore binds again.
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer.id());
        describeVertexLayout();
    }
    if (isNew || uploadedVersion != changes) upload();
    // Checked against what was uploaded: after a refused upload the count is 0 and nothing is
    // drawn. Of 36 indices, {30, 6} passes and {30, 12} doesn't.
    if (range.first < 0 || range.count <= 0 || range.first + range.count > uploadedIndexCount) return;
    glDrawElements(topology == MeshTopology::lines ? GL_LINES : GL_TRIANGLES, range.count, GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(range.first * sizeof(int)));
}

void Mesh::upload() const {
    // A mesh that is uploaded again is taken to be one that keeps changing.
    const GLenum usage = uploadedVersion == 0 ? GL_STATIC_DRAW : GL_STREAM_DRAW;
    // Noted before the check, so a bad mesh is tested once per change and not at every draw.
    uploadedVersion = changes;
    uploadedIndexCount = 0;
    // The driver would read outside the vertices.
    if (!std::ranges::all_of(indices, [this](int index) { return vertices.hasIndex(index); }))
        return logErrorOnce("The mesh \"", name, "\" has an index without a vertex.");
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer.id());
    glBufferData(GL_ARRAY_BUFFER, vertices.size() * sizeof(Vertex), vertices.begin(), usage);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(int), indices.begin(), usage);
    uploadedIndexCount = indices.size();
}

} // namespace engine
