#include "engine/render/Atmosphere.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "game/battle/dungeon/placements/DungeonObject.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/dungeon/rooms/RoomMaterials.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/foundation/scene/Layers.h"
#include "game/foundation/scene/Tags.h"
#include "game/fx/rendering/HideWallEffect.h"
#include "game/fx/rendering/ReflectionTextureMaker.h"
#include "game/fx/rendering/ShaderSettings.h"
#include "game/lobby/town/LobbyMain.h"

namespace {

bool IsNamedWith(const SceneObject& part, std::initializer_list<std::string_view> words) {
    const std::string name = toLower(part.name);
    return std::ranges::any_of(words, [&name](std::string_view word) { return containsText(name, word); });
}

List<Ref<SceneObject>> PartsNamedWith(const SceneObject& parent, std::initializer_list<std::string_view> words) {
    List<Ref<SceneObject>> parts = parent.children();
    parts.removeIf([words](const Ref<SceneObject>& part) { return !IsNamedWith(*part, words); });
    return parts;
}

void ApplySceneShader(SceneObject& part, RoomMaterials& materials) {
    const Ref<Shader> shader = ShaderSettings::sceneShader();
    const bool whitens = !containsText(shader->name, "Mobile") && !LobbyMain::Instance();
    for (const Ref<MeshRenderer>& renderer : part.allBelow<MeshRenderer>()) {
        for (Ref<Material>& material : renderer->materials) {
            if (!material) continue;
            material = materials.OwnCopyOf(material);
            if (!ShaderSettings::SceneShader(material->shader())) continue;
            material->setShader(shader);
            if (whitens) material->setColor(Material::mainColorProperty, Color::white);
        }
    }
}

} // namespace

void DungeonRoom::InitSceneShadowSetting() {
    if (!Scene) return;
    for (const Ref<SceneObject>& part : PartsNamedWith(*Scene, {"other", "cutsceneobject", "hide", "motion"})) {
        if (!IsNamedWith(*part, {"hide"})) {
            ChangeToLighting(*part);
            continue;
        }
        for (const Ref<SceneObject>& wall : part->children())
            for (const Ref<SceneObject>& piece : wall->children())
                if (piece->tag == Tags::Lighting) ChangeToLighting(*piece);
    }
}

void DungeonRoom::ChangeToLighting(SceneObject& part) {
    const int layer = layerNumber(Layers::Lighting);
    for (const Ref<Renderer>& renderer : part.allBelow<Renderer>()) {
        renderer->receivesShadows = true;
        renderer->castsShadows = false;
        renderer->object().setLayer(layer);
    }
}

void DungeonRoom::SetSkyboxMaterial(const Ref<Material>& sky) { Atmosphere::current().sky = _Skybox = sky; }

bool DungeonRoom::Change2RainShader() {
    ZephMainController::Instance()->ResetPCShadow(false);
    return Change2RainMaterial();
}

bool DungeonRoom::Change2RainMaterial() {
    if (!Scene || !rainMaterial) return false;
    for (const Ref<SceneObject>& part : PartsNamedWith(object(), {"cutsceneobject", "motion"}))
        ChangeRainMaterial(*part);
    for (const Ref<SceneObject>& part : PartsNamedWith(*Scene, {"hide", "other", "cutsceneobject"}))
        ChangeRainMaterial(*part);
    return true;
}

void DungeonRoom::ChangeRainMaterial(SceneObject& part) {
    if (!rainMaterial) return;
    if (!Materials().renderToTexCamera) CreateReflection();
    const Ref<Shader> wetShader = ShaderSettings::rainShader();
    for (const Ref<MeshRenderer>& renderer : part.allBelow<MeshRenderer>()) {
        if (IsNamedWith(renderer->object(), {"cloud"})) continue;
        for (Ref<Material>& material : renderer->materials) {
            if (!material) logWarning("Find MeshRenderer object without material! Object: ", renderer->object().name);
            else if (material->shader() != wetShader)
                material = Materials().WetMaterialFor(material->texture(), *rainMaterial);
        }
    }
}

// The main camera outlives the rooms, so a second rainy room takes over the reflection of the first.
void DungeonRoom::CreateReflection() {
    SceneObject& mainCamera = Scene3D::Scene3DInstance()->Camera3D()->object();
    reflectionTexCtrl = mainCamera.get<ReflectionTextureMaker>();
    if (!reflectionTexCtrl) {
        const auto mirror = instantiate(DungeonObject::LoadAsset("Fight/Reflection Camera").as<SceneObject>());
        if (!mirror) return;
        reflectionTexCtrl = mainCamera.add<ReflectionTextureMaker>();
        reflectionTexCtrl->reflectionCamera = mirror->get<Camera>();
        reflectionTexCtrl->Init();
    }
    reflectionTexCtrl->setEnabled(true);
    Materials().renderToTexCamera = reflectionTexCtrl->reflectionCamera;
}

void DungeonRoom::ResetShader(const Ref<HideWallEffect>& hideWalls) {
    if (!Scene) return;
    for (const Ref<SceneObject>& part : PartsNamedWith(object(), {"cutsceneobject"}))
        ApplySceneShader(*part, Materials());
    for (const Ref<SceneObject>& part : PartsNamedWith(*Scene, {"other"})) ApplySceneShader(*part, Materials());
    if (hideWalls) hideWalls->OptionUpdate();
}

RoomMaterials& DungeonRoom::Materials() {
    if (!roomMaterials) roomMaterials = make<RoomMaterials>();
    return *roomMaterials;
}
