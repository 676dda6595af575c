#include "game/ui/screens/heroes/skins/HeroTurntable.h"

#include "engine/render/Camera.h"
#include "engine/render/RenderTexture.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"

DESCRIBE(HeroTurntable, degreesPerSecond, ("private"), m_picture, m_camera, m_stage, m_plate, m_model, m_wing, m_isHeld)

void HeroTurntable::whenCreated() {
    constexpr float pixelsPerUnit = 2;
    m_picture = object().get<Picture>();
    m_stage = instantiate("UILocal/Prefabs/Hero/SkinStage");
    m_plate = m_stage->find("Plate");
    m_camera = m_stage->getBelow<Camera>();
    const Vec2 pixels = m_picture->size() * pixelsPerUnit;
    m_camera->target = make<RenderTexture>(truncateToInt(pixels.x), truncateToInt(pixels.y));
    m_picture->setTexture(m_camera->target);
}

void HeroTurntable::whenDestroyed() {
    if (m_stage) m_stage->destroy();
}

void HeroTurntable::ShowHero(const Ref<Hero>& hero) {
    if (m_model) m_model->destroyNow();
    m_model = CharMaker::CreateUICharacter(hero);
    if (!m_model) return;
    m_model->setParent(m_plate, Keep::localPose);
    if (const float scale = TheTables().mHeroTable.GetValue(hero->SkinID(), "SkinRate", 0.8f); scale != 0)
        m_model->setLocalScale(Vec3::one * scale);
}

void HeroTurntable::ShowWing(int wingID) {
    if (m_wing) m_wing->destroyNow();
    m_wing = m_model && wingID > 0 ? CharMaker::CreateWingFor(m_model, wingID) : nullptr;
    if (m_wing) m_wing->setLayerOfTree(m_model->layer());
}

void HeroTurntable::update() {
    // A window that hides switches its widgets off, and one that is covered its panel.
    m_camera->setEnabled(m_picture->isEnabled() && m_picture->panel()->isShown());
    if (!m_isHeld) Turn(degreesPerSecond * Clocks::unscaled.delta());
}

void HeroTurntable::whenDragged(const Pointer& pointer) { Turn(-pointer.deltaIn(object()).x); }

void HeroTurntable::Turn(float degrees) {
    m_plate->setLocalRotation(m_plate->localRotation() * Quat::fromEuler({0, degrees, 0}));
}
