// A hero's layer, shadow and wings. Wings keep their own materials, whatever the body wears.
#include "engine/animation/ClipPlayer.h"
#include "engine/render/GraphicsQuality.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/render/SkinRenderer.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/fx/effects/XMotionTrail.h"
#include "game/fx/rendering/Renderable.h"

void PCController::MoveToOwnLayer() {
    const int layer = layerNumber(eICtrlType == EICtrlType::TutorialActor ? "Actor"
                                  : eICtrlType == EICtrlType::Friend      ? "Friend"
                                                                          : "Player");
    const auto move = [layer](const auto& parts) {
        for (const auto& part : parts) part->object().setLayer(layer);
    };
    move(renderable->renderers);
    move(renderable->m_meshRenderer);
    move(renderable->m_Trails);
    move(renderable->particles);
    if (const Ref<SceneObject> blob = object().find(BlobPath)) {
        blob->setLayer(layer);
        blob->setActive(false);
    }
}

void PCController::MakeWingData(const Ref<SceneObject>& wing) {
    MakeWingData(wing, wingRenderable, wingCastShadows, CharAnimation());
}

void PCController::MakeWingData(const Ref<SceneObject>& wing, Ref<Renderable>& wingRenderable,
                                List<bool>& wingCastShadows, const Ref<::CharAnimation>& animation) {
    if (!wing) return;
    wingRenderable = make<Renderable>();
    wingRenderable->FindRenderers(wing, false, false, false);
    wingCastShadows.clear();
    for (const Ref<SkinRenderer>& skin : wingRenderable->renderers) wingCastShadows.add(skin->castsShadows);
    if (animation) animation->SetWingAnimation(wing->allBelow<ClipPlayer>());
}

void PCController::ResortRenderableForWing() {
    for (const Ref<SkinRenderer>& skin : wingRenderable->renderers) {
        renderable->renderers.remove(skin);
        if (skin) renderable->renderers.add(skin);
    }
    renderable->liftTimeNames.clear();
    Renderable::SetRendererNames(renderable->renderers, renderable->liftTimeNames, false);
}

bool PCController::CanCastShadows(const Ref<SkinRenderer>& skin) const {
    const int index = wingRenderable ? wingRenderable->renderers.indexOf(skin) : -1;
    return index < 0 || wingCastShadows[index];
}

bool PCController::castShadow() const { return _castShadow && GraphicsQuality::level != GraphicsQuality::lowest; }

void PCController::SetCastShadow(bool casts) { _castShadow = casts; }

void PCController::ResetCastShadow(bool casts) {
    _castShadow = casts;
    for (const Ref<SkinRenderer>& skin : renderable->renderers)
        if (skin && CanCastShadows(skin)) skin->castsShadows = castShadow();
}

void PCController::SetLiftTimeMaterials(std::string_view key) {
    renderable->SetLiftTimeMaterials(key, wingRenderable);
    if (wingRenderable) wingRenderable->SetLiftTimeMaterials("");
}

// A skin's model has one more piece in its name, and shares its hero's icons.
void PCController::InitSkillIconAtlas() {
    if (modelName.empty()) return;
    const std::size_t last = modelName.rfind('_');
    skillIconAtlasName =
        concat("UILocal/Atlas/", last == modelName.find('_') ? modelName : modelName.substr(0, last), "skill");
}
