// A trap's set-up, and how it is hit and destroyed.
#include "game/battle/contents/traps/TrapController.h"

#include "engine/physics/Colliders.h"
#include "engine/render/RibbonRenderer.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/BuildingState.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/contents/Fixtures.h"
#include "game/battle/contents/traps/TrapInterface.h"
#include "game/battle/dungeon/data/DungeonRoomObjectData.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/session/rules/ARAM.h"
#include "game/fx/effects/SFXPools.h"
#include "game/fx/rendering/HitFlash.h"
#include "game/netplay/NetworkRemoteCharacter.h"

DESCRIBE(TrapController, DestroyBuilding_, ("private"), canBeAttackIndex, roadNumber, canBeAttack, TowerCurrentTarget,
         triggerBox, _eAttackMode, delayTime, perTime, time, isTimerRunning, hasTriggerBox, atkCount, count, hitFlash,
         _atkRange, LineRender, roomObjectData)

namespace {

constexpr float collapseSeconds = 4.5f;
/// Which kind of building it is, in the lane mode's table of scores.
constexpr int towerBuildingKind = 2;

void MakeBuilding(CharAnimation& animation, const Ref<BuildingState>& state) {
    animation.IsBuilding = true;
    animation.buildingState = state;
    animation.Play(AnimationID::MOVE2, true, AnimationHandler::EWrapMode::LoopLoop);
}

void PlayOnce(CharAnimation& animation, AnimationID motion) {
    animation.Play(motion, true, AnimationHandler::EWrapMode::ClampForeverOnce);
}

} // namespace

// Set-up

Ref<BoxCollider> TrapController::GetTriggerBox(const SceneObject& object) {
    for (const Ref<Component>& component : object.components())
        if (const auto box = component.as<BoxCollider>(); box && box->isTrigger) return box;
    return nullptr;
}

void TrapController::whenCreated() {
    CharController::whenCreated();
    const Ref<BoxCollider> box = GetTriggerBox(object());
    hasTriggerBox = box != nullptr;
    if (!box) return logError("The trap ", object().name, " has no trigger box, and stays idle.");
    triggerBox = box->worldBounds();
    box->destroyNow();
}

void TrapController::Init_() {
    CharController::Init_();
    _IsTrap = true;
    _atkRange = object().findDescendant("AttackRange");
    ToggleAttackRange(false);
}

void TrapController::SetData(const Ref<TrapInterface>& settings, const Ref<DungeonRoomObjectData>& record) {
    roomObjectData = record;
    SetAttackMode(settings->eAttackMode);
    delayTime = settings->delayTime;
    atkCount = settings->atkCount;
    perTime = settings->perTime;
    canBeAttackIndex = settings->canBeAttackIndex;
    roadNumber = settings->roadNumber;
    canBeAttack = settings->canBeAttack;
    settings->destroy();

    shape->gameObjectType = canBeAttack ? GameObjectType::SceneObjects : GameObjectType::NoCollision;
    Fixtures::LayOnCells(*shape);
    shape->SetGridEdgeBlock();
    if (const Ref<GridSystem> ground = BattleGround(); ground && canBeAttack) ground->DynamicScanListAdd(*shape);
}

void TrapController::BindHUD() {
    if (canBeAttack) CharController::BindHUD(Camp() == CampType::PcCamp ? BarColor::Blue : BarColor::Red);
}

void TrapController::SetBuilding() {
    if (!canBeAttack) return;
    hitFlash = object().getOrAdd<HitFlash>();
    hitFlash->Init(renderable, this);
    MakeBuilding(*CharAnimation(), make<BuildingState>(this, nullptr));
}

void TrapController::SetBuilding(const Ref<::CharAnimation>& animation, const Ref<NetworkRemoteCharacter>& remote) {
    MakeBuilding(*animation, make<BuildingState>(nullptr, remote));
}

bool TrapController::IsBuilding() { return CharAnimation()->IsBuilding; }
Ref<SceneObject> TrapController::TowerGun() { return CharAnimation()->TowerGun(); }
void TrapController::PlayTowerPop() { PlayOnce(*CharAnimation(), AnimationID::POP_01); }

void TrapController::ToggleAttackRange(bool shown) {
    if (_atkRange && _atkRange->isSwitchedOn() != shown) _atkRange->setActive(shown);
}

// Being hit

bool TrapController::InterAct(InterActiveInfo& info) {
    if (!CharController::InterAct(info)) return false;
    if (IsBuilding()) {
        const BuildingState::Change change = CharAnimation()->buildingState->StateCheck();
        if (change == BuildingState::becameRuined) PlayOnce(*CharAnimation(), AnimationID::DEAD);
        if (change == BuildingState::becameDamaged) PlayOnce(*CharAnimation(), AnimationID::EMO_01);
    }
    if (info.m_Type != InterActType::HIT) return false;
    if (CharAttr()->HP() == 0) {
        Destroy(info);
        return true;
    }
    if (hitFlash) hitFlash->Flash();
    const Ref<SFXPools> effects = SFXPools::Instance();
    effects->StopOldForNew(info.m_sHitSFXName, effects->MaxShowSFX);
    CharAnimation()->PlayHitEffect(info);
    PlayCombatSound(info.m_Activer, object(), info.m_sHitSound);
    CharAttr()->PlayHurtDisplay(this);
    return true;
}

void TrapController::Destroy(const InterActiveInfo& info) {
    if (roomObjectData) roomObjectData->isOpened = true;
    BattleActors().RemoveController(this);
    DestroyHUDObject();
    if (IsBuilding()) {
        DestroyBuilding();
    } else {
        object().setActive(false);
        if (canBeAttack) Fixtures::StopBlocking(*shape);
    }
    Fixtures::ShowEffect("sfx_bom_self", Position());
    if (const auto hero = info.m_Activer.as<PCController>(); hero && IsLaneBattle()) hero->ARAM_ShowDestroyTowerInfo();
}

void TrapController::DestroyBuilding() {
    setEnabled(false);
    // A disabled character takes its animation with it, but this one has yet to play its collapse.
    CharAnimation()->setEnabled(true);
    if (LineRender) LineRender->setEnabled(false);
    ToggleAttackRange(false);
    Fixtures::StopBlocking(*shape);
    callAfter("DestroyBuilding_", collapseSeconds);
}

// As an actor

bool TrapController::DoSkill(int) { throw Fault("A trap has no skills to use."); }
bool TrapController::DoDodge() { throw Fault("A trap can't dodge."); }
int TrapController::GetAttackLoop() const { throw Fault("A trap has no combo."); }
void TrapController::OnEventNextMotion_(BscFrameData&) { throw Fault("A trap has no combo."); }

float TrapController::ColliderRadius() { return Fixtures::RadiusOf(object(), ShapeType()); }

Vec3 TrapController::FindTargetPosition(IController& seeker) {
    Vec3 crossing;
    return shape->intersection(seeker.Position(), Position(), crossing) ? crossing : TargetPosition(seeker);
}

Vec3 TrapController::TargetPosition(IController& seeker) {
    return Fixtures::NearestCornerInside(*shape, seeker.Position(), Fixtures::Measure::inSpace).value_or(Position());
}

Grid* TrapController::GetPathFindNearsetGrid(const Grid* start) {
    return GetPathFindNearsetGrid_(start, shape->GridsInShape(), shape->GridsOutShape());
}

Grid* TrapController::GetPathFindRandomGrid(const Grid* start) {
    return GetPathFindRandomGrid_(start, shape->GridsInShape());
}

bool TrapController::TryGetScore(FightingBehavior::ARAM& aram, const Ref<IController>& acter, int& score) {
    return aram.TryGetScore(ArenaScoreTable::EType::Building, towerBuildingKind, acter, score);
}
