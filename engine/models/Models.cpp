#include "engine/models/Models.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Resources.h"
#include "engine/models/GltfParts.h"
#include "engine/render/Frustum.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinRenderer.h"

namespace engine {

namespace {

/// Puts a file's nodes, with their renderers, below the top of a template.
class ModelBuilder {
public:
    explicit ModelBuilder(const GltfFile& file)
        : file(file), model(file.model), materials(file), objects(model.nodes.size()) {}

    void build(SceneObject& top) {
        for (const int node : itemAt(model.scenes, std::max(model.defaultScene, 0)).nodes) addNode(node, top, 0);
        for (int node = 0; node < objects.size(); ++node)
            if (objects[node] && model.nodes[node].mesh >= 0) addRenderer(model.nodes[node], *objects[node]);
        for (int clip = 0; clip < std::ssize(model.animations); ++clip)
            top.getOrAdd<ClipPlayer>()->clips.add(readGltfClip(file, clip));
    }

private:
    static constexpr int maxDepth = 200;

    void addNode(int index, SceneObject& parent, int depth) {
        const tinygltf::Node& node = itemAt(model.nodes, index);
        if (objects[index] || depth > maxDepth) throw Fault("its nodes form no tree");
        SceneObject& object = *(objects[index] = SceneObject::create(file.nodeName(index), &parent));
        if (!node.matrix.empty()) place(object, mirroredMatrix(node.matrix));
        else
            object.setLocalPose(mirroredPoint(vectorOf(node.translation).xyz()),
                                mirroredRotation(vectorOf(node.rotation)), vectorOf(node.scale, {1, 1, 1}).xyz());
        for (const int child : node.children) addNode(child, object, depth + 1);
    }

    static void place(SceneObject& object, const Mat4& matrix) {
        const Vec3 x = matrix.columns[0].xyz(), y = matrix.columns[1].xyz(), z = matrix.columns[2].xyz();
        object.setLocalPose(matrix.translation(), Quat::lookingAlong(z, y),
                            {mirrors(matrix) ? -x.length() : x.length(), y.length(), z.length()});
    }

    void addRenderer(const tinygltf::Node& node, SceneObject& object) {
        Ref<Mesh>& mesh = meshes[concat(node.mesh, " ", node.skin)];
        if (!mesh) mesh = readGltfMesh(file, node.mesh, node.skin);
        if (node.skin < 0) object.add<MeshRenderer>()->mesh = mesh;
        else {
            const Ref<SkinRenderer> skinned = object.add<SkinRenderer>();
            skinned->mesh = mesh;
            for (const int joint : model.skins[node.skin].joints) skinned->bones.add(objects[joint]);
        }
        const Wearer wearer = node.skin < 0 ? Wearer::scenery : Wearer::character;
        for (const tinygltf::Primitive& primitive : model.meshes[node.mesh].primitives)
            object.get<Renderer>()->materials.add(materials.material(primitive.material, wearer));
    }

    const GltfFile& file;
    const tinygltf::Model& model;
    GltfMaterials materials;
    List<Ref<SceneObject>> objects; ///< by node
    Dictionary<std::string, Ref<Mesh>> meshes;
};

Result<Ref<Object>> readWholeModel(const AssetFile& asset) {
    return Ref<Object>(readModel(asset.bytes, fileNameOf(asset.path)));
}

Result<Ref<Object>> readFirstMesh(const AssetFile& asset) {
    return Ref<Object>(readGltfMesh(GltfFile(asset.bytes), 0, -1));
}

Result<Ref<Object>> readFirstClip(const AssetFile& asset) {
    return Ref<Object>(readGltfClip(GltfFile(asset.bytes), 0));
}

// In this order, a request for any type gets the template.
const AssetFormat modelFormat(described<SceneObject>, {".glb"}, readWholeModel, {.givesWay = true});
const AssetFormat modelMeshFormat(described<Mesh>, {".glb"}, readFirstMesh, {.givesWay = true});
const AssetFormat modelClipFormat(described<AnimationClip>, {".glb"}, readFirstClip, {.givesWay = true});

} // namespace

Ref<SceneObject> readModel(std::string_view bytes, std::string_view name) {
    const Ref<SceneObject> top = SceneObject::createDormant(std::string(name));
    try {
        ModelBuilder(GltfFile(bytes)).build(*top);
    } catch (...) {
        top->destroyNow();
        throw;
    }
    return top;
}

} // namespace engine
