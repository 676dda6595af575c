#include "game/fx/rendering/HitFlash.h"

#include "engine/render/SkinRenderer.h"
#include "game/assets/ResourcesLoader.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/fx/rendering/Renderable.h"
#include "game/fx/rendering/ShaderSettings.h"

DESCRIBE(HitFlash, ("private"), renderable, IsShaderChanged, FlashMaterial, m_keyScratch, SetShaderToWhite,
         SetShaderToOrig)

namespace {

constexpr std::string_view redEnding = "_R", whiteEnding = "_W";

/// Gems, glass and ghosts keep their own shader through a flash.
bool KeepsItsShader(const Material& material) {
    List<Ref<Shader>> kept;
    for (const char* name : {"FX/Diamond", "Transparent/Downsample", "Ghost/RimGhost Fake Self-Illumination"})
        ShaderSettings::AddToList(kept, name);
    return kept.contains(material.shader());
}

bool IsInOpeningDragonRoom() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    return battle && battle->Dungeon && battle->Dungeon->CurrentRoom() && battle->IsOpeningDragon();
}

/// Monsters have a blob for a shadow, which a flash must not double. The opening's dragon casts a real one.
Ref<Shader> FlashShaderFor(const Ref<IController>& controller) {
    const bool castsNone = controller.as<NPCController>() && !IsInOpeningDragonRoom();
    const std::string path = concat("Shader/Unlit Transparent Cutout With Color", castsNone ? " No Shadow" : "");
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    return scene ? scene->loader()->GetAsset(path).as<Shader>() : Resources::load<Shader>(path);
}

} // namespace

void HitFlash::Init(const Ref<Renderable>& figure, const Ref<IController>& controller, const Ref<Renderable>& wing) {
    renderable = figure;
    if (!renderable || AllNames.contains(renderable->liftTimeName)) return;
    if (!FlashMaterial) {
        const Ref<Shader> shader = FlashShaderFor(controller);
        if (!shader) return;
        FlashMaterial = make<Material>(shader);
    }
    BuildSets(wing);
    AllNames.add(renderable->liftTimeName);
}

void HitFlash::BuildSets(const Ref<Renderable>& wing) {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    const std::pair<std::string_view, Color> tints[] = {
        {redEnding, battle ? battle->hitFlashColor1 : ZephMainController::HitflashColor1},
        {whiteEnding, battle ? battle->hitFlashColor2 : ZephMainController::HitflashColor2}};

    for (int i = 0; i < std::min(renderable->renderers.size(), renderable->liftTimeNames.size()); ++i) {
        const Ref<SkinRenderer>& skin = renderable->renderers[i];
        if (wing && wing->Owns(skin)) continue;
        for (const auto& [ending, tint] : tints) {
            Renderable::Materials copies;
            for (const Ref<Material>& material : skin->materials) copies.add(FlashCopyOf(material, tint));
            Renderable::AddLiftTimeMaterials(KeyWith(ending), renderable->liftTimeNames[i], std::move(copies));
        }
    }
}

Ref<Material> HitFlash::FlashCopyOf(const Ref<Material>& original, Color tint) const {
    if (!original) return nullptr;
    const Ref<Material> copy =
        KeepsItsShader(*original) ? original->copy() : CreateClonedHitFlashMaterial(*FlashMaterial, *original);
    if (original->shader() != ShaderSettings::diamond()) ChangeMaterialColor(copy, tint);
    return copy;
}

void HitFlash::Flash() {
    if (!renderable) return;
    if (IsShaderChanged) SetShaderToOrig();
    SetShaderToRed();
    callAfter("SetShaderToWhite", whiteAfterSeconds, EarlierCall::kept);
    callAfter("SetShaderToOrig", overAfterSeconds, EarlierCall::kept);
}

bool HitFlash::ResetHitFlash() {
    if (!IsShaderChanged) return false;
    cancelCalls();
    SetShaderToOrig();
    return true;
}

void HitFlash::SetShaderToRed() {
    renderable->SetMaterialTo(KeyWith(redEnding));
    IsShaderChanged = true;
}

void HitFlash::SetShaderToWhite() {
    renderable->SetMaterialTo(KeyWith(whiteEnding));
    IsShaderChanged = true;
}

void HitFlash::SetShaderToOrig() {
    renderable->SetMaterialTo(renderable->liftTimeName);
    IsShaderChanged = false;
}

const std::string& HitFlash::KeyWith(std::string_view ending) {
    return m_keyScratch.assign(renderable->liftTimeName).append(ending);
}

void HitFlash::ChangeMaterialColor(const Ref<Material>& material, Color color) {
    Renderable::ChangeShaderColorTo(color, material);
}

Ref<Material> HitFlash::CreateClonedHitFlashMaterial(const Material& flashTemplate, const Material& original) {
    const Ref<Material> copy = flashTemplate.copy();
    const char* source = original.has("_MainTexture") ? "_MainTexture"
                         : original.has("_MainTex")   ? "_MainTex"
                                                      : "_DyeTex";
    if (const Ref<Texture> texture = original.texture(source)) copy->setTexture("_MainTex", texture);
    return copy;
}

void HitFlash::ClearStaticManagedData() { AllNames.clear(); }
