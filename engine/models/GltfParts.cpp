#include "engine/models/GltfParts.h"

#include "engine/render/GraphicsQuality.h"

namespace engine {

namespace {

/// Each pixel is the mean of four.
Image halved(const Image& image) {
    Image half = Image::filled(std::max(image.width / 2, 1), std::max(image.height / 2, 1), Color::clear);
    const auto pairAt = [&image](int x, int y) {
        y = std::min(y, image.height - 1);
        return mix(image.at(x, y), image.at(std::min(x + 1, image.width - 1), y), 0.5f);
    };
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) half.set(x, y, mix(pairAt(2 * x, 2 * y), pairAt(2 * x, 2 * y + 1), 0.5f));
    return half;
}

/// An attribute's value for each of `count` vertices; `blank` for all when the primitive lacks it.
List<Vec4> attributeOf(const GltfFile& file, const tinygltf::Primitive& primitive, const char* name, int count,
                       Vec4 blank) {
    const auto found = primitive.attributes.find(name);
    const List<Vec4> values =
        found == primitive.attributes.end() ? List<Vec4>(count, blank) : file.vectors(found->second, blank);
    if (values.size() != count) throw Fault(concat(name, " doesn't fit the number of vertices"));
    return values;
}

void appendVertices(Mesh& mesh, const GltfFile& file, const tinygltf::Primitive& primitive) {
    if (!primitive.attributes.contains("POSITION")) throw Fault("a mesh has no positions");
    const List<Vec4> positions = file.vectors(primitive.attributes.at("POSITION"));
    const auto attribute = [&](const char* name, Vec4 blank) {
        return attributeOf(file, primitive, name, positions.size(), blank);
    };
    const List<Vec4> normals = attribute("NORMAL", {}), colors = attribute("COLOR_0", {1, 1, 1, 1});
    const List<Vec4> uvs = attribute("TEXCOORD_0", {}), lightMapUvs = attribute("TEXCOORD_1", {});
    const auto fromBottom = [](Vec4 uv) { return Vec2{uv.x, 1 - uv.y}; };
    for (int i = 0; i < positions.size(); ++i)
        mesh.vertices.add({mirroredPoint(positions[i].xyz()),
                           fromBottom(uvs[i]),
                           {colors[i].x, colors[i].y, colors[i].z, colors[i].w},
                           mirroredPoint(normals[i].xyz()),
                           fromBottom(lightMapUvs[i])});
}

void appendTriangles(Mesh& mesh, const GltfFile& file, const tinygltf::Primitive& primitive, int firstVertex) {
    if (primitive.mode != TINYGLTF_MODE_TRIANGLES) throw Fault("only triangles are read");
    const int vertexCount = mesh.vertices.size() - firstVertex;
    const bool isIndexed = primitive.indices >= 0;
    const List<double> written = isIndexed ? file.numbers(primitive.indices) : List<double>();
    const IndexRange part = mesh.parts.add({mesh.indices.size(), (isIndexed ? written.size() : vertexCount) / 3 * 3});
    for (int triangle = 0; triangle < part.count; triangle += 3)
        for (const int corner : {triangle, triangle + 2, triangle + 1}) {
            const int index = isIndexed ? truncateToInt(written[corner]) : corner;
            if (index < 0 || index >= vertexCount) throw Fault("an index has no vertex");
            mesh.indices.add(firstVertex + index);
        }
}

BoneWeights strongestFirst(Vec4 joints, Vec4 weights, int boneCount) {
    std::array<Vec2, 4> pairs{
        {{weights.x, joints.x}, {weights.y, joints.y}, {weights.z, joints.z}, {weights.w, joints.w}}};
    std::ranges::sort(pairs, std::greater(), &Vec2::x);
    const float total = weights.x + weights.y + weights.z + weights.w;
    BoneWeights sorted;
    for (int i = 0; i < 4 && pairs[i].x > 0 && total > 0; ++i) {
        if (pairs[i].y < 0 || pairs[i].y >= boneCount) throw Fault("a vertex follows a bone that the skin lacks");
        sorted.bones[i] = truncateToInt(pairs[i].y);
        sorted.weights[i] = pairs[i].x / total;
    }
    return sorted;
}

void appendWeights(Mesh& mesh, const GltfFile& file, const tinygltf::Primitive& primitive, int firstVertex) {
    MeshSkin& skin = mesh.skin;
    const int count = mesh.vertices.size() - firstVertex;
    const List<Vec4> joints = attributeOf(file, primitive, "JOINTS_0", count, {});
    const List<Vec4> weights = attributeOf(file, primitive, "WEIGHTS_0", count, {});
    for (int vertex = 0; vertex < count; ++vertex) {
        const BoneWeights& added =
            skin.weights.add(strongestFirst(joints[vertex], weights[vertex], skin.meshToBone.size()));
        const Vec3 position = mesh.vertices[firstVertex + vertex].position;
        for (int i = 0; i < 4 && added.weights[i] > 0; ++i)
            skin.reach = std::max(skin.reach, skin.meshToBone[added.bones[i]].point(position).length());
    }
}

List<Mat4> bindMatricesOf(const GltfFile& file, const tinygltf::Skin& skin) {
    List<Mat4> matrices(skin.joints.size());
    if (skin.inverseBindMatrices < 0) return matrices;
    const List<double> numbers = file.numbers(skin.inverseBindMatrices);
    for (int bone = 0; bone < matrices.size(); ++bone)
        matrices[bone] = mirroredMatrix({&numbers[16 * bone], numbers.end()});
    return matrices;
}

Vec4 mirroredKey(Channel channel, Vec4 value) {
    if (channel == Channel::position) return withW(mirroredPoint(value.xyz()), 0);
    if (channel == Channel::scale) return value;
    const Quat rotation = mirroredRotation(value);
    return {rotation.x, rotation.y, rotation.z, rotation.w};
}

/// Of a spline's keys the values are kept and the tangents dropped.
List<Track::Key> keysOf(const GltfFile& file, const tinygltf::AnimationSampler& sampler, Channel channel) {
    const List<Vec4> times = file.vectors(sampler.input), values = file.vectors(sampler.output);
    const bool isSpline = sampler.interpolation == "CUBICSPLINE";
    List<Track::Key> keys;
    for (int i = 0; i < times.size(); ++i) {
        if (i > 0 && times[i].x < times[i - 1].x) throw Fault("a clip's keys go back in time");
        keys.add({times[i].x, mirroredKey(channel, values[isSpline ? 3 * i + 1 : i])});
    }
    return keys;
}

/// The ink line that characters have in their portraits.
void giveOutline(Material& material) {
    constexpr float widthMetres = 0.014f;
    material.setNumber("_Outline", widthMetres);
    material.setVector("_OutlineColor", {0.05f, 0.04f, 0.13f, 1});
}

const char* shaderNameFor(const tinygltf::Material& material, Wearer wearer) {
    if (material.alphaMode == "BLEND") return "Transparent/Diffuse";
    if (material.alphaMode == "MASK") return "Toon Shader/Cut Outlined";
    return wearer == Wearer::character ? "Toon Shader/Outlined" : "Diffuse";
}

} // namespace

Ref<Mesh> readGltfMesh(const GltfFile& file, int meshIndex, int skin) {
    const tinygltf::Mesh& written = itemAt(file.model.meshes, meshIndex);
    const Ref<Mesh> mesh = make<Mesh>();
    mesh->name = written.name;
    if (skin >= 0) mesh->skin.meshToBone = bindMatricesOf(file, itemAt(file.model.skins, skin));
    bool lacksNormals = false;
    for (const tinygltf::Primitive& primitive : written.primitives) {
        const int firstVertex = mesh->vertices.size();
        appendVertices(*mesh, file, primitive);
        appendTriangles(*mesh, file, primitive, firstVertex);
        if (skin >= 0) appendWeights(*mesh, file, primitive, firstVertex);
        lacksNormals |= !primitive.attributes.contains("NORMAL");
    }
    if (lacksNormals) mesh->computeNormals();
    return mesh;
}

Ref<AnimationClip> readGltfClip(const GltfFile& file, int animation) {
    const Dictionary<std::string, Channel> channels{
        {"translation", Channel::position}, {"rotation", Channel::rotation}, {"scale", Channel::scale}};
    const tinygltf::Animation& written = itemAt(file.model.animations, animation);
    const Ref<AnimationClip> clip = make<AnimationClip>();
    clip->name = written.name;
    for (const tinygltf::AnimationChannel& each : written.channels) {
        const Channel* channel = channels.find(each.target_path);
        if (!channel) continue;
        const tinygltf::AnimationSampler& sampler = itemAt(written.samplers, each.sampler);
        clip->addTrack({.target = file.nodeName(each.target_node),
                        .channel = *channel,
                        .keys = keysOf(file, sampler, *channel),
                        .jumps = sampler.interpolation == "STEP"});
    }
    return clip;
}

Ref<Material> GltfMaterials::material(int index, Wearer wearer) {
    const std::string key = concat(index, " ", wearer);
    if (const Ref<Material>* known = materials.find(key)) return *known;

    const tinygltf::Material written = index < 0 ? tinygltf::Material() : itemAt(file.model.materials, index);
    const tinygltf::PbrMetallicRoughness& surface = written.pbrMetallicRoughness;
    const bool namesShader = written.extras.Has("shader");
    const Ref<Material> material = Material::withShader(namesShader ? written.extras.Get("shader").Get<std::string>()
                                                                    : shaderNameFor(written, wearer));
    material->name = written.name;
    material->setVector(Material::mainColorProperty, vectorOf(surface.baseColorFactor, {1, 1, 1, 1}));
    if (wearer == Wearer::character && written.alphaMode == "OPAQUE" && !namesShader) giveOutline(*material);
    if (written.alphaMode == "MASK") material->setNumber("_Cutoff", written.alphaCutoff);
    if (surface.baseColorTexture.index >= 0)
        material->setTexture(Material::mainTextureProperty, texture(surface.baseColorTexture.index));
    return materials[key] = material;
}

Ref<Texture> GltfMaterials::texture(int index) {
    if (const Ref<Texture>* known = textures.find(index)) return *known;
    const tinygltf::Image& picture = itemAt(file.model.images, itemAt(file.model.textures, index).source);
    if (picture.bufferView < 0) throw Fault("a picture lies outside the file");
    Image image = *Image::decode(file.bytesOf(picture.bufferView));
    for (int i = 0; i < GraphicsQuality::textureHalvings; ++i) image = halved(image);
    const Ref<Texture> texture = make<Texture>(std::move(image));
    texture->name = picture.name;
    texture->filter = TextureFilter::mipmapped;
    texture->wrap = TextureWrap::repeat;
    return textures[index] = texture;
}

} // namespace engine
