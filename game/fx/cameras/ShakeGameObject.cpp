#include "game/fx/cameras/ShakeGameObject.h"

#include "engine/render/Camera.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/session/PauseController.h"
#include "game/battle/session/Scene3D.h"

DESCRIBE(ShakeGameObject, ("private"), m_vOffset, controlTransform, m_charcontrol, isUI, m_needUpdatePos, m_axis,
         m_fTampOffset, m_fAlterNag, m_fLerpTimer, vLastPos, vTargetPos, oriPos, m_shakenPos)

namespace {

constexpr float swingSharePerFrame = 0.4f, sizeLostPerSwing = 0.025f;

} // namespace

void ShakeGameObject::SetIsUI(const Ref<SceneObject>& uiTransform) {
    isUI = true;
    controlTransform = uiTransform;
}

void ShakeGameObject::whenStarted() {
    if (isUI) return;
    controlTransform = &object();
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    m_charcontrol = scene && scene->iCtrlManager ? scene->iCtrlManager->GetCharController(&object(), CampType::None)
                                                 : object().get<CharController>();
}

void ShakeGameObject::ShakeObject(bool pUseGravity, bool pNeedUpdatePos, xyzShakeMode pMode, float pOffset,
                                  float pLerpTimer) {
    if (IsShaking()) return;
    m_axis = pMode == xyzShakeMode::X ? Vec3::right : pMode == xyzShakeMode::Y ? Vec3::up : Vec3::forward;
    m_needUpdatePos = pNeedUpdatePos;
    m_fTampOffset = pOffset != 0 ? pOffset : pUseGravity ? c_OffsetMax_Gravity : c_OffsetMax;
    m_fLerpTimer = pLerpTimer != 0 ? pLerpTimer : c_LerpTimer;
}

void ShakeGameObject::update() {
    const bool isAtRest = !IsShaking() && m_vOffset == Vec3() && !m_shakenPos;
    if (isAtRest) return;
    const Ref<Camera> camera = Camera::main();
    if (!camera) return;
    if (IsCharacterDown()) {
        m_fTampOffset = -1;
        m_vOffset = {};
        m_shakenPos.reset();
        return;
    }
    const Ref<PauseController> pauses = PauseController::Instance();
    if (IsShaking() && !pauses->IsPauseGame()) Swing(camera->object().rotation(), pauses->TimeFlowSpeed());
    else m_vOffset = {};
    if (m_needUpdatePos && controlTransform) MoveObject(pauses->TimeFlowSpeed());
}

bool ShakeGameObject::IsCharacterDown() const {
    if (!m_charcontrol) return false;
    const Ref<CharAnimation> animation = m_charcontrol->CharAnimation();
    return animation->IsPlayingAirMotion() || animation->IsPlayingAirDownWait() || m_charcontrol->IsDead();
}

void ShakeGameObject::Swing(Quat cameraRotation, float speed) {
    if (m_fLerpTimer <= 1) {
        m_vOffset = (cameraRotation * mix(vLastPos, vTargetPos, m_fLerpTimer)) * m_axis;
        m_fLerpTimer += speed * swingSharePerFrame;
        return;
    }
    m_fAlterNag = -m_fAlterNag;
    m_fTampOffset -= sizeLostPerSwing;
    vLastPos = std::exchange(vTargetPos, m_axis * (m_fTampOffset * m_fAlterNag));
    // Wide swings start at their end, and so are over in a frame; the last ones take their time.
    m_fLerpTimer = clamp01(m_fTampOffset * 10) * speed;
}

// An object that isn't where it was put has been moved by somebody else, and now belongs there.
void ShakeGameObject::MoveObject(float speed) {
    if (m_shakenPos != controlTransform->localPosition()) oriPos = controlTransform->localPosition();
    if (IsShaking()) {
        controlTransform->setPosition(controlTransform->position() + m_vOffset * speed);
        m_shakenPos = controlTransform->localPosition();
    } else {
        controlTransform->setLocalPosition(oriPos);
        m_shakenPos.reset();
    }
}
