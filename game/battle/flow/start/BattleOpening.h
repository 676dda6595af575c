#pragma once
#include "game/foundation/Engine.h"

class HUDGameUI;
class SmoothFollow;
class ZephMainController;

/// What the player sees between the loading page and the first blow. Each kind of battle has its own: the stage's
/// banner and the hero's entrance, a flight along the lanes, a cut-in on both teams, a prepared camera motion.
///
/// An opening is two or three routines that run side by side and hand over through the flags below. It ends by starting
/// the first room's fight and giving the player the controls.
class BattleOpening : public Object {
public:
    explicit BattleOpening(ZephMainController& battle);

    /// Still behind the loading page, so that its doors open on the picture with which a stage's opening begins.
    void SetTheScene();
    /// The loading page has gone.
    void OnLoadingPageClick();

    /// Until the heroes stand on the field. The openings of duels and of the mine never clear it.
    bool isBeforeFighting = false;
    /// Until the banner that starts the lane mode has gone.
    bool isBeforeARAMFighting = false;
    bool isAramSkip = false;

private:
    HUDGameUI& Hud() const;
    SmoothFollow& Rig() const;

    void BeforeFightingShow();
    void OpenLanes();
    void OpenWorldBoss();
    void OpenDuel();
    void OpenMine();
    void HideControls();
    void FollowTheHero();
    void PressAutoButton(bool wanted);
    Routine FadeTheHUDIn();

    // A stage
    Routine BeforeFighting_();
    Vec3 IntoTheRoom() const;
    void LookIntoTheRoom();
    Routine WaitToPCIn();
    Routine ArriveByElevator();
    void BringFriendsIn(Vec3 behindTheHero);
    /// Hired heroes who stood in the field when the game was closed.
    void BringBackTheCalled();

    // Prepared camera motions
    Routine PlayCameraMotion(std::string path, float farPlane);
    Routine IEBeforeRune();
    Routine IEBeforeWorldBoss();
    Routine IEBeforeWorldBoss2();

    // The lanes, in BattleOpeningLanes.cpp
    Routine BeforeARAMFighting_();
    Routine ARAM_MovingCameraAndAllPCIn();
    Routine FlyTo(Ref<SceneObject> lookPoint, Vec3 goal);
    Routine DwellOnATeam();
    void PopTowers(bool ofThePlayer);

    Ref<ZephMainController> battle;
    Ref<SceneObject> glidingPoint;
    /// How long the camera glides, and when it arrives on the scaled clock.
    float pcDelayTime = 3.5f;
    double pcDelayTimer = 0;
};
