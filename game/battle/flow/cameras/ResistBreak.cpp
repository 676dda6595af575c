#include "game/battle/flow/cameras/ResistBreak.h"

#include "game/audio/GameSoundManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/tutorial/ZephTutorialState.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/dialogs/HUDResistBreak.h"
#include "game/battle/session/PauseController.h"
#include "game/foundation/logging/DebugFight.h"
#include "game/fx/cameras/SmoothFollow.h"
#include "game/fx/effects/GameSFX.h"
#include "game/fx/effects/SFXPools.h"

DESCRIBE(ResistBreak, ("private"), battle, isPlaying, effect, playing, banner)

namespace {

constexpr std::string_view breakSound = "Resist_Break";
constexpr float closeUpSeconds = 2;

} // namespace

void ResistBreak::Begin(const Ref<CharController>& monster) {
    if (!monster || std::exchange(isPlaying, true)) return;
    DebugFight::LogTemp("(Resist Start) _ResistBreakAction, hp=", monster->CharAttr()->HP());
    EnableControls(false);
    ShowEffect(*monster);
    banner = run(ShowBanner());
    GameSoundManager::Instance()->PlaySoundSE(breakSound);
    playing = run(Play(monster));
}

void ResistBreak::Stop() {
    playing.stop();
    End();
}

// The monster may die at any of the waits, and its body may then be in the pool, or gone with its room.
Routine ResistBreak::Play(Ref<CharController> monster) {
    constexpr float delaySeconds = 0.1f, patienceSeconds = 5;
    const auto isThere = [&monster] { return monster && monster->object().isActive(); };
    const auto isCameraFree = [this] {
        return battle->MainCameraCtrl->CanDoState(SmoothFollow::CameraState::ResistBreak);
    };
    const int monsterID = monster->CharAttr()->MonsterID();
    const Ref<SceneObject> hitPoint = monster->CharAnimation()->hitTrans;

    co_await realSeconds(delaySeconds);
    for (const double limit = Clocks::unscaled.now() + patienceSeconds;
         !isCameraFree() && Clocks::unscaled.now() < limit;)
        co_await nextFrame();
    if (isThere() && isCameraFree()) {
        SlowDown(hitPoint ? hitPoint : &monster->object());
        co_await realSeconds(closeUpSeconds);
    }

    if (isThere()) monster->CharAnimation()->hitTrans = nullptr;
    End();
    if (isThere()) DebugFight::LogTemp("(Resist End) _ResistBreakAction, hp=", monster->CharAttr()->HP());
    battle->TriggerTutorials(FTutorialTable::ETiming::BreakAction, monsterID);
}

Routine ResistBreak::ShowBanner() {
    constexpr float delaySeconds = 0.3f;
    co_await seconds(delaySeconds);
    battle->GameUI->HUD_ResistBreak()->object().setActive(true);
}

void ResistBreak::ShowEffect(CharController& monster) {
    effect = SFXPools::Instance()->GetPoolSFX("sfx_monster_resist_blue", false, SFXPools::GeneralFolder);
    if (!effect) return;
    const Ref<SceneObject> hitPoint = monster.CharAnimation()->hitTrans;
    const Vec3 place = hitPoint ? hitPoint->position() : monster.Position();
    effect->object().setPosition(place);
    effect->object().lookAt(hitPoint ? battle->MainCameraCtrl->object().position() : place + monster.Face());
}

void ResistBreak::SlowDown(const Ref<SceneObject>& lookedAt) {
    constexpr float gameSpeed = 0.1f;
    PauseController& time = *PauseController::Instance();
    time.ChangeGameSpeed(gameSpeed, closeUpSeconds, true);
    battle->GameUI->EnableCharacterMove = false;
    // The hero's AI doesn't think meanwhile, so its last step would be repeated at full speed.
    CharController& hero = *battle->MainPC();
    hero.SetAI_DirectionVector(hero.AI_DirectionVector() * time.TimeFlowSpeed());
    battle->MainCameraCtrl->ChangeTarget(lookedAt, SmoothFollow::CameraState::ResistBreak);
}

void ResistBreak::End() {
    constexpr float soundFadeSeconds = 0.5f;
    DebugFight::LogTemp("(Resist Stop) _ResistBreakAction");
    SmoothFollow& rig = *battle->MainCameraCtrl;
    PauseController::Instance()->ResetGameSpeed();
    if (!rig.object().parent()) battle->ResetCamera();
    EnableControls(true);
    GameSoundManager::Instance()->StopSE(breakSound, soundFadeSeconds);
    banner.stop();
    battle->GameUI->HUD_ResistBreak()->object().setActive(false);
    if (const Ref<GameSFX> shown = std::exchange(effect, nullptr)) shown->Stop();
    isPlaying = false;
    battle->GameUI->EnableCharacterMove = true;
    rig.SetCameraStateFinished();
    rig.SetTarget(&battle->MainPC()->object());
    rig.SetCameraStateFinished();
}

// A scene of the story keeps the controls as it wants them.
void ResistBreak::EnableControls(bool enable) {
    if (!battle->TutorialState || !battle->TutorialState->IsMovieScreen) battle->EnableUserControl(enable);
}
