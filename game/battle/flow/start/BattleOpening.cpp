#include "game/battle/flow/start/BattleOpening.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Preferences.h"
#include "engine/render/Camera.h"
#include "game/assets/ResourcesLoader.h"
#include "game/audio/GameSoundManager.h"
#include "game/battle/ai/heroes/AutoCharAI.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/flow/BattlePlaces.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "game/battle/flow/tutorial/ZephTutorialState.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/controls/HUDLevelOption.h"
#include "game/battle/hud/pages/HUDControllPage.h"
#include "game/battle/session/rules/Manager.h"
#include "game/fx/cameras/SmoothFollow.h"
#include "game/fx/weather/ThunderEffect.h"
#include "game/model/player/Player.h"
#include "game/model/special/WorldBossManager.h"
#include "game/netplay/NetworkServerMain.h"
#include "game/platform/Option.h"

namespace {

constexpr float hudFadeSeconds = 1;
constexpr float glideLength = 5;

/// The world boss makes its entrance once on a device.
bool TakeWorldBossEntrance() {
    constexpr std::string_view seenKey = "isPlayWorldBossIn";
    if (Preferences::has(seenKey)) return Preferences::integer(seenKey) != 1;
    Preferences::setInteger(seenKey, 1);
    Preferences::save();
    return true;
}

/// The monster's own row would let it fall long before the boss that it stands for.
void TakeWorldBossHealth(CharController& monster, const WorldBossData& boss) {
    const auto limited = [](std::int64_t health) {
        return static_cast<int>(std::clamp<std::int64_t>(health, 1, INT32_MAX));
    };
    monster.CharAttr()->m_oriIntAttr.SetValue(Game::CharIntAttrType::MaxHP,
                                              limited(std::max(boss.BossAllHP, boss.BossHP)));
    monster.SetHP(limited(boss.BossHP));
}

} // namespace

BattleOpening::BattleOpening(ZephMainController& battle) : battle(&battle) {}

HUDGameUI& BattleOpening::Hud() const { return *battle->GameUI; }

SmoothFollow& BattleOpening::Rig() const { return *battle->MainCameraCtrl; }

void BattleOpening::SetTheScene() {
    using enum Game::BattleType;
    if (battle->HasTwoTeams() && !battle->GameMode(Mine)) return;
    HideControls();
    if (!battle->GameMode(Unlimited, WorldBoss, Mine)) LookIntoTheRoom();
}

void BattleOpening::OnLoadingPageClick() {
    battle->isLoadingCompleted = true;
    if (const auto host = NetworkServerMain::Instance()) host->TakeControlOfOtherCamera(battle->CameraMain);

    const Ref<ZephTutorialState> lessons = battle->TutorialState;
    const bool startsInTheDark = battle->GameMode(Game::BattleType::WorldBoss) ||
                                 (lessons && lessons->Contains(FContentTable::ETask::FadeOut, battle->RoomNumber()));
    if (!startsInTheDark) return BeforeFightingShow();
    battle->tutorialPopFadeOut = true;
    Hud().FadeIn({this, [this] {
                      Hud().PopBeforeShow();
                      BeforeFightingShow();
                  }});
}

void BattleOpening::BeforeFightingShow() {
    using enum Game::BattleType;
    if (std::exchange(isBeforeFighting, true)) return;
    battle->manager->ShowUI();
    battle->MainPC()->UpdateGrid();
    if (!Hud().m_ctrl->HUD_LevelOption->buttonAutoEnable_auto)
        Hud().ToggleHUDByIndex(HUDGameUI::AutoButton, false, false, true);

    if (battle->GameMode(ARAM, ARAMStory, WorldBoss, Mine)) battle->RandomResumeBehavior();
    if (battle->HasTwoTeams() || battle->GameMode(WorldBoss)) Hud().PopBeforeShow();
    if (battle->GameMode(WorldBoss, Mine)) Hud().ToggleHUDByIndex(HUDGameUI::Rewards, false, false, true);

    if (battle->IsARAMmode()) return OpenLanes();
    if (battle->IsPVPmode()) return OpenDuel();
    if (battle->GameMode(WorldBoss)) return OpenWorldBoss();
    if (battle->GameMode(Mine)) return OpenMine();
    pcDelayTimer = Clocks::scaled.now() + pcDelayTime;
    battle->run(BeforeFighting_());
}

void BattleOpening::OpenWorldBoss() {
    Hud().FadeOut({});
    battle->run(BeforeFighting_());
    Hud().ToggleHUD(false, false, true);
    battle->FightState->onEnemyPopEnd +=
        {this, [this] {
             battle->run(IEBeforeWorldBoss());
             battle->run(IEBeforeWorldBoss2());
             if (const Ref<WorldBossData> shared = ThePlayer().worldBossManager->BossData; shared && battle->Boss)
                 TakeWorldBossHealth(*battle->Boss, *shared);
         }};
    battle->manager->PVPPlayerTeamEnterGame();
}

void BattleOpening::OpenDuel() {
    using enum Game::BattleType;
    constexpr float shotSpeed = 1.1f, shotSeconds = 1.3f;
    if (battle->GameMode(PVP, PVP2)) battle->SetDefaultTarget();
    battle->run(battle->FightingRestart(0));
    Rig().SetTarget(&battle->MainPC()->object());
    battle->run(battle->RotateCutinCameraPVPStart(shotSpeed, shotSeconds, BattlePlaces::pvpPCPos[1],
                                                  BattlePlaces::pvpEnemyPos[1]));
    if (battle->GameMode(PVP2)) Hud().ToggleHUDByIndex(HUDGameUI::Gamepad, false, false, true);
    if (battle->GameMode(PVP2, PVP3)) Hud().ToggleHUDByIndex(HUDGameUI::Stick, false, false, true);
}

void BattleOpening::OpenMine() {
    battle->run(IEBeforeRune());
    battle->SetMinePlayerPos();
    battle->SetMineEnemyPos();
    battle->manager->PVPPlayerTeamEnterGame();
    battle->manager->PVPEnemyEnterGame();
}

void BattleOpening::HideControls() {
    Hud().ToggleHUD(false, false, true);
    Hud().ToggleHUDByIndex(HUDGameUI::Stick, false, false, true);
}

void BattleOpening::FollowTheHero() {
    Rig().SetCameraStateFinished();
    Rig().SetTarget(&battle->MainPC()->object());
}

void BattleOpening::PressAutoButton(bool wanted) {
    if (wanted) Hud().m_ctrl->HUD_LevelOption->OnAutoButtonClick();
}

Routine BattleOpening::FadeTheHUDIn() {
    Hud().IsBeforeShowAnimationPlayed = true;
    Hud().FadeHUD(hudFadeSeconds);
    while (Hud().IsFading()) co_await nextFrame();
}

Routine BattleOpening::BeforeFighting_() {
    const bool isQuick = battle->tutorialPopFadeOut;
    battle->MainPC()->object().setActive(false);
    if (!isQuick) Hud().FadeInBeforeShow();
    battle->run(WaitToPCIn());
    HideControls();
    if (!isQuick) {
        while (!Hud().IsBeforeShowAnimationPlayed || Hud().IsBeforeShowAnimationPlaying()) co_await nextFrame();
        Hud().FadeHUD(hudFadeSeconds);
        while (isBeforeFighting || Hud().IsFading()) co_await nextFrame();
    }

    battle->FightingRestart_();
    if (const Ref<ThunderEffect> thunder = battle->CurrentRoom()->thunderCtrl) thunder->SetPause(false);
    Hud().ToggleHUD(true, true, true);
    Rig().SetCameraStateFinished();
    for (const Ref<IController>& hired : battle->iCtrlManager->FriendTeam()) hired->SetAIEnable(true);
    BringBackTheCalled();
    PressAutoButton(Option::Instance()->autoFightingEnabled() && !battle->GameMode(Game::BattleType::WorldBoss));
}

Vec3 BattleOpening::IntoTheRoom() const {
    return (battle->CurrentRoom()->object().position() - battle->MainPC()->Position()).normalized();
}

void BattleOpening::LookIntoTheRoom() {
    if (!glidingPoint) glidingPoint = SceneObject::create("tempCameraTarget");
    glidingPoint->setPosition(battle->MainPC()->Position() + IntoTheRoom() * glideLength);
    Rig().ChangeTarget(glidingPoint, SmoothFollow::CameraState::BeforeShow);
}

Routine BattleOpening::WaitToPCIn() {
    if (battle->GameMode(Game::BattleType::Unlimited)) {
        co_await ArriveByElevator();
    } else {
        // The camera starts inside the room and glides back to where the hero will appear.
        const Ref<PCController> hero = battle->MainPCCtrl();
        const Vec3 intoTheRoom = IntoTheRoom();
        LookIntoTheRoom();
        for (; !battle->tutorialPopFadeOut && Clocks::scaled.now() <= pcDelayTimer; co_await nextFrame())
            glidingPoint->setPosition(moveToward(glidingPoint->position(), hero->Position(),
                                                 glideLength / pcDelayTime * Clocks::scaled.delta()));

        hero->SetFace(intoTheRoom);
        hero->PCIn();
        if (battle->edBeginWithFriend) BringFriendsIn(hero->Position() - intoTheRoom);
        glidingPoint->destroy();
    }
    FollowTheHero();
    isBeforeFighting = false;
}

Routine BattleOpening::ArriveByElevator() {
    const Ref<PCController> hero = battle->MainPCCtrl();
    hero->object().setActive(true);
    hero->CharAnimation()->ResetToWait();
    hero->SetInOutSetting(false);
    GameSoundManager::Instance()->PlaySoundSE("Machinery_down");
    battle->Dungeon->ElevatorIn();
    Rig().ChangeTarget(&hero->object(), SmoothFollow::CameraState::BeforeShow);
    while (battle->Dungeon->eCutsceneType != CutsceneObject::EType::None) co_await nextFrame();
    hero->SetInOutSetting(true);
}

void BattleOpening::BringFriendsIn(Vec3 behindTheHero) {
    for (const Ref<IController>& actor : battle->iCtrlManager->FriendTeam()) {
        PCController& hired = *actor.as<PCController>();
        hired.SetVisible(true);
        hired.SetFace(battle->MainPC()->Face());
        hired.PCInForShow();
        if (const Ref<AutoCharAI> mind = hired.AI.as<AutoCharAI>())
            mind->ChangeAIChoose(AutoCharAI::AIChooseType::Ranged);
        hired.PlaceAt(behindTheHero);
    }
}

void BattleOpening::BringBackTheCalled() {
    constexpr float arrivalRadius = 3;
    for (const Ref<IController>& actor : battle->iCtrlManager->FriendTeam()) {
        PCController& hired = *actor.as<PCController>();
        const Ref<AutoCharAI> mind = hired.AI.as<AutoCharAI>();
        if (hired.object().isActive() || !mind || mind->SecondsOfCall() == 0) continue;
        ZephMainController::ChangePCRandomPosition(hired, arrivalRadius);
        hired.PCIn();
        Hud().TogglePlusEffect(hired.TeamIndex, true, true);
    }
}

Routine BattleOpening::PlayCameraMotion(std::string path, float farPlane) {
    const Ref<SceneObject> source = battle->loader()->GetAsset(path).as<SceneObject>();
    if (!source) co_return;
    const Ref<SceneObject> motion = instantiate(source, battle->TranslateObject());
    motion->setLocalPose({}, {}, motion->localScale());
    battle->CameraMain->farPlane = farPlane;
    Rig().setEnabled(false);
    Rig().object().setParent(motion);
    Rig().object().setLocalPose();

    for (const Ref<ClipPlayer> clips = motion->getBelow<ClipPlayer>(); clips && clips->isPlaying();)
        co_await nextFrame();
    battle->ResetCameraValue();
    Rig().object().setParent(nullptr);
    Rig().setEnabled(true);
    Rig().SetRotation(battle->CurrentRoom()->DungeonAngle);
    battle->TranslateObject()->destroy();
}

Routine BattleOpening::IEBeforeRune() {
    constexpr float farPlane = 60;
    Hud().ToggleHUD(false, false, true);
    co_await PlayCameraMotion("Model/Mine/camera_motion", farPlane);
    co_await FadeTheHUDIn();
    Hud().ToggleHUD(true, false, true);
    battle->run(battle->FightingRestart(0));
    battle->StartAllAINoMainPC();
    PressAutoButton(Option::Instance()->autoRuneEnabled());
    battle->PlayStartFight();
}

Routine BattleOpening::IEBeforeWorldBoss() {
    constexpr float farPlane = 120;
    Hud().ToggleHUD(false, false, true);
    const bool makesEntrance = TakeWorldBossEntrance();
    if (makesEntrance) {
        battle->MainPC()->SetAIEnable(false);
        if (battle->Boss)
            battle->Boss->CharAnimation()->PlayA(AnimationID::POP_01, 1, false,
                                                 AnimationHandler::EWrapMode::ClampForeverOnce);
        co_await PlayCameraMotion("Model/WorldBoss/worldbosscut", farPlane);
    }
    co_await FadeTheHUDIn();
    battle->PlayStartFight();
    Hud().ToggleHUD(true, false, true);
    battle->StartAllAINoMainPC();
    battle->iCtrlManager->SetAIEnable(true);
    const bool playsByItself = Option::Instance()->autoWorldBossEnabled();
    PressAutoButton(playsByItself);
    if (!playsByItself) battle->MainPC()->SetAIEnable(false);
    if (!makesEntrance && battle->Boss) battle->Boss->SetAIEnable(false);
}

Routine BattleOpening::IEBeforeWorldBoss2() {
    constexpr float headStartSeconds = 5;
    co_await seconds(headStartSeconds);
    if (battle->Boss) battle->Boss->SetAIEnable(true);
}
