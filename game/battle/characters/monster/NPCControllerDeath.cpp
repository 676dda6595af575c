// A monster's end. From the killing hit on:
//
//     0 s   the kill is counted, the drops are offered to the mode, and the body falls
//     1 s   `DeadMaterial`: it begins to dissolve
//     3 s   nothing is left to see; `DestorySelf_`
//     4 s   `DestroyGameObject`: the body goes back to the pool and leaves the register
//
// A minion that fades and a goblin that leaves go straight to the last step.
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/monster/BossKind.h"
#include "game/battle/characters/monster/Dissolver.h"
#include "game/battle/characters/monster/NPCPool.h"
#include "game/battle/characters/monster/ReRagdoll.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/pose/CustomBscPoseManager.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "game/battle/hud/BossViewHandler.h"
#include "game/battle/hud/boss/BossFall.h"
#include "game/battle/hud/boss/BossHPHandler.h"
#include "game/battle/session/PauseController.h"
#include "game/foundation/logging/DebugFight.h"
#include "game/fx/cameras/ShakeGameObject.h"
#include "game/fx/effects/SFXPools.h"
#include "game/fx/rendering/HitFlash.h"
#include "game/fx/rendering/Renderable.h"
#include "game/platform/Option.h"

namespace {

constexpr float secondsToDissolve = 1;
constexpr float shareWithoutRagdoll = 0.2f, ragdollBelowHeight = 1;
constexpr int leastFPSSpeedForRagdoll = 3;

} // namespace

void NPCController::BeginDeath(const InterActiveInfo& info) {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (battle) LeaveBossBars(*battle);
    if (battle && BossKind::IsBoss(CharAttr()->Boss()) && Camp() == CampType::EnemyCamp) BossFall::Announce(*this);
    DestroyHUDObject();
    StopAI();
    if (m_ShakeObject) m_ShakeObject->setEnabled(false);
    SFXPools::Instance()->StopOldForNew(info.m_sHitSFXName, SFXPools::Instance()->MaxShowSFX);
    CharAnimation()->PlayHitEffect(info);

    if (const Ref<ZephFightingState> rounds = battle ? battle->FightState : nullptr; rounds && !IsPlayersMinion()) {
        rounds->AddKillCount();
        rounds->EnemyDead(CharAttr()->MonsterID(), CharAttr()->Score(), {this, &NPCController::MakeTreasure_},
                          IsGoblin());
        rounds->FinalShowHandle(Position(), false);
    }
    if (IsGoblin()) AnnounceGoblinGone();

    if (battle && FallsAsRagdoll(*battle)) run(RagDoll(info.m_vForward));
    else CharAnimation()->Play(AnimationID::DEAD, false, AnimationHandler::EWrapMode::ClampForeverOnce);
    callAfter("DeadMaterial", secondsToDissolve);
}

void NPCController::LeaveBossBars(ZephMainController& battle) {
    if (IsInBossView()) battle.BossViewHandler()->UnRegister(this);
    const bool hasBossBar =
        BossKind::IsBoss(CharAttr()->Boss()) || (IsInBossView() && battle.GameMode(Game::BattleType::Unlimited));
    if (hasBossBar && HPBar()) battle.BossHPHandler()->UnRegister(HPBar());
}

bool NPCController::FallsAsRagdoll(const ZephMainController& battle) {
    if (CharAttr()->Boss() != BossKind::Ordinary || !battle.Flag_DieRagdoll) return false;
    if (Random::shared().fraction() <= shareWithoutRagdoll) return false;
    if (!m_ReRagdool || !m_ReRagdool->m_Hips || m_ReRagdool->RagdollPartCount() == 0) return false;

    const Ref<SceneObject> root = CharAnimation()->APControl();
    return root && root->position().y < ragdollBelowHeight && !CharAnimation()->IsPlayingAirMotion() &&
           PauseController::Instance()->FPSSpeed >= leastFPSSpeedForRagdoll && !Influence()->CheckConditionExistDead();
}

Routine NPCController::RagDoll(Vec3 direction) {
    co_await nextFrame();
    DoDead();
    m_ReRagdool->StartRagdoll(direction.normalized(), ReRagdoll::ForceMode::Impulse);
}

void NPCController::DoDead() {
    object().setLayer(layerNumber("DeathCollide"));
    CharAnimation()->Stop();
    PutBlobBack();
    if (Blob) Blob->setActive(false);
}

void NPCController::DoDeadShadowMove() {
    const Ref<SceneObject> hips = CharAnimation()->Hips();
    if (!hips) return DebugFight::LogTemp(object().name, " cannot find Hips to put Shadow <Blob> !");
    if (!Blob) return;
    if (Blob->parent() != hips) Blob->setParent(hips);
    Blob->setLocalPosition({});
    Blob->setRotation(object().rotation() * blobTurn);
}

void NPCController::DeadMaterial() {
    if (hitFlash) hitFlash->ResetHitFlash();
    if (!dissolver) dissolver = make<Dissolver>();
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    dissolver->Begin(*renderable, scene ? scene->DeadMaterial() : nullptr);
    if (Option::Instance()->sfxEnabled())
        CharAnimation()->CreateCharacterPoolSFX("ID_monster_dissolve_fire", Game::ETransformType::Parent,
                                                AnimationHandler::ESFXType::Other);
}

void NPCController::SetDeadMaterialAmount(float amount) {
    if (dissolver) dissolver->SetAmount(amount);
}

void NPCController::ResetDeadMaterialAmount() {
    if (dissolver) dissolver->Reset();
}

void NPCController::DestorySelf_(float delaySeconds) {
    if (isReleased) return;
    cancelCall("FadeSelf");
    if (summoner) summoner->Influence()->UnRegisterMinion(this);
    ShowSimpleShadow(false);
    callAfter("DestroyGameObject", delaySeconds);
}

void NPCController::DestroyGameObject() {
    if (std::exchange(isReleased, true)) return;
    const Ref<NPCController> self = this;
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    const bool goesAlive = !IsDead();
    const Vec3 place = Position(); // the pool moves the body away
    // One that goes alive still has all this.
    if (battle && goesAlive) LeaveBossBars(*battle);
    DestroyHUDObject();
    SetCanInterAct(false);

    CustomBscPoseManager::Instance()->Close(self);
    DoDead();
    CharAnimation()->ReleaseSFXs();
    CharAnimation()->ReleaseSEs();
    setEnabled(false);
    if (const auto pool = NPCPool::Instance()) pool->Add(self);
    else object().destroy();
    if (const Ref<Scene3D> scene = Scene3D::Scene3DInstance(); scene && scene->iCtrlManager)
        scene->iCtrlManager->RemoveController(self);
    if (battle && battle->FightState && goesAlive && Camp() == CampType::EnemyCamp)
        battle->FightState->EnemyLeft(place);
}
