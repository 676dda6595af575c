// How the big chest finds its place, and drops into the room.
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/contents/chests/ChestAnimation.h"
#include "game/battle/contents/chests/ChestController.h"
#include "game/battle/contents/drops/LandingPoints.h"
#include "game/battle/contents/drops/TreasureManager.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/dungeon/rooms/DungeonRoomExit.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/world/HUDTargetRadar2.h"
#include "game/battle/hud/world/HUDTargetRadarSprite.h"
#include "game/battle/session/PauseController.h"
#include "game/foundation/MCalculations.h"
#include "game/fx/cameras/SmoothFollow.h"

namespace {

/// The sides of the squares around the hero: the chest lands outside the first and inside the second, or the third.
constexpr float clearSide = 5, nearSide = 10, farSide = 20;
constexpr float cameraRushSpeed = 100, cameraUsualSpeed = 50, cameraStaySeconds = 1.5f;

void BeginChestShot() {
    const Ref<SmoothFollow> camera = ZephMainController::Instance()->MainCameraCtrl;
    if (const Ref<HUDGameUI> hud = BattleHUD()) hud->CanCountWorld2ScreenLocal = false;
    PauseController::Instance()->ResetGameSpeed();
    camera->SetCameraMoveSpeed(cameraRushSpeed);
    camera->SetWaitingTerm(cameraStaySeconds);
}

void EndChestShot() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (battle->MainCameraCtrl) battle->MainCameraCtrl->SetCameraMoveSpeed(cameraUsualSpeed);
    if (battle->FightState) battle->FightState->ResetChestIn();
    battle->InvokeResetCanCountWorld2ScreenLocal();
}

} // namespace

void ChestController::ChestIn() {
    BorrowArrow();
    ToggleRadar(true);
    if (const Ref<HUDTargetRadarSprite> mark = HUDRadarPosControl ? HUDRadarPosControl->_radarTexture : nullptr) {
        mark->SwitchLabel(true);
        mark->SetSpecChestLabel();
    }
    BattleActors().RemoveController(this);
    CalcFreePosition();
    ToggleInterAct(true);
    UpdateComponents();
    run(PlayIn());

    LayShape();
    BlockTheWay();
    ZephMainController::Instance()->ResetRoomChestCount();
    ResetPositionData();
}

void ChestController::CalcFreePosition() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    List<Vec3> places = battle->CalcFreePostion(nearSide, clearSide);
    if (places.empty()) places = battle->CalcFreePostion(farSide, clearSide);

    const float radius = ColliderRadius();
    for (const Ref<DungeonRoomExit>& exit : battle->CurrentRoom()->Exits())
        places.removeIf([&](Vec3 place) {
            const float squaredDistance = (MathFormula::OnPlane(place) - exit->Position2D).lengthSquared();
            return squaredDistance < radius * radius + 2 * exit->SqrExitRadus;
        });
    MExtensions::MCalculations::Shuffle(places);

    for (const Vec3 place : places)
        if (TryPlace(place, battle->MainPC()->Position())) return;
    logError("Cannot find a good position for chest, so set ChestInPosition to initPos.");
    SetPosition(InitPos);
}

// A good place leaves free ground in front of the chest, for its drops.
bool ChestController::TryPlace(Vec3 position, Vec3 heroPosition) {
    const auto [first, second] = ZephMainController::Instance()->CurrentRoom()->ChestFacing();
    const Vec3 toHero = heroPosition - position;
    SetPosition(position);
    SetFace(angleDegrees(first, toHero) < angleDegrees(second, toHero) ? first : second);

    const Bounds dropArea =
        TreasureManager::GetTreasureAreaBounds(TreasureManager::TreasureManagerType::CHEST, this, object());
    return PositionTest(position) && GetAreaSearchedGrid(*BattleGround(), dropArea.center());
}

bool ChestController::PositionTest(Vec3 position) {
    shape->Rectangle().UpdateValue(position, object().euler().y);
    shape->UpdateShape(position);
    for (const Ref<CollisionShape>& forbidden : ZephMainController::Instance()->CurrentRoom()->ChestInTestShapes)
        if (forbidden && shape->intersection(*forbidden)) return false;
    return BattleGround()->BoundCheck(Bounds::around(position, BoxSize()));
}

Routine ChestController::PlayIn() {
    CharAnimation()->PlayIn();
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (const Ref<SmoothFollow> camera = battle->MainCameraCtrl)
        camera->FocusOn(&object(), nullptr, nullptr, {battle, [] { EndChestShot(); }}, /*bGoBack=*/true,
                        /*bPause=*/true, {battle, [] { BeginChestShot(); }});
    else EndChestShot();

    while (CharAnimation()->IsPlayingPlayIn()) co_await nextFrame();
    if (isOpening) co_return;
    BattleActors().AddController(this);
    battle->ResetRoomChestCount();
}
