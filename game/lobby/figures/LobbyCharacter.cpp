#include "game/lobby/figures/LobbyCharacter.h"

#include "engine/physics/Colliders.h"
#include "engine/render/GraphicsQuality.h"
#include "engine/render/SkinRenderer.h"
#include "game/battle/characters/actors/ControlableCharacter.h"
#include "game/battle/characters/actors/MovableCharacter.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/fx/rendering/Renderable.h"
#include "game/lobby/figures/LobbyCharacterAnimation.h"
#include "game/lobby/figures/LobbyCharacterRemoteAI.h"
#include "game/lobby/overlay/LobbyHUDName.h"
#include "game/lobby/overlay/LobbyNameLabels.h"
#include "game/lobby/screen/UILobby.h"
#include "game/lobby/town/LobbyMain.h"

// Setting a figure up, its name and its looks.

DESCRIBE(LobbyCharacter, ("private"), lobbyType, modelName, PoseID, _shapeType, DoNotMove, SoundFile, AudioRadius,
         HUDPosVec, accountName, accountID, vip, IsMainPC, wingID, moveState, CharacterModel, LobbyCharAnimation,
         movable, AI, HUDName, lobbyMain, control, shape, renderable, onFirstShowInScreen, versonEnable, inScreen,
         hasBeenShown, lookTargetForward, currentMoveTime, blockHandleTimer)

namespace {

Ref<LobbyNameLabels> NameLabels() { return UILobby::Instance() ? UILobby::Instance()->names : nullptr; }

} // namespace

void LobbyCharacter::Initialize(const Action& onFirstShow) {
    using enum LobbyCharacterType;
    lobbyMain = LobbyMain::Instance();
    if (lobbyMain) (lobbyType == OtherPlayer ? lobbyMain->RemoteCharacters : lobbyMain->MotionCharacters).add(this);
    onFirstShowInScreen = onFirstShow;
    SetCanInterAct(true);
    EditorCreate_InitShape();
    if (!DoNotMove) movable = make<MovableCharacter>(nullptr, this, LobbyCharAnimation);
    versonEnable = VersionEnable(lobbyType);

    if (lobbyType == OtherPlayer) return SetLobbyHUDName();
    if (lobbyType == MainPlayer || lobbyType == COUNT || !lobbyMain || !lobbyMain->CreateHUDNameForMotionCharacters)
        return;
    if (versonEnable) {
        SetLobbyHUDName();
        SetSceneNPCName(true);
    } else {
        object().setActive(false);
        setEnabled(false);
    }
}

void LobbyCharacter::Initialize3DModel(const Ref<SceneObject>& model, int poseID) {
    CharacterModel = model;
    PoseID = poseID;
    if (model != &object()) {
        object().setLocalScale(model->localScale());
        model->setParent(&object(), Keep::localPose);
        model->setLocalPose();
    }
    // A hero's model comes ready for a battle.
    if (const Ref<CharAnimation> fighter = model->get<CharAnimation>()) fighter->destroy();
    LobbyCharAnimation = model->getOrAdd<LobbyCharacterAnimation>();
    LobbyCharAnimation->Initialize(poseID, this);
    LobbyCharAnimation->CrossFadeTo(AnimationID::WAIT);
    if (!SoundFile.empty()) LobbyCharAnimation->AddSoundFile(SoundFile);
    if (movable) movable->charAnimation = LobbyCharAnimation;

    InitializeShape();
    for (const Ref<Collider>& collider : object().allBelow<Collider>(Search::includeInactive))
        collider->setEnabled(false);
    renderable = make<Renderable>();
    renderable->FindRenderers(model, false, true, lobbyType != LobbyCharacterType::MainPlayer);
    renderable->SetLiftTimeMaterials("");
    SetShadow(IsMainPC);
    ChangeShaderForOption();
}

void LobbyCharacter::InitializeShape() {
    const bool isBox = _shapeType > static_cast<int>(ShapeTypes::Circle) && object().get<BoxCollider>();
    shape = object().getOrAdd<CollisionShape>();
    shape->Init(*this, isBox ? ShapeTypes::Box : ShapeTypes::Circle, GameObjectType::CharacterNoCollision);
}

void LobbyCharacter::InitializeGridSystem(const Ref<GridSystem>& grid) {
    if (!AI) {
        if (lobbyType == LobbyCharacterType::MainPlayer) AI = object().add<LobbyCharacterAI>();
        if (lobbyType == LobbyCharacterType::OtherPlayer) AI = object().add<LobbyCharacterRemoteAI>();
        if (AI) AI->Initialize(this, grid, lobbyMain);
        SetAIEnable(false);
    }
    if (!movable) return;
    movable->AddGridSystem(grid);
    PlaceAt(Position());
    InitializeHeight();
}

void LobbyCharacter::SetMainCharacter(const Ref<Camera>& camera, const Ref<TouchJoystickAdapter>& joystick) {
    IsMainPC = true;
    control = movable->AddController(camera, joystick);
}

bool LobbyCharacter::Initialized() const { return lobbyMain && lobbyMain->Initialized(); }

void LobbyCharacter::whenEnabled() {
    if (HUDName) HUDName->object().setActive(true);
}

void LobbyCharacter::whenDisabled() {
    if (HUDName) HUDName->object().setActive(false);
}

void LobbyCharacter::whenDestroyed() {
    if (const Ref<LobbyNameLabels> labels = NameLabels()) labels->AddLobbyHUDNameToPool(HUDName);
}

void LobbyCharacter::SetLobbyHUDName() {
    const Ref<LobbyNameLabels> labels = NameLabels();
    if (!labels) return;
    Ref<SceneObject> anchor = object().find("HUDPos");
    if (!anchor) (anchor = SceneObject::create("HUDPos", &object()))->setLocalPosition({0, 2, 0});
    if (HUDPosVec != Vec3()) anchor->setLocalPosition(HUDPosVec);

    HUDName = labels->GetLobbyHUDName();
    HUDName->SetTarget(anchor, true);
    if (lobbyType == LobbyCharacterType::OtherPlayer) return;
    HUDName->SetFontSize(lobbyMain->tuning.NPCFontSize);
    HUDName->SetHeightOffset(lobbyMain->tuning.NPCFontOffsetY);
}

void LobbyCharacter::SetAccountName(const std::string& name, bool npc) {
    accountName = name;
    if (HUDName) HUDName->SetName(!IsMainPC || lobbyMain->ShowMainCharacterName ? name : "", npc);
}

void LobbyCharacter::SetSceneNPCName(bool enable) {
    SetAccountName(enable ? GetCharacterTypeString(lobbyType) : "", true);
}

void LobbyCharacter::SetVIP(int level) {
    vip = level;
    if (HUDName) HUDName->SetVIP(level);
}

bool LobbyCharacter::Intersect2D(Vec3 point) const { return HUDName && HUDName->Intersect(point); }

void LobbyCharacter::UpdateComponents() {
    if (HUDName && object().isActive()) HUDName->UpdatePosition(IsMainPC);
    const Ref<LobbyNameLabels> labels = NameLabels();
    if (!labels) return;
    const Vec3 place = labels->Get2DLocalPosition(Position());
    inScreen = LobbyNameLabels::InLargeScreen(place.x, place.y);
    if (!hiding() && !std::exchange(hasBeenShown, true)) ShowForFirstTime();
}

bool LobbyCharacter::hiding() const { return !inScreen || (lobbyMain && lobbyMain->hide3DObjectState); }

void LobbyCharacter::ShowForFirstTime() {
    if (!CharacterModel) std::exchange(onFirstShowInScreen, {}).callIfSet();
    if (!CharacterModel) return;
    LobbyCharAnimation->ToggleDynamicBone(true);
    if (wingID == -1) return;
    const Ref<SceneObject> wing = lobbyMain->CreateWingFor(this, std::exchange(wingID, -1));
    if (IsMainPC) lobbyMain->MainCharacterWing = wing;
}

void LobbyCharacter::SetShadow(bool on) {
    if (!renderable) return;
    for (const Ref<SkinRenderer>& skin : renderable->renderers)
        skin->object().setLayer(layerNumber(on ? "Player" : "Friend"));
    ShowBlobShadow(!on);
}

void LobbyCharacter::ChangeShaderForOption() {
    if (IsMainPC) ShowBlobShadow(GraphicsQuality::level == 0);
}

void LobbyCharacter::ShowBlobShadow(bool isShown) {
    if (const Ref<SceneObject> blob = CharacterModel ? CharacterModel->find("Reference/APControl/Blob") : nullptr)
        blob->setActive(isShown);
}

void LobbyCharacter::ResetShader() {
    if (renderable) renderable->ResetMaterials();
}

Ref<CollisionShape> LobbyCharacter::Shape() { return shape; }

float LobbyCharacter::ColliderRadius() {
    constexpr float withoutModel = 0.35f, usual = 0.5f;
    if (!CharacterModel) return withoutModel;
    if (const Ref<CapsuleCollider> capsule = object().get<CapsuleCollider>()) return std::min(capsule->radius, usual);
    const float diagonal = BoxSize().length();
    return diagonal > 0 ? diagonal : usual;
}

Ref<SceneObject> LobbyCharacter::TGP() { return LobbyCharAnimation ? LobbyCharAnimation->TGP() : nullptr; }

Ref<SceneObject> LobbyCharacter::BTGP() { return LobbyCharAnimation ? LobbyCharAnimation->BTGP() : nullptr; }

void LobbyCharacter::SetBTGP(const Ref<SceneObject>& place) {
    if (LobbyCharAnimation) LobbyCharAnimation->SetBTGP(place);
}
