#include "game/fx/cameras/RoamingCamera.h"

#include "engine/display/Display.h"
#include "engine/input/Input.h"
#include "game/battle/characters/actors/IController.h"
#include "game/battle/session/Scene3D.h"
#include "game/fx/cameras/SmoothFollow.h"
#include "game/ui/framework/screen/UIAutoResize.h"

DESCRIBE(RoamingCamera, MaxX, MinX, MaxZ, MinZ, itemInertiaMoveDuration, ("optional"), m_Camera, BoundaryTop,
         BoundaryBottom, BoundaryRight, BoundaryLeft, ("private"), AudioListener, currentPos, lengthToTarget, Moving,
         beginPos, lastFramePos, lastMovementDir, slideCanceled, slideForward, slideSpeed, m_slideEndTime, m_glide,
         moveToTrans, moveToPos, isFollowing)

namespace {

/// Units for each frame of a drag.
constexpr float movementRate = 0.4f;
/// A drag that bends by more than the first goes straight on for a frame, which smooths a trembling finger. One that
/// turns back by more than the second doesn't slide.
constexpr float sharpTurnDegrees = 75, reversalDegrees = 170;
/// A slide covers this many drag steps; more after a drag whose square is that share of the screen's longer side's.
constexpr float shortSlideSteps = 10, longSlideSteps = 20, longDragShareSquared = 0.02f;
constexpr float shortestGlide = 2.5f, slowestGlideSpeed = 30, fastestGlideSpeed = 70;

} // namespace

void RoamingCamera::Set(float maxX, float minX, float maxZ, float minZ) {
    MaxX = maxX;
    MinX = minX;
    MaxZ = maxZ;
    MinZ = minZ;
}

void RoamingCamera::whenStarted() {
    if (!m_Camera) m_Camera = &object();
    currentPos = m_Camera->localPosition();
    ReadBounds();
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    if (!scene) return;
    if (const Ref<IController> hero = scene->MainPC_ICtrl())
        lengthToTarget = m_Camera->position() - hero->object().position();
    if (scene->MainCameraCtrl) AudioListener = scene->MainCameraCtrl->GetCameraTargetTrans();
}

void RoamingCamera::ReadBounds() {
    if (BoundaryRight) MaxX = BoundaryRight->position().x;
    if (BoundaryLeft) MinX = BoundaryLeft->position().x;
    if (BoundaryTop) MaxZ = BoundaryTop->position().z;
    if (BoundaryBottom) MinZ = BoundaryBottom->position().z;
    if (MaxX < MinX) std::swap(MaxX, MinX);
    if (MaxZ < MinZ) std::swap(MaxZ, MinZ);
}

void RoamingCamera::whenEnabled() {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    if (scene && scene->MainCameraCtrl && scene->MainCameraCtrl->Target() && scene->MainPC_ICtrl())
        currentPos = scene->MainPC_ICtrl()->object().position() + lengthToTarget;
    m_slideEndTime = 0;
    slideForward = {};
    m_glide.stop();
    isFollowing = Moving = false;
}

void RoamingCamera::lateUpdate() {
    if (!m_Camera) return;
    if (!Input::touches().empty()) HandleTouch(Input::touches().front());
    if (!Moving && Clocks::scaled.now() < m_slideEndTime) CameraSlide();
    if (isFollowing && moveToTrans) currentPos = moveToTrans->position() + lengthToTarget;
    m_Camera->setLocalPosition(currentPos);
    if (AudioListener) AudioListener->setLocalPosition(currentPos - lengthToTarget);
}

void RoamingCamera::HandleTouch(const Touch& touch) {
    if (touch.isOver()) {
        if (Moving) Release(touch.position);
        return;
    }
    Moving = true;
    if (touch.phase == Touch::Phase::began) {
        beginPos = lastFramePos = touch.position;
        lastMovementDir = {};
    } else if (touch.phase == Touch::Phase::moved) {
        MoveCamera(-touch.delta.x, -touch.delta.y);
        lastFramePos = touch.position;
    }
}

void RoamingCamera::Release(Vec2 position) {
    Moving = false;
    lastMovementDir = {};
    const bool isFlung = (position - lastFramePos).lengthSquared() > UIAutoResize::sqrSmallStep();
    if (std::exchange(slideCanceled, false) || !isFlung) {
        slideForward = {};
        m_slideEndTime = 0;
        return;
    }
    const Vec2 drag = beginPos - position;
    const float longerSide = std::max(Display::size().x, Display::size().y);
    const bool isLong = drag.lengthSquared() > longDragShareSquared * longerSide * longerSide;
    m_slideEndTime = Clocks::scaled.now() + itemInertiaMoveDuration;
    slideSpeed = movementRate * (isLong ? longSlideSteps : shortSlideSteps) / itemInertiaMoveDuration;
    slideForward = To3D(drag.x, drag.y).normalized();
}

Vec3 RoamingCamera::To3D(float x, float z) const { return Quat::fromEuler({0, object().euler().y, 0}) * Vec3{x, 0, z}; }

// A camera that starts outside the bounds may still move towards them.
Vec3 RoamingCamera::Bounded(Vec3 step) const {
    const auto allowed = [](float place, float move, float least, float most) {
        return (move < 0 && place + move < least) || (move > 0 && place + move > most) ? 0 : move;
    };
    return {allowed(currentPos.x, step.x, MinX, MaxX), step.y, allowed(currentPos.z, step.z, MinZ, MaxZ)};
}

void RoamingCamera::MoveCamera(float x, float z) {
    isFollowing = false;
    if (x == 0 && z == 0) return;
    const Vec3 wanted = To3D(x, z).normalized() * movementRate;
    const bool turnsSharply = lastMovementDir != Vec3() && angleDegrees(lastMovementDir, wanted) > sharpTurnDegrees;
    const Vec3 step = Bounded(wanted);
    currentPos += turnsSharply ? Bounded(lastMovementDir) : step;
    lastMovementDir = step;
    const Vec2 dragged = beginPos - lastFramePos;
    if (step != Vec3() && dragged != Vec2() && angleDegrees(step, To3D(dragged.x, dragged.y)) > reversalDegrees)
        slideCanceled = true;
}

void RoamingCamera::CameraSlide() {
    const Vec3 step = Bounded(slideForward).normalized() * (Clocks::scaled.delta() * slideSpeed);
    if (Bounded(step) == step) currentPos += step;
}

void RoamingCamera::MoveTo(const Ref<SceneObject>& targetTransform) {
    if (!targetTransform) return;
    moveToTrans = targetTransform;
    BeginGlide(targetTransform->position());
}

void RoamingCamera::MoveTo(Vec3 targetPosition) {
    moveToTrans = nullptr;
    BeginGlide(targetPosition);
}

void RoamingCamera::BeginGlide(Vec3 targetPosition) {
    moveToPos = targetPosition + lengthToTarget;
    slideForward = {};
    Moving = false;
    if (m_glide.isDone() && distance(currentPos, moveToPos) >= shortestGlide) m_glide = run(Glide());
}

Routine RoamingCamera::Glide() {
    isFollowing = false;
    const float speed = std::clamp(distance(currentPos, moveToPos), slowestGlideSpeed, fastestGlideSpeed);
    Vec3 way;
    while (currentPos != moveToPos) {
        if (moveToTrans) moveToPos = moveToTrans->position() + lengthToTarget;
        way = moveToPos - currentPos;
        const float stride = Clocks::scaled.delta() * speed;
        if (stride > way.length()) break;
        currentPos += way.normalized() * stride;
        co_await nextFrame();
        if (Moving) co_return;
    }
    slideForward = way.normalized();
    slideSpeed = speed * 2 / itemInertiaMoveDuration;
    isFollowing = true;
}
