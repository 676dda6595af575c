// The opening of the lane mode: the camera dives from the middle of the map to the player's base, watches that team
// come in, cuts to the enemy's, and then settles behind the hero.
#include "engine/render/Camera.h"
#include "engine/widgets/Widgets.h"
#include "game/audio/GameSoundManager.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/contents/traps/TrapController.h"
#include "game/battle/flow/BattlePlaces.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/start/BattleOpening.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/pages/HUDBasePage.h"
#include "game/battle/session/PauseController.h"
#include "game/fx/cameras/SmoothFollow.h"
#include "game/netplay/NetworkServerMain.h"
#include "game/platform/Option.h"

namespace {

constexpr float widestFlightView = 45, highestLookPoint = 4;
/// Where the camera looks while a team comes in, so that the heroes stand in the middle of the picture.
constexpr float teamLookHeight = 1.2f;

void WidenView(Camera& camera, float degreesPerSecond) {
    camera.fieldOfView = std::min(camera.fieldOfView + degreesPerSecond * Clocks::scaled.delta(), widestFlightView);
}

void BringIn(const ActorList& team, void (PCController::*enter)(), Vec3 facing) {
    for (const Ref<IController>& actor : team) {
        const Ref<PCController> hero = actor.as<PCController>();
        if (!hero) continue;
        (*hero.*enter)();
        hero->SetFace(facing);
    }
}

} // namespace

void BattleOpening::OpenLanes() {
    constexpr float flightSeconds = 5;
    Hud().ToggleHUD(true, false, true);
    pcDelayTime = flightSeconds;
    battle->run(BeforeARAMFighting_());
    battle->run(battle->AramFightingRestart());
}

Routine BattleOpening::BeforeARAMFighting_() {
    constexpr float botDelaySeconds = 0.2f;
    isBeforeARAMFighting = true;
    battle->MainPC()->object().setActive(false);
    battle->run(ARAM_MovingCameraAndAllPCIn());
    HideControls();
    const Ref<SceneObject> skip = instantiate("UILocal/HUD/HUD_SkipOpening", Hud().m_base->contents);
    skip->getBelow<Button>()->onClick += {battle, &ZephMainController::SkipAram};
    while (isBeforeFighting) co_await nextFrame();
    skip->destroy();
    co_await FadeTheHUDIn();

    Hud().ToggleHUD(true, true, false);
    Hud().ToggleHUDByIndex(HUDGameUI::Stick, true, false, true);
    if (const auto host = NetworkServerMain::Instance()) host->ReleaseOtherCamera();
    battle->PlayStartFight();
    co_await seconds(botDelaySeconds);
    battle->StartAllAINoMainPC();
    const Option& options = *Option::Instance();
    PressAutoButton(battle->IsARAMStorymode() ? options.autoAramStoryEnabled() : options.autoAramEnabled());
    while (Hud().m_base->IsSShowFightStart) co_await nextFrame();
    isBeforeARAMFighting = false;
}

Routine BattleOpening::ARAM_MovingCameraAndAllPCIn() {
    constexpr float flightDistance = 12, flightHeight = 16, flightLift = 15, newLanesView = 15;
    constexpr int leader = 2; ///< the slot in the middle of a base
    SmoothFollow& rig = Rig();
    Camera& camera = *battle->CameraMain;
    const Vec3 origEuler = rig.object().euler();
    const float origHeight = rig.height, origDist = rig.distance, origFieldOfView = camera.fieldOfView;
    const BattlePlaces::Lanes& lanes = BattlePlaces::LanesOf(battle->IsNewAram);
    const Vec3 homeward = lanes.aramPCPos[leader].normalized();

    GameSoundManager::Instance()->PlaySoundSystemVoice("ARAM_Welcome");
    PauseController::Instance()->canSetFieldOfView = false;
    rig.distance = flightDistance;
    rig.height = flightHeight;
    rig.SetPosition(rig.object().position() + Vec3::up * flightLift);
    rig.object().setRotation(Quat::lookingAlong(homeward));
    const Ref<SceneObject> lookPoint = SceneObject::create("tempCameraTarget");
    rig.ChangeTarget(lookPoint, SmoothFollow::CameraState::BeforeShow);
    lookPoint->setPosition(homeward * 5);
    co_await FlyTo(lookPoint, lanes.aramPCPos[leader]);

    lookPoint->setPosition(lanes.aramPCPos[leader] + Vec3::up * teamLookHeight);
    co_await seconds(0.25f);
    BringIn(battle->iCtrlManager->PlayerTeam(), &PCController::PCIn, -homeward);
    const float arrivalView = camera.fieldOfView;
    co_await DwellOnATeam();

    lookPoint->setPosition(lanes.aramEnemyPos[leader] + Vec3::up * teamLookHeight);
    rig.object().setRotation(Quat::lookingAlong(-homeward));
    PopTowers(false);
    BringIn(battle->iCtrlManager->EnemyTeam(), &PCController::PCInForShow, homeward);
    camera.fieldOfView = arrivalView;
    co_await DwellOnATeam();

    FollowTheHero();
    isBeforeFighting = false;
    lookPoint->destroy();
    rig.object().setEuler(origEuler);
    rig.height = battle->IsNewAram ? newLanesView : origHeight;
    rig.distance = battle->IsNewAram ? newLanesView : origDist;
    camera.fieldOfView = origFieldOfView;
    PauseController::Instance()->canSetFieldOfView = true;
    battle->FightingRestart_();
}

// The flight gathers speed, while the camera closes in and its descent flattens out.
Routine BattleOpening::FlyTo(Ref<SceneObject> lookPoint, Vec3 goal) {
    constexpr float arrivalSquared = 0.25f, nearestDistance = 6, lowestHeight = 2;
    constexpr float speedGain = 0.15f, closingSpeed = 1.5f, sinkLoss = 0.5f, riseSpeed = 2;
    float speed = 0.75f, sinkSpeed = 6;
    // Also when the flight is skipped: the towers would otherwise stay under the ground.
    PopTowers(true);
    for (; !isAramSkip; co_await nextFrame()) {
        const float delta = Clocks::scaled.delta();
        Vec3 place = lookPoint->position();
        const float leftSquared = (Vec3{place.x, 0, place.z} - goal).lengthSquared();
        const Vec3 step = goal / pcDelayTime * delta * speed;
        if (leftSquared <= arrivalSquared || step.lengthSquared() > leftSquared) co_return;

        place += step;
        place.y = std::min(place.y + riseSpeed * delta, highestLookPoint);
        lookPoint->setPosition(place);
        Rig().distance = std::max(Rig().distance - closingSpeed * delta, nearestDistance);
        if (Rig().height > lowestHeight) sinkSpeed -= sinkLoss * delta;
        Rig().height = std::max(Rig().height - sinkSpeed * delta, lowestHeight);
        speed += speedGain * delta;
        WidenView(*battle->CameraMain, 1);
    }
}

Routine BattleOpening::DwellOnATeam() {
    constexpr float dwellSeconds = 2.5f;
    for (const double end = Clocks::scaled.now() + dwellSeconds; Clocks::scaled.now() <= end && !isAramSkip;
         co_await nextFrame())
        WidenView(*battle->CameraMain, 3);
}

void BattleOpening::PopTowers(bool ofThePlayer) {
    for (const Ref<IController>& actor : battle->iCtrlManager->CanBeAttackTrap())
        if (actor->Camp() == (ofThePlayer ? CampType::PcCamp : CampType::EnemyCamp))
            actor.as<TrapController>()->PlayTowerPop();
}
