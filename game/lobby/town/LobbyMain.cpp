#include "game/lobby/town/LobbyMain.h"

#include "engine/core/Sorting.h"
#include "engine/render/Camera.h"
#include "engine/render/GraphicsQuality.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/fx/cameras/SmoothFollow.h"
#include "game/fx/effects/ParticleOptionControl.h"
#include "game/fx/rendering/HideWallEffect.h"
#include "game/fx/rendering/Renderable.h"
#include "game/lobby/figures/LobbyCharacter.h"
#include "game/lobby/overlay/LobbyCrowd.h"
#include "game/lobby/overlay/LobbyNameLabels.h"
#include "game/lobby/screen/UILobby.h"
#include "game/lobby/town/LobbyLoadingPage.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerAvatar.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(LobbyMain, camera3D, UIlobby, HeroID, joystickPlace, UseLoadingPage, CreateHUDNameForMotionCharacters,
         ShowMainCharacterName, createNetworking, ("private"), tuning, DungeonID, startRoomID, characterInitPos,
         WhenGetNPC, WhenNPCisNull, InitializeEnd, MainCharacter, MainCharacterWing, MotionCharacters, RemoteCharacters,
         MotionCharacterCollecter, hide3DObjectState, m_page, _currentSelectedNPC)

namespace {

/// The player's avatar in the skin that it wears; nothing when they don't own it.
Ref<Hero> AvatarOfPlayer() {
    const Player& player = ThePlayer();
    const Ref<Hero> avatar =
        The<PlayerAvatar>().IconHero().empty() ? nullptr : player.GetHeroByID(The<PlayerAvatar>().IcontoInt());
    const Ref<Hero> skin = avatar && avatar->m_iNowskin != 0 ? player.GetHeroByID(avatar->m_iNowskin) : nullptr;
    return skin ? skin : avatar;
}

/// A skin wears the wings of its hero.
int WingOf(const Hero& look) {
    const Ref<Hero> owned = ThePlayer().GetHeroByID(look.m_HeroData.m_iDataMainID);
    return owned ? owned->m_iNowWing : 0;
}

} // namespace

void LobbyMain::whenCreated() {
    Scene3D::whenCreated();
    instance = this;
}

void LobbyMain::whenDestroyed() {
    if (instance == this) instance = nullptr;
    Scene3D::whenDestroyed();
}

// After the camera has moved, so that the names stay on their owners.
void LobbyMain::lateUpdate() {
    if (!Initialized() || hide3DObjectState) return;
    ForEachCharacter([](LobbyCharacter& figure) {
        if (figure.isEnabled()) figure.UpdateComponents();
    });
}

Ref<Camera> LobbyMain::Camera3D() const { return camera3D; }
Ref<Camera> LobbyMain::Camera2D() const { return TheWindows().GetUICamera()->get<Camera>(); }
Ref<IController> LobbyMain::MainPC_ICtrl() const { return MainCharacter; }

bool LobbyMain::IsMainPC(const Ref<SceneObject>& candidate) const {
    return Scene3D::IsMainPC(candidate) || (candidate && Scene3D::IsMainPC(candidate->parent()));
}

void LobbyMain::SetGridSystem() {
    SortMotionCharacters();
    ForEachCharacter([grid = GridSystem()](LobbyCharacter& figure) { figure.InitializeGridSystem(grid); });
}

void LobbyMain::SortMotionCharacters() {
    sortStably(MotionCharacters, [](const auto& a, const auto& b) { return a->lobbyType < b->lobbyType; });
}

Ref<LobbyCharacter> LobbyMain::FindBuilding(LobbyCharacterType type) const {
    const Ref<LobbyCharacter>* found = MotionCharacters.findIf(
        [type](const Ref<LobbyCharacter>& figure) { return figure->lobbyType == type && !figure->IsMainPC; });
    return found ? *found : nullptr;
}

Vec3 LobbyMain::GetPosition(LobbyCharacterType type) {
    Ref<LobbyCharacter> building = FindBuilding(type);
    if (!building) {
        logWarning("LobbyMain GetPosition Warning: input type is not currect (", static_cast<int>(type),
                   "), set to default type Battle.");
        building = FindBuilding(LobbyCharacterType::Battle);
    }
    if (!building) {
        logError("LobbyMain GetPosition Error : MotionCharcters are not yet created!");
        return {};
    }
    Vec3 position = building->Position();
    if (const Grid* cell = GridSystem() ? GridSystem()->GetGrid(position) : nullptr) position.y = cell->GridHeight();
    return position;
}

Ref<LobbyCharacter> LobbyMain::currentSelectedNPC() const { return _currentSelectedNPC; }

void LobbyMain::SetCurrentSelectedNPC(const Ref<LobbyCharacter>& building) {
    _currentSelectedNPC = building;
    (building ? WhenGetNPC : WhenNPCisNull).callIfSet();
}

Ref<SceneObject> LobbyMain::CreateMainPC() {
    Ref<Hero> hero = AvatarOfPlayer();
    if (!hero && !CharMaker::CreateHero(HeroID, hero)) return nullptr;
    MakeMainCharacter(hero);
    return &MainCharacter->object();
}

void LobbyMain::MakeMainCharacter(const Ref<Hero>& hero) {
    MainCharacter = CreatePlayer(hero, LobbyCharacterType::MainPlayer);
    MainCharacter->SetMainCharacter(camera3D, JoystickAdapter);
    MainCharacter->SetAccountName(ThePlayer().Username(), false);
    MainCharacter->SetVIP(ThePlayer().VIP());
    ReplaceMainCharacterWing(WingOf(*hero));
}

void LobbyMain::ReplaceMainCharacter(const Ref<Hero>& hero) {
    const Ref<LobbyCharacter> old = MainCharacter;
    if (!hero || !old) return;
    MakeMainCharacter(hero);
    MainCharacter->object().setRotation(old->object().rotation());
    MainCharacter->PlaceAt(old->Position());
    MainCharacter->InitializeGridSystem(GridSystem());
    MainCharacter->UpdateComponents();
    if (hideWallEffect) hideWallEffect->source = &MainCharacter->object();
    MainCameraCtrl->SetTarget(&MainCharacter->object());

    MotionCharacters.remove(old);
    old->object().destroy();
    SortMotionCharacters();
    SyncMainCharacter();
}

void LobbyMain::ReplaceMainCharacterWing(int wingID) {
    if (MainCharacterWing) MainCharacterWing->destroy();
    MainCharacter->wingID = -1;
    MainCharacterWing = wingID > 0 ? CreateWingFor(MainCharacter, wingID) : nullptr;
}

Ref<SceneObject> LobbyMain::CreateWingFor(const Ref<LobbyCharacter>& character, int wingID) {
    if (character->CharacterModel) return CharMaker::CreateWingFor(character->CharacterModel, wingID);
    character->wingID = wingID;
    return nullptr;
}

void LobbyMain::CancelMainCharacterAI() {
    if (MainCharacter) MainCharacter->CancelAICurrentAction();
}

Ref<LobbyCharacter> LobbyMain::CreatePlayer(const Ref<Hero>& hero, LobbyCharacterType type) {
    if (hero)
        return CharMaker::CreateLobbyCharacter(hero, EICtrlType::Player, static_cast<int>(type))->get<LobbyCharacter>();
    logError("CreatePlayer Error: hero is null!");
    return nullptr;
}

void LobbyMain::CreateRemotePlayer(const Ref<Hero>& hero, LobbyCharacterType initPos, const std::string& userName,
                                   int VIP, std::int64_t accountID) {
    if (!hero) return;
    const Ref<LobbyCharacter> person = CreatePlayer(hero, LobbyCharacterType::OtherPlayer);
    // Before the doorstep, on which somebody may be standing.
    const Vec3 aside{Random::shared().range(-1.5f, 1.5f), 0, Random::shared().range(-2.f, -1.f)};
    person->PlaceAt(GetPosition(initPos) + Quat::fromEuler({0, camera3D->object().euler().y, 0}) * aside);
    person->SetFace(-camera3D->object().forward());
    person->InitializeGridSystem(GridSystem());
    person->SetAIEnable(true);
    person->SetAccountName(userName, false);
    person->SetVIP(VIP);
    person->accountID = accountID;
    if (hero->m_iNowWing != 0) CreateWingFor(person, hero->m_iNowWing);
    person->UpdateComponents();
}

void LobbyMain::RemoteLimitHitAction(std::int64_t accountID) {
    if (UIlobby) UIlobby->crowd->PeopleDestory(accountID);
}

void LobbyMain::RemoteWhenCharacterHided() {
    if (UIlobby) UIlobby->crowd->PeopleHide();
}

void LobbyMain::Hide3DObject(bool yes) {
    if (std::exchange(hide3DObjectState, yes) == yes) return;
    if (UIlobby) UIlobby->names->EnableSet3DTo2D = !yes;
    camera3D->setEnabled(!yes);
    ForEachCharacter([](LobbyCharacter& figure) { figure.UpdateComponents(); });
}

void LobbyMain::RefrashOptionSettings() {
    ParticleOptionControl::OnOptionChanged();
    Renderable::OnOptionModelChanged();
    ForEachCharacter([](LobbyCharacter& figure) { figure.ChangeShaderForOption(); });
    if (const Ref<DungeonRoom> room = CurrentRoom()) {
        room->ResetShader(hideWallEffect);
        ZephMainController::ToggleParticleEffect(&room->object());
    }
    GraphicsQuality::shadowDistance = 23.5f;
}

void LobbyMain::ToggleMotionCharacterShadow(bool on) {
    for (const Ref<LobbyCharacter>& figure : MotionCharacters)
        if (!figure->IsMainPC) figure->SetShadow(on);
}

void LobbyMain::ToggleRemoteCharacterShadow(bool on) {
    for (const Ref<LobbyCharacter>& person : RemoteCharacters) person->SetShadow(on);
}

void LobbyMain::ClearScene() {
    MotionCharacters.clear();
    RemoteCharacters.clear();
    if (hideWallEffect) hideWallEffect->setEnabled(false);
    EnableJoystick(false);
}
