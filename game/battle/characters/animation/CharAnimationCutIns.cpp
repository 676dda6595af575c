#include "engine/render/Camera.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/tutorial/ZephTutorialState.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/session/PauseController.h"
#include "game/data/bsc/BscData.h"
#include "game/fx/cameras/SmoothFollow.h"

namespace {

/// The `IP1` of all four kinds of record, and the `IP2` of one that hides monsters.
enum CutInStep { cutInBegins = 1, cutInEnds };
enum WhomToHide { thoseInTheWay = 1, allEnemies };

/// For the HUD's camera. On the first layer it would see the room's crates and traps, across the whole screen.
constexpr int noLayers = 0;
constexpr float longestFreezeSeconds = 15;
/// Drops and smoke in front of a close-up's lens would hide the figure.
constexpr float closeUpNearPlane = 1.5f;

Ref<SmoothFollow> followCamera() {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    return scene ? scene->MainCameraCtrl : nullptr;
}

bool isStoryPlaying() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    return battle && battle->IsTutorial() && battle->TutorialState->IsMovieScreen;
}

void showControls() {
    if (const Ref<HUDGameUI> hud = Scene3D::Scene3DInstance()->GameUI) hud->ToggleHUD(true, true, true);
}

void allowGuidingArrow(ZephMainController& battle, bool allowed) {
    if (!battle.HasLeaderArrow2()) battle.EnableLeaderArrow(ZephMainController::EleaderArrowEenableType::Ult, allowed);
}

/// Shows or hides the fighters of one of the register's lists for which `chosen` holds, all but `self`.
template<class F> void setVisible(const ActorList& actors, const Ref<IController>& self, bool visible, F&& chosen) {
    for (const Ref<IController>& actor : actors)
        if (const Ref<CharController> other = actor.as<CharController>(); other && actor != self && chosen(*other))
            other->SetVisible(visible);
}

void setVisible(const ActorList& actors, const Ref<IController>& self, bool visible) {
    setVisible(actors, self, visible, [](CharController&) { return true; });
}

} // namespace

bool CharAnimation::MayCutIn() const {
    const Ref<PCController> hero = owner.as<PCController>();
    const Ref<SmoothFollow> camera = followCamera();
    return owner && camera && !camera->IsUsingCamera() && !(hero && hero->teamType == TeamType::Friend);
}

// The story's figures have their cut-ins only while the story is being told.
bool CharAnimation::IsActorOffStage() const {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    return owner->eICtrlType == EICtrlType::TutorialActor && battle && battle->IsTutorial() && !isStoryPlaying();
}

void CharAnimation::OnEventCameraAnimation(const ClipEvent& event) {
    if (!MayCutIn() || !followCamera()->CanDoState(SmoothFollow::CameraState::Skill) || IsActorOffStage()) return;
    const Ref<BscFrameData> record = RecordOf(event);
    if (record->IP1 == cutInBegins) MountCamera();
    if (record->IP1 == cutInEnds) DismountCamera();
    if (record->IP2 == 0 || record->IP2 == 1) CameraFollowPC = record->IP2 == 0;
}

void CharAnimation::MountCamera() {
    if (!TCA()) return;
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    cameraOriPos = scene->Camera3D()->object().position();
    SmoothFollow& camera = *scene->MainCameraCtrl;
    holdsCamera = true;
    camera.setEnabled(false);
    camera.object().setParent(TCA());
    camera.ChangeTarget(scene->MainPCCtrl()->VantorTransform(), SmoothFollow::CameraState::Skill);

    if (!isStoryPlaying()) {
        if (scene->GameUI) scene->GameUI->ToggleHUD(false, !IsOpeningBoss() && !IsPlayingIn(), true);
        m_CharController->resetHUDSpecialCase = true;
    }
    if (const Ref<ZephMainController> battle = ZephMainController::Instance()) {
        allowGuidingArrow(*battle, false);
        hidesArrow = true;
        battle->CameraMain->nearPlane = closeUpNearPlane;
    }
}

void CharAnimation::DismountCamera() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (!battle) return;
    // The opening battle's boss leaves the camera where its clip ended; `WaitToPCBack` goes on from there.
    const bool isOpeningBoss = IsOpeningBoss();
    battle->MainCameraCtrl->SetCameraStateFinished();
    holdsCamera = false;
    if (!isOpeningBoss) {
        battle->Camera3D()->object().setPosition(cameraOriPos);
        if (!isStoryPlaying()) {
            showControls();
            m_CharController->resetHUDSpecialCase = false;
        }
    }
    allowGuidingArrow(*battle, true);
    hidesArrow = false;
    if (battle->IsAllPlayersDead()) return;
    if (isOpeningBoss) SetLastTCA();
    battle->ResetCamera(isOpeningBoss);
    if (isOpeningBoss) SetTCAZero();
}

// For a cut-in whose motion ends before its last record. After the battle the camera stays where it is. A shot of the
// figure's death may have carried the camera off already; its claim on it ends all the same.
void CharAnimation::TakeCameraBack(ZephMainController& battle) {
    if (!holdsCamera || !m_CharController || Is(WINNINGPOSE)) return;
    holdsCamera = false;
    if (!TCA()->children().empty()) battle.ResetCamera(false);
    if (std::exchange(m_CharController->resetHUDSpecialCase, false)) showControls();
    if (const Ref<SmoothFollow> camera = battle.MainCameraCtrl;
        camera && camera->currentState == SmoothFollow::CameraState::Skill)
        camera->SetCameraStateFinished();
}

void CharAnimation::EndCutIn() {
    if (isHideBlockMonsters || hidesAllMonsters) ShowMonsters(true);
    isHideBlockMonsters = hidesAllMonsters = false;
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (!battle) return;
    if (std::exchange(hidesLayers, false)) battle->UndoMainCameraCullingMask();
    if (std::exchange(hidesHUDLayers, false)) battle->UndoUICameraCullingMask();
    if (std::exchange(hidesArrow, false)) allowGuidingArrow(*battle, true);
    TakeCameraBack(*battle);
}

void CharAnimation::OnEventCameraCullingMask(const ClipEvent& event) {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (!battle || !MayCutIn() || IsActorOffStage()) return;
    const Ref<BscFrameData> record = RecordOf(event);
    if (record->IP1 == cutInBegins) OnEventCameraCullingMask_(record->IP2);
    if (record->IP1 != cutInEnds) return;
    battle->UndoMainCameraCullingMask();
    hidesLayers = false;
}

void CharAnimation::OnEventCameraCullingMask_(int layerChoice) {
    const bool isActor = owner->eICtrlType == EICtrlType::TutorialActor;
    if (layerChoice != 1 || (!isActor && owner->eICtrlType != EICtrlType::Player)) return;
    const LayerMask shown = isActor ? LayerMask::of({"Actor", "ActorSFX"}) : LayerMask::of({"Player", "PlayerSFX"});
    ZephMainController::Instance()->SetMainCameraCullingMask(shown.bits);
    hidesLayers = true;
}

void CharAnimation::OnEventUICameraCullingMask(const ClipEvent& event) {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (!battle || !MayCutIn()) return;
    const int step = RecordOf(event)->IP1;
    if (step == cutInBegins) battle->SetUICameraCullingMask(noLayers);
    else if (step == cutInEnds) battle->UndoUICameraCullingMask();
    else return;
    hidesHUDLayers = step == cutInBegins;
}

void CharAnimation::OnEventMonstersHide(const ClipEvent& event) {
    if (!MayCutIn()) return;
    const Ref<BscFrameData> record = RecordOf(event);
    if (record->IP1 == cutInEnds) {
        isHideBlockMonsters = hidesAllMonsters = false;
        ShowMonsters(true);
    } else if (record->IP1 == cutInBegins && record->IP2 == allEnemies) {
        hidesAllMonsters = true;
        ShowMonsters(false);
    } else if (record->IP1 == cutInBegins && record->IP2 == thoseInTheWay) {
        HideBlockMonsters();
    }
}

void CharAnimation::ShowMonsters(bool visible) {
    if (const Ref<Scene3D> scene = Scene3D::Scene3DInstance(); scene && scene->iCtrlManager)
        setVisible(scene->iCtrlManager->EnemyCampGroup, owner, visible);
}

void CharAnimation::HideBlockMonsters() {
    if (!std::exchange(isHideBlockMonsters, true)) HideBlockMonster();
}

void CharAnimation::HideBlockMonster() {
    if (!isHideBlockMonsters) return;
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    const Vec3 eye = scene->Camera3D()->object().position();
    const float ownDistance = distance(eye, object().position());
    setVisible(scene->iCtrlManager->EnemyCampGroup, owner, false,
               [&](::CharController& other) { return distance(eye, other.Position()) <= ownDistance; });
}

void CharAnimation::PauseAndHideAllOther(bool hide) {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (hide) {
        PauseController::Instance()->ChangeGameSpeed_EventHold(0, longestFreezeSeconds, m_CharController, 1);
        // Out of the monsters' folder, which is switched off next.
        object().setParent(nullptr);
    }
    if (battle) battle->NPCCollecter->setActive(!hide);
    const ICtrlManager& actors = *Scene3D::Scene3DInstance()->iCtrlManager;
    setVisible(actors.EnemyTeam(), nullptr, !hide);
    setVisible(actors.PCTeam, owner, !hide);
    if (hide) return;
    if (battle) object().setParent(battle->NPCCollecter);
    PauseController::Instance()->ResetGameSpeed();
}
