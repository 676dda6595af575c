#include "game/battle/hud/world/LeaderArrow.h"

#include "engine/render/Camera.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/hud/HUDAccess.h"
#include "game/battle/hud/world/WorldToScreenPoint.h"

DESCRIBE(LeaderArrow, ("private"), target, _PC, m_CharController)
DESCRIBE(LeaderArrow2, radius, arrow, worldToScreenTrans)

void LeaderArrow::SetPC(const Ref<SceneObject>& character) {
    _PC = character;
    m_CharController = nullptr;
}

void LeaderArrow::update() {
    if (!_PC) _PC = object().parent();
    if (_PC && !m_CharController) m_CharController = _PC->get<CharController>();
    if (!m_CharController) return;
    object().setPosition(m_CharController->Position());
    object().setRotation(Quat::lookingAlong(m_CharController->Face()));
}

void LeaderArrow2::SetPC(const Ref<SceneObject>& character) {
    LeaderArrow::SetPC(character);
    worldToScreenTrans->trans = character;
}

void LeaderArrow2::update() {
    const Ref<Camera> camera = Camera::main();
    if (!PC() || !camera) return;
    const Vec3 hero = PC()->position();
    Vec3 way = target - hero;
    way.y = -worldToScreenTrans->offset1.y;
    if (way == Vec3()) return;

    // One step that way is projected from the hero, who is always in front of the camera; the target may be behind it.
    const Vec2 onScreen =
        (camera->worldToScreen(hero + way.normalized()) - camera->worldToScreen(hero)).xy().normalized();
    arrow->setLocalRotation(HUDAccess::TurnOfTop(onScreen));
    worldToScreenTrans->offset2 = withZ(onScreen * static_cast<float>(radius));
}
