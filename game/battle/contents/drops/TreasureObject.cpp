// A drop's start and end, its sounds and its look.
#include "game/battle/contents/drops/TreasureObject.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEmitter.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/contents/Fixtures.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/contents/drops/TreasureManager.h"
#include "game/battle/contents/drops/TreasureObjectPool.h"
#include "game/battle/dungeon/data/DungeonRoomObjectData.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/data/CommonData.h"
#include "game/fx/effects/GameSFX.h"
#include "game/fx/effects/ParticleOptionControl.h"
#include "game/fx/effects/SFXPools.h"
#include "game/fx/effects/XMotionTrail.h"
#include "game/fx/rendering/HideWall.h"
#include "game/platform/Option.h"

DESCRIBE(TreasureObject, PlayHealBallDrop, DestroyTreasure, ("private"), state, itemID, modelName, itemQuality, gold,
         HealBallType, healBallPercent, targetPos, DropSound, QualitySound, PickSound, DropSoundTime, treasureManager,
         roomdata, shape, m_BTGP, m_pAni, particles, meshes, flySFX, flight, grid, gridIndex, dropTime, fTime,
         groundingTimer, fromPos, duration, originAniHeight, fHeightOffset, verticalSpeed, flowSpeed,
         skillHealBallLifeTime, m_IsGold, reachTargetPos, DropSoundCheck, enableParticle, isFadeOutSkillHealBall)

namespace {

/// What shows a drop on its way to the hero: for gold, and then by quality.
constexpr std::array pickItemSFX{"sfx_drop_money02",  "sfx_drop_white02", "sfx_drop_green02", "sfx_drop_blue02",
                                 "sfx_drop_purple02", "sfx_drop_gold02",  "sfx_drop_red02"};
/// The flight of a heal ball, and of an item without a clip.
constexpr float plainFlightSeconds = 0.925f;
/// An item has landed after this share of its clip; the rest is its bounce.
constexpr float airborneShareOfClip = 0.7f;
constexpr float healBallSoundDelay = 0.6f, goldFadeSeconds = 2;

} // namespace

// Starting

void TreasureObject::InitAtPrecreate() {
    shape = object().get<CollisionShape>();
    if (!shape) (shape = object().add<CollisionShape>())->Init(*this, ShapeTypes::Circle, GameObjectType::NoCollision);
    m_pAni = object().getBelow<ClipPlayer>(Search::includeInactive);
    if (m_pAni) originAniHeight = m_pAni->object().localPosition().y;
    particles = object().allBelow<ParticleEmitter>(Search::includeInactive);
    meshes = object().allBelow<MeshRenderer>(Search::includeInactive);
}

void TreasureObject::Init(const Ref<TreasureManager>& spawner, CampType camp,
                          const Ref<DungeonRoomObjectData>& record) {
    if (!shape) InitAtPrecreate();
    setEnabled(true);
    SetCanInterAct(false);
    SetCamp(camp);
    eICtrlType = EICtrlType::Treasure;
    BattleActors().AddController(this);

    EnableMeshes();
    ParticleOptionControl::Control(particles);
    fromPos = Position();
    SetFace(MathFormula::Flat(targetPos - fromPos));
    reachTargetPos = DropSoundCheck = false;
    // For one frame, so that no trail is drawn from where the pool kept it.
    EnableParticle(false);
    m_IsGold = itemID == DropManager::MoneyItemID;
    HealBallType = DropManager::GetHealBallTypeByItemID(itemID);
    treasureManager = spawner;
    spawner->Register(this);

    if (record) LieAsRecorded(record);
    else BeginDrop();
}

void TreasureObject::BeginDrop() {
    state = TreasureState::Droping;
    fHeightOffset = fromPos.y;
    duration = FlightSeconds();
    dropTime = Clocks::scaled.now();
    fTime = dropTime + duration;
    if (m_pAni && m_pAni->defaultState()) {
        m_pAni->stop();
        m_pAni->play();
    }
    if (m_IsGold) PlayDrop(false);
    if (IsHealBall()) {
        callAfter("PlayHealBallDrop", healBallSoundDelay);
        const std::string percent =
            TheTables().mItemTable.GetValue(parseInt(itemID).value_or(0), "Item_ExtentionValue", "");
        healBallPercent = parseInt(percent).value_or(0);
        verticalSpeed = Random::shared().range(15.f, 19.5f);
        flowSpeed = Random::shared().range(0.1f, 0.3f);
    }
    UpdateMainData();
}

float TreasureObject::FlightSeconds() {
    if (IsHealBall()) return plainFlightSeconds;
    const Ref<ClipState> arc = m_pAni ? m_pAni->defaultState() : nullptr;
    if (arc && arc->lengthSeconds() > 0) return arc->lengthSeconds() * (m_IsGold ? 1 : airborneShareOfClip);
    logErrorOnce("Drop item No Animation : ", object().name);
    return plainFlightSeconds;
}

void TreasureObject::LieAsRecorded(const Ref<DungeonRoomObjectData>& record) {
    state = TreasureState::Grounding;
    // The clip's end is the pose in which it lies.
    if (const Ref<ClipState> arc = m_pAni ? m_pAni->defaultState() : nullptr) {
        m_pAni->play();
        arc->setProgress(1);
        m_pAni->sample();
        m_pAni->stop();
    }
    roomdata = record;
    record->thisRoomTreasureController = this;
    if (IsHealBall()) healBallPercent = record->healPercent;
    DropSound = record->DropSound;
    QualitySound = record->QualitySound;
    PickSound = record->PickSound;
    DropSoundTime = record->DropSoundTime;
    const Ref<GridSystem> ground = BattleGround();
    grid = ground ? ground->GetGrid(Position()) : nullptr;
}

void TreasureObject::UpdateMainData() {
    if (!roomdata) {
        const Ref<ZephMainController> battle = ZephMainController::Instance();
        const Ref<DungeonRoom> room = battle->CurrentRoom();
        roomdata = make<DungeonRoomObjectData>(room ? room->RoomID : "", itemID, Ref<TreasureObject>(this),
                                               IsHealBall(), Camp());
        roomdata->itemQuality = itemQuality;
        battle->TreasureObjectData.add(roomdata);
    }
    roomdata->UpdateTransform(object());
}

// As an actor

bool TreasureObject::CanAutoPick() const { return Clocks::scaled.now() - dropTime > idleTime; }
Ref<CollisionShape> TreasureObject::Shape() { return shape; }
Grid* TreasureObject::GetPathFindNearsetGrid(const Grid*) { return grid.get(); }
Grid* TreasureObject::GetPathFindRandomGrid(const Grid*) { return grid.get(); }

float TreasureObject::ColliderRadius() {
    const Ref<Collider> collider = object().get<Collider>();
    return collider ? collider->worldBounds().size().length() / 2 : 0;
}

// Being picked up

bool TreasureObject::InterAct(InterActiveInfo& info) {
    if (info.m_Activer && info.m_Activer->Camp() == Camp()) InterActEnd();
    return true;
}

void TreasureObject::InterActEnd() {
    if (state == TreasureState::None || state == TreasureState::InteractEnd) return;
    InterActEnd_();
    PlayGot();
    // One that is flying is put away by its flight.
    const bool isFlying = std::exchange(state, TreasureState::InteractEnd) == TreasureState::Flying;
    if (ZephMainController::Instance()->AutoPickMoney && gold > 0) HideWall();
    else if (!isFlying) DestroyTreasure();
}

void TreasureObject::InterActEnd_() {
    SetCanInterAct(false);
    BattleActors().RemoveController(this);
    const Ref<GridSystem> ground = BattleGround();
    if (ground && gridIndex >= 0) ground->RemoveTreasure(gridIndex, *this);
    gridIndex = -1;
    ZephMainController::Instance()->RemoveTreasureObject(roomdata);
}

void TreasureObject::DestroyTreasure() {
    if (state == TreasureState::None) return;
    const Ref<TreasureManager> spawner = std::exchange(treasureManager, nullptr);
    ReleaseFlySFX();
    Reset();
    object().name = modelName;
    setEnabled(false);
    if (sourceName.empty()) sourceName = modelName;
    if (const auto pool = TreasureObjectPool::Instance()) pool->Add(this);
    else object().destroy();
    if (spawner) spawner->UnRegister(this);
}

void TreasureObject::Reset() {
    cancelCalls();
    stopRoutines();
    state = TreasureState::None;
    isFadeOutSkillHealBall = m_IsGold = false;
    gold = healBallPercent = 0;
    dropTime = fTime = groundingTimer = 0;
    duration = verticalSpeed = flowSpeed = skillHealBallLifeTime = 0;
    HealBallType = itemQuality = -1;
    targetPos = {};
    for (std::string* text : {&itemID, &DropSound, &QualitySound, &PickSound}) text->clear();
    roomdata = nullptr;
    grid = nullptr;
    for (const Ref<MeshRenderer>& mesh : meshes)
        if (const auto fader = mesh->object().get<::HideWall>()) fader->destroyNow();
}

// Sound and look

void TreasureObject::PlayDrop(bool withoutQuality) {
    Fixtures::PlaySound(DropSound);
    if (!withoutQuality) PlayQuality();
}

void TreasureObject::PlayQuality() { Fixtures::PlaySound(QualitySound); }
void TreasureObject::PlayGot() { Fixtures::PlaySound(PickSound); }

void TreasureObject::EnableParticle(bool emit) {
    enableParticle = emit;
    for (const Ref<ParticleEmitter>& emitter : particles) emitter->setEnabled(emit);
}

void TreasureObject::EnableMeshes() {
    for (const Ref<MeshRenderer>& mesh : meshes) mesh->setEnabled(true);
    for (const Ref<ParticleEmitter>& emitter : particles) emitter->play(Emitters::thisOnly);
}

void TreasureObject::DisableMeshes() {
    for (const Ref<MeshRenderer>& mesh : meshes) mesh->setEnabled(false);
    for (const Ref<ParticleEmitter>& emitter : particles) {
        emitter->stop(Emitters::thisOnly);
        emitter->clear(Emitters::thisOnly);
    }
}

void TreasureObject::DisableXMotionTails() {
    object().visitTree([](SceneObject& part) {
        if (const Ref<XMotionTrail> trail = part.get<XMotionTrail>()) trail->setEnabled(false);
    });
}

void TreasureObject::CreateFlySFX() {
    const int look = m_IsGold ? 0 : std::clamp<int>(itemQuality, 1, pickItemSFX.size() - 1);
    flySFX = SFXPools::Instance()->GetPoolSFX(pickItemSFX[look], false, SFXPools::CharacterFolder);
    if (!flySFX) return;
    flySFX->ResetLayer();
    flySFX->object().setParent(&object(), Keep::localPose);
    flySFX->object().setLocalPose();
    if (!Option::Instance()->sfxEnabled()) DisableXMotionTails();
    DisableMeshes();
}

// The effect fades where it is, and then serves the next drop.
void TreasureObject::ReleaseFlySFX() {
    const Ref<GameSFX> effect = std::exchange(flySFX, nullptr);
    if (!effect || effect->object().parent() != &object()) return;
    SFXPools::ParentToFolder(*effect);
    effect->object().setPosition(Position());
    if (effect->CanStopNotImmediate()) effect->StopNotImmediate();
}

void TreasureObject::HideWall() {
    for (const Ref<ParticleEmitter>& emitter : particles) emitter->stop(Emitters::thisOnly);
    for (const Ref<MeshRenderer>& mesh : meshes) {
        if (!mesh->isEnabled()) continue;
        const auto fader = mesh->object().getOrAdd<::HideWall>();
        fader->Initialize();
        if (fader) fader->StartHide();
    }
    callAfter("DestroyTreasure", goldFadeSeconds);
    if (const Ref<HUDGameUI> hud = BattleHUD()) hud->ShowPickGold(this);
}
