#include "engine/models/GltfFile.h"

#include <cstring>
#include <limits>

namespace engine {

namespace {

template<class T> double readNumber(const char* bytes, bool normalized) {
    T number;
    std::memcpy(&number, bytes, sizeof number);
    if constexpr (std::integral<T>)
        if (normalized) return std::max(static_cast<double>(number) / std::numeric_limits<T>::max(), -1.0);
    return number;
}

auto readerOf(int componentType) -> double (*)(const char*, bool) {
    switch (componentType) {
    case TINYGLTF_COMPONENT_TYPE_BYTE: return readNumber<std::int8_t>;
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE: return readNumber<std::uint8_t>;
    case TINYGLTF_COMPONENT_TYPE_SHORT: return readNumber<std::int16_t>;
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT: return readNumber<std::uint16_t>;
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT: return readNumber<std::uint32_t>;
    case TINYGLTF_COMPONENT_TYPE_FLOAT: return readNumber<float>;
    default: throw Fault("it has numbers of an unknown kind");
    }
}

/// Takes a length and a kind off the front, and then that many bytes.
std::string_view takeChunk(std::string_view& bytes) {
    constexpr std::size_t headBytes = 8;
    if (bytes.size() < headBytes) throw Fault("it ends too early");
    const auto length = static_cast<std::size_t>(readNumber<std::uint32_t>(bytes.data(), false));
    if (length > bytes.size() - headBytes) throw Fault("a chunk reaches beyond its end");
    const std::string_view chunk = bytes.substr(headBytes, length);
    bytes.remove_prefix(headBytes + length);
    return chunk;
}

/// The library trusts the length of the second chunk, and reads the first recursively however deep it goes.
void checkChunks(std::string_view bytes) {
    constexpr std::size_t headBytes = 12;
    bytes.remove_prefix(std::min(headBytes, bytes.size()));
    if (isJsonNestedTooDeeply(takeChunk(bytes))) throw Fault("it is nested too deeply");
    if (!bytes.empty()) takeChunk(bytes);
}

} // namespace

GltfFile::GltfFile(std::string_view bytes) {
    checkChunks(bytes);
    tinygltf::TinyGLTF parser;
    parser.SetFsCallbacks({});
    // Pictures are decoded when a material asks for them.
    parser.SetImageLoader([](auto...) { return true; }, nullptr);
    std::string error, warning;
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    try {
        if (parser.LoadBinaryFromMemory(&model, &error, &warning, data, bytes.size())) return;
    } catch (const std::exception& failure) {
        error = failure.what();
    }
    throw Fault(std::string(trim(error)));
}

std::string_view GltfFile::bytesOf(int bufferView) const {
    const tinygltf::BufferView& view = itemAt(model.bufferViews, bufferView);
    const std::vector<unsigned char>& data = itemAt(model.buffers, view.buffer).data;
    if (view.byteOffset > data.size() || view.byteLength > data.size() - view.byteOffset)
        throw Fault("a view reaches beyond its buffer");
    return {reinterpret_cast<const char*>(data.data()) + view.byteOffset, view.byteLength};
}

List<double> GltfFile::numbers(int accessor) const {
    const tinygltf::Accessor& layout = itemAt(model.accessors, accessor);
    if (layout.sparse.isSparse) throw Fault("sparse accessors aren't read");
    const auto read = readerOf(layout.componentType);
    const std::string_view bytes = bytesOf(layout.bufferView);
    const std::size_t numberBytes = tinygltf::GetComponentSizeInBytes(layout.componentType);
    const std::size_t elementBytes = numberBytes * tinygltf::GetNumComponentsInType(layout.type);
    const std::size_t stride = std::max(model.bufferViews[layout.bufferView].byteStride, elementBytes);
    if (layout.count == 0 || layout.count > bytes.size() || layout.byteOffset > bytes.size() ||
        layout.byteOffset + (layout.count - 1) * stride + elementBytes > bytes.size())
        throw Fault("an accessor reaches beyond its view");

    List<double> all;
    all.reserve(layout.count * elementBytes / numberBytes);
    for (std::size_t element = 0; element < layout.count; ++element)
        for (std::size_t offset = 0; offset < elementBytes; offset += numberBytes)
            if (!std::isfinite(all.add(read(&bytes[layout.byteOffset + element * stride + offset], layout.normalized))))
                throw Fault("it has a number that isn't finite");
    return all;
}

List<Vec4> GltfFile::vectors(int accessor, Vec4 blank) const {
    const List<double> all = numbers(accessor);
    const std::size_t width = tinygltf::GetNumComponentsInType(model.accessors[accessor].type);
    List<Vec4> elements;
    elements.reserve(all.size() / width);
    for (const double* element = all.begin(); element != all.end(); element += width)
        elements.add(vectorOf({element, width}, blank));
    return elements;
}

std::string GltfFile::nodeName(int node) const {
    const std::string& name = itemAt(model.nodes, node).name;
    return name.empty() ? concat("Node", node) : name;
}

Vec4 vectorOf(std::span<const double> numbers, Vec4 blank) {
    const auto at = [numbers](std::size_t i, float fallback) {
        return i < numbers.size() ? static_cast<float>(numbers[i]) : fallback;
    };
    return {at(0, blank.x), at(1, blank.y), at(2, blank.z), at(3, blank.w)};
}

Mat4 mirroredMatrix(std::span<const double> numbers) {
    if (numbers.size() < 16) throw Fault("a matrix is incomplete");
    Mat4 matrix;
    for (int column = 0; column < 4; ++column) matrix.columns[column] = vectorOf(numbers.subspan(4 * column, 4));
    const Mat4 mirror = Mat4::placing({}, {}, {-1, 1, 1});
    return mirror * matrix * mirror;
}

} // namespace engine
