#include "game/fx/rendering/HideWallEffect.h"

#include "engine/physics/Colliders.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEmitter.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/fx/rendering/HideWall.h"

DESCRIBE(HideWallEffect, source, mCamera, layerMask, ("private"), HideWallColliders, HiddenObjects, hideWalls,
         m_scenery, total, vCameraOldPos, vSourceOldPos, m_keepsHidden)

namespace {

/// How far above a figure's feet the line of sight begins. The low camera of a boss fight needs a lower one.
constexpr float sightHeight = 0.35f, sightHeightBeforeBoss = 0.1f;

// On each axis the ray is between the box's two faces for one stretch of its length. It meets the box when the three
// stretches overlap ahead of its origin.
bool RayMeets(const Ray& ray, const Bounds& box) {
    float enters = 0, leaves = std::numeric_limits<float>::infinity();
    for (const auto axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        const float toMin = box.min.*axis - ray.origin.*axis, toMax = box.max.*axis - ray.origin.*axis;
        const float pace = ray.direction.*axis;
        if (pace == 0) {
            if (toMin > 0 || toMax < 0) return false;
            continue;
        }
        enters = std::max(enters, std::min(toMin / pace, toMax / pace));
        leaves = std::min(leaves, std::max(toMin / pace, toMax / pace));
    }
    return enters <= leaves;
}

} // namespace

void HideWallEffect::Init() {
    total.reserve(2 * HideWallColliders.size());
    HiddenObjects.reserve(HideWallColliders.size());
    hideWalls.clear();
    m_scenery.removeIf([](const Scenery& scenery) { return !scenery.object; });
    for (const Ref<BoxCollider>& box : HideWallColliders)
        if (box) Register(box->object());
}

void HideWallEffect::Register(SceneObject& piece) {
    Scenery* known = SceneryOf(piece);
    Scenery& scenery = known ? *known : m_scenery.add({.object = &piece});
    for (const Ref<MeshRenderer>& mesh : piece.allBelow<MeshRenderer>()) {
        const Ref<HideWall> wall = mesh->object().getOrAdd<HideWall>();
        wall->Initialize();
        wall->setEnabled(false);
        hideWalls.add(wall);
        if (!scenery.walls.contains(wall)) scenery.walls.add(wall);
        // A room that is entered again may have been left with a wall out of sight.
        if (wall->hiding) wall->StartShow();
    }
    for (const Ref<ParticleEmitter>& emitter : piece.allBelow<ParticleEmitter>())
        if (!scenery.particles.contains(emitter)) scenery.particles.add(emitter);
}

HideWallEffect::Scenery* HideWallEffect::SceneryOf(const SceneObject& piece) {
    return m_scenery.findIf([&](const Scenery& scenery) { return scenery.object == &piece; });
}

void HideWallEffect::Reset() {
    HiddenObjects.clear();
    hideWalls.clear();
    KeepHidden(false);
}

void HideWallEffect::KeepHidden(bool keep) {
    m_keepsHidden = keep;
    // The view is checked again even if nobody moves.
    vCameraOldPos = {};
}

void HideWallEffect::OptionUpdate() {
    hideWalls.removeIf([](const Ref<HideWall>& wall) { return !wall; });
    for (const Ref<HideWall>& wall : hideWalls) {
        wall->ResetShaders();
        // One that is on its way back must not be sent away again: nothing would bring it back.
        if (wall->hiding && !wall->IsReturning()) wall->StartHide();
    }
}

void HideWallEffect::RayCheckHitWall(const Ray& ray, List<Ref<BoxCollider>>& hits) const {
    for (const Ref<BoxCollider>& box : HideWallColliders)
        if (box && RayMeets(ray, box->worldBounds())) hits.add(box);
}

void HideWallEffect::lateUpdate() {
    if (!source || !mCamera || mCamera->parent()) return;
    const auto stayed = [](Vec3 now, Vec3 before) { return (now - before).lengthSquared() < 1e-10f; };
    if (stayed(mCamera->position(), vCameraOldPos) && stayed(source->position(), vSourceOldPos)) return;
    vCameraOldPos = mCamera->position();
    vSourceOldPos = source->position();

    FindBlockers();
    for (const Ref<BoxCollider>& box : total)
        if (!HiddenObjects.contains(&box->object())) Hide(box->object());
    if (m_keepsHidden) return;
    HiddenObjects.removeIf([this](const Ref<SceneObject>& piece) {
        if (IsBlocking(piece)) return false;
        Show(*piece);
        return true;
    });
}

void HideWallEffect::FindBlockers() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    const Ref<CharController> boss = battle ? battle->Boss : nullptr;
    const Vec3 camera = mCamera->position();
    const Vec3 eye = source->position() + Vec3::up * (boss ? sightHeightBeforeBoss : sightHeight);
    total.clear();
    RayCheckHitWall({eye, (camera - eye).normalized()}, total);
    if (boss)
        RayCheckHitWall({boss->Position() + Vec3::up * sightHeight, (camera - boss->Position()).normalized()}, total);
}

bool HideWallEffect::IsBlocking(const Ref<SceneObject>& piece) const {
    return total.findIf([&](const Ref<BoxCollider>& box) {
        return piece == &box->object() || (piece && box->object().parent() == piece);
    });
}

void HideWallEffect::Hide(SceneObject& piece) {
    const Scenery* scenery = SceneryOf(piece);
    if (!scenery || (scenery->walls.empty() && scenery->particles.empty())) return;
    for (const Ref<ParticleEmitter>& emitter : scenery->particles)
        if (emitter) emitter->stop();
    for (const Ref<HideWall>& wall : scenery->walls)
        if (wall) wall->StartHide();
    HiddenObjects.add(&piece);
}

void HideWallEffect::Show(const SceneObject& piece) {
    const Scenery* scenery = SceneryOf(piece);
    if (!scenery) return;
    for (const Ref<ParticleEmitter>& emitter : scenery->particles)
        if (emitter) emitter->play();
    for (const Ref<HideWall>& wall : scenery->walls)
        if (wall) wall->StartShow();
}
