#pragma once
#include "engine/core/Core.h"

#include <tiny_gltf.h>

// Internal to the models layer. glTF is right-handed and our world left-handed, so x is mirrored on the way in.
namespace engine {

/// A binary glTF file whose numbers are checked before they are followed: whatever is wrong raises a `Fault`.
class GltfFile {
public:
    /// Never opens another file.
    explicit GltfFile(std::string_view bytes);

    /// An accessor's elements, filled up from `blank` to four numbers each.
    List<Vec4> vectors(int accessor, Vec4 blank = {}) const;
    /// All its numbers, one after another.
    List<double> numbers(int accessor) const;
    std::string_view bytesOf(int bufferView) const;
    /// A node without a name gets one from its number.
    std::string nodeName(int node) const;

    tinygltf::Model model;
};

template<class T> const T& itemAt(const std::vector<T>& items, std::int64_t index) {
    if (index < 0 || index >= std::ssize(items)) throw Fault("it refers to something that it doesn't hold");
    return items[index];
}

constexpr Vec3 mirroredPoint(Vec3 point) { return {-point.x, point.y, point.z}; }
inline Quat mirroredRotation(Vec4 rotation) {
    return Quat{rotation.x, -rotation.y, -rotation.z, rotation.w}.normalized();
}
/// From sixteen numbers, by columns.
Mat4 mirroredMatrix(std::span<const double> numbers);
/// Up to four numbers; `blank` gives the rest.
Vec4 vectorOf(std::span<const double> numbers, Vec4 blank = {});

} // namespace engine
