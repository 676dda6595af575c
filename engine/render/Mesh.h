#pragma once
#include "engine/assets/Asset.h"
#include "engine/render/gpu/GpuHandle.h"

namespace engine {

struct Vertex {
    Vec3 position;
    Vec2 uv;
    Color color;
    Vec3 normal = Vec3::up;
    Vec2 lightMapUv;
};

/// A run of a mesh's indices.
struct IndexRange {
    int first = 0, count = 0;

    friend constexpr bool operator==(IndexRange, IndexRange) = default;
};

/// The bones that move one vertex, the strongest first. The weights add up to 1.
struct BoneWeights {
    std::array<std::uint16_t, 4> bones{};
    std::array<float, 4> weights{1};
};

/// How bones move a mesh.
struct MeshSkin {
    List<BoneWeights> weights; ///< for each vertex
    List<Mat4> meshToBone;     ///< for each bone
    float reach = 0;           ///< no vertex is farther from a bone that moves it
};

enum class MeshTopology { triangles, lines };

/// Geometry: from a model, or built at run time. A triangle's front is where its corners run clockwise.
///
/// After changing the lists directly, call `markChanged`; the driver gets them when the mesh is next drawn. A mesh
/// that is cleared and refilled in every frame allocates nothing.
class Mesh final : public Asset {
public:
    /// Shared, of size 1 around the origin. The quad lies in the xy plane and faces the viewer, who is at -z.
    static Ref<Mesh> quad();
    static Ref<Mesh> cube();

    void clear();
    /// Two triangles, from corners in clockwise order.
    void addQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d);
    /// Gives each vertex the mean direction of the triangles that use it.
    void computeNormals();
    void markChanged() noexcept;
    /// Changes with every `markChanged`.
    std::uint32_t version() const noexcept { return changes; }

    const Bounds& bounds() const;
    int partCount() const noexcept { return std::max(parts.size(), 1); }
    IndexRange part(int index) const { return parts.empty() ? IndexRange{0, indices.size()} : parts[index]; }

    /// Sends a run of it through the driver's current program. For the painter.
    void draw(IndexRange range) const;

    List<Vertex> vertices;
    List<int> indices;
    /// One for each material. Empty means one part of all indices.
    List<IndexRange> parts;
    MeshTopology topology = MeshTopology::triangles;
    MeshSkin skin;

private:
    static const Type description;

    void upload() const;

    std::uint32_t changes = 1;
    mutable std::optional<Bounds> knownBounds;
    mutable std::uint32_t uploadedVersion = 0;
    mutable int uploadedIndexCount = 0;
    mutable GpuHandle layout{GpuHandle::Kind::vertexArray};
    mutable GpuHandle vertexBuffer{GpuHandle::Kind::buffer}, indexBuffer{GpuHandle::Kind::buffer};
};

} // namespace engine
