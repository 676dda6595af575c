#include "game/battle/characters/factory/CombineMesh.h"

#include "engine/assets/Folders.h"
#include "engine/core/Files.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinRenderer.h"
#include "game/assets/ReadAssetFile.h"
#include "game/foundation/logging/DebugFight.h"

DESCRIBE(CombineMesh, ignoreModel)

namespace {

constexpr int characterAtlasSide = 512, dropAtlasSide = 128;
constexpr float unitsBetweenModels = 2.5f;

Ref<Texture> MainTextureOf(const Ref<Material>& material) { return material ? material->texture() : nullptr; }

/// Collects parts as they stand in the world now; that pose becomes the merged skin's pose at rest.
class MeshMerger {
public:
    void Add(SkinRenderer& skin) {
        if (!skin.mesh) return;
        for (int i = 0; i < skin.mesh->vertices.size(); ++i) {
            BoneWeights& weights = mesh->skin.weights.add(skin.mesh->skin.weights.valueOr(i));
            for (std::uint16_t& bone : weights.bones) bone += bones.size();
        }
        bones.append(skin.bones);
        AddGeometry(skin.posedMesh(), {}, skin.material());
    }

    void Add(MeshRenderer& rigid) {
        if (!rigid.mesh) return;
        for (int i = 0; i < rigid.mesh->vertices.size(); ++i) mesh->skin.weights.add({}).bones.fill(bones.size());
        bones.add(&rigid.object());
        AddGeometry(*rigid.mesh, rigid.object().localToWorld(), rigid.material());
    }

    /// Each texture gets one square of a grid, and each vertex is moved into the square of its part's texture.
    Ref<Texture> PackAtlas(int side) {
        List<Ref<Texture>> textures;
        for (const Ref<Texture>& texture : textureOfVertex)
            if (!textures.contains(texture)) textures.add(texture);
        const int columns = std::max(ceilToInt(std::sqrt(textures.size())), 1), square = side / columns;

        Image atlas = Image::filled(side, side, {1, 1, 1, 1});
        for (int i = 0; i < textures.size(); ++i)
            if (textures[i])
                CopyScaled(textures[i]->image(), atlas, i % columns * square, side - (i / columns + 1) * square,
                           square);
        for (int i = 0; i < mesh->vertices.size(); ++i) {
            const int place = textures.indexOf(textureOfVertex[i]);
            for (Vec2* uv : {&mesh->vertices[i].uv, &mesh->vertices[i].lightMapUv})
                *uv = Vec2{place % columns + clamp01(uv->x), place / columns + clamp01(uv->y)} * square / side;
        }
        return make<Texture>(std::move(atlas));
    }

    void Finish(SceneObject& model, const Ref<Material>& first, const Ref<Texture>& atlas) {
        for (const Ref<SceneObject>& bone : bones)
            mesh->skin.meshToBone.add((bone ? *bone : model).localToWorld().inverse());
        for (int i = 0; i < mesh->vertices.size(); ++i) Reach(mesh->vertices[i].position, mesh->skin.weights[i]);
        mesh->markChanged();

        const Ref<SkinRenderer> merged = SceneObject::create("MeshRenderer", &model)->add<SkinRenderer>();
        merged->mesh = mesh;
        merged->bones = bones;
        merged->setMaterial(first ? first->copy() : make<Material>());
        if (atlas) merged->material()->setTexture(Material::mainTextureProperty, atlas);
    }

private:
    void AddGeometry(const Mesh& part, const Mat4& toWorld, const Ref<Material>& material) {
        const IndexRange triangles = part.part(0);
        for (int i = 0; i < triangles.count; ++i)
            mesh->indices.add(mesh->vertices.size() + part.indices[triangles.first + i]);
        for (Vertex vertex : part.vertices) {
            vertex.position = toWorld.point(vertex.position);
            vertex.normal = toWorld.vector(vertex.normal).normalized();
            mesh->vertices.add(vertex);
            textureOfVertex.add(MainTextureOf(material));
        }
    }

    void Reach(Vec3 position, const BoneWeights& weights) {
        for (int i = 0; i < std::ssize(weights.bones); ++i)
            if (weights.weights[i] > 0 && mesh->skin.meshToBone.hasIndex(weights.bones[i]))
                mesh->skin.reach =
                    std::max(mesh->skin.reach, mesh->skin.meshToBone[weights.bones[i]].point(position).length());
    }

    static void CopyScaled(const Image& from, Image& to, int left, int top, int side) {
        for (int y = 0; from.width > 0 && y < side; ++y)
            for (int x = 0; x < side; ++x)
                to.set(left + x, top + y, from.at(x * from.width / side, y * from.height / side));
    }

    const Ref<Mesh> mesh = make<Mesh>();
    List<Ref<SceneObject>> bones;
    List<Ref<Texture>> textureOfVertex;
};

bool IsNeverMerged(const SceneObject& model) {
    const std::string name = toLower(model.name);
    return std::ranges::any_of(std::array{"cs003", "monster11", "portal"},
                               [&](const char* piece) { return name.find(piece) != std::string::npos; });
}

bool DifferInTextures(const List<Ref<SkinRenderer>>& skins) {
    const Ref<Texture> first = MainTextureOf(skins.front()->material());
    return skins.findIf([&](const Ref<SkinRenderer>& skin) {
        return skin->materials.findIf([&](const Ref<Material>& material) { return MainTextureOf(material) != first; });
    });
}

MeshMerger CollectSkins(SceneObject& model, const List<Ref<SkinRenderer>>& skins) {
    model.setPosition({});
    for (const Ref<RigidBody>& body : model.allBelow<RigidBody>()) body->isKinematic = true;
    MeshMerger merger;
    for (const Ref<SkinRenderer>& skin : skins) merger.Add(*skin);
    return merger;
}

/// An object that bones hang from must stay.
void RemoveSkins(const SceneObject& model, const List<Ref<SkinRenderer>>& skins) {
    for (const Ref<SkinRenderer>& skin : skins)
        if (&skin->object() == &model || !skin->object().children().empty()) skin->destroyNow();
        else skin->object().destroyNow();
}

} // namespace

void CombineMesh::CombineSkinnedMesh(SceneObject& model) {
    if (!isCombineSkinnedMesh || IsNeverMerged(model)) return;
    const List<Ref<SkinRenderer>> skins = model.allBelow<SkinRenderer>();
    if (skins.empty() || !skins.front()->material()) return DebugFight::Log(model.name, " failed!");
    if (skins.size() == 1 && skins.front()->materials.size() == 1) return;

    const Vec3 scale = model.localScale();
    model.setLocalScale(Vec3::one);
    MeshMerger merger = CollectSkins(model, skins);
    merger.Finish(model, skins.front()->material(),
                  DifferInTextures(skins) ? merger.PackAtlas(characterAtlasSide) : nullptr);
    model.setLocalScale(scale);
    RemoveSkins(model, skins);
}

void CombineMesh::CombineMeshToSkinned(SceneObject& model) {
    if (!isCombineMesh) return;
    const auto skins = model.allBelow<SkinRenderer>(Search::includeInactive);
    const auto rigids = model.allBelow<MeshRenderer>(Search::includeInactive);
    if (skins.size() + rigids.size() < 2) return;

    const Vec3 place = model.position();
    MeshMerger merger = CollectSkins(model, skins);
    for (const Ref<MeshRenderer>& rigid : rigids) merger.Add(*rigid);
    merger.Finish(model, rigids.empty() ? skins.front()->material() : rigids.front()->material(),
                  merger.PackAtlas(dropAtlasSide));
    model.setPosition(place);
    for (const Ref<MeshRenderer>& rigid : rigids) rigid->destroyNow();
    RemoveSkins(model, skins);
}

Ref<SceneObject> CombineMesh::LoadModel(std::string_view path) {
    return instantiate(ReadAssetFile::Load(path).as<SceneObject>());
}

void CombineMesh::whenCreated() {
    List<std::string> names;
    for (const std::string& file : listFiles(Folders::content + "/Model")) {
        const std::string name = file.substr(0, file.find('.'));
        if (name.find('/') == std::string::npos && !ignoreModel.contains(name) && !names.contains(name))
            names.add(name);
    }
    for (int i = 0; i < names.size(); ++i)
        if (const Ref<SceneObject> model = LoadModel(concat("Model/", names[i]))) {
            CombineSkinnedMesh(*model);
            model->setPosition({i * unitsBetweenModels, 0, 0});
        }
}
