#include "game/lobby/town/LobbyMain.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Resources.h"
#include "engine/render/Renderer.h"
#include "game/audio/GameSoundManager.h"
#include "game/data/CommonData.h"
#include "game/lobby/screen/UILobby.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/MainPlayer.h"
#include "game/ui/framework/pages/UILoading.h"

DESCRIBE(LobbyMain, HeroPlace, Doors, HeroID, music, ("private"), mainHero, MotionCharacterCollecter, isJoystickEnabled,
         is3DHidden)

void LobbyMain::ReplaceMainCharacter(const Ref<Hero>& hero) {
    mainHero = hero;
    ShowHero(hero ? hero->m_HeroData.m_iID : HeroID);
}

void LobbyMain::whenStarted() {
    const MainPlayer& player = ThePlayer();
    ReplaceMainCharacter(player.GetHeroByID(player.IcontoInt()));
    GameSoundManager::Instance()->PlayMusicBGM(music);
    UILobby::Instance()->InitLobbyMain(this);
    UILobby::Instance()->Initialize();
    Doors->play(UILoading::PlayType::OpenDoor, {this, [this] {
                                                    Doors->object().destroy();
                                                    UILobby::Instance()->SettingUI();
                                                }});
}

void LobbyMain::whenDestroyed() {
    if (instance == this) instance = nullptr;
}

void LobbyMain::ShowHero(int heroID) {
    CommonData& data = TheTables();
    const TableRow hero = data.mHeroTable.Row(heroID);
    HeroPlace->destroyChildren();
    const Ref<SceneObject> figure =
        hero ? instantiate("Model/" + hero.Get("HeroDataModelName", ""), HeroPlace) : nullptr;
    if (!figure) return;
    figure->setLayerOfTree(HeroPlace->layer());
    figure->getBelow<Renderer>()->receivesShadows = false;

    const std::string take = data.mPoseTable.GetValue(hero.Get("HeroDataPoseID", 0), "Wait", "");
    if (const Ref<AnimationClip> clip = Resources::load<AnimationClip>("Model/animation/" + take)) {
        const Ref<ClipPlayer> motion = figure->getOrAdd<ClipPlayer>();
        motion->addClip(clip, take)->wrap = Wrap::loop;
        motion->play(take);
    }
}
