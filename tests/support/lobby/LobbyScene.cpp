#include "tests/support/LobbyTest.h"

#include "engine/assets/Preferences.h"
#include "game/lobby/overlay/LobbyCrowd.h"
#include "game/lobby/screen/LobbyMenus.h"
#include "game/lobby/screen/UILobby.h"

void loadLobbyScene() {
    UILobby::SkipOffers();
    Preferences::setInteger("LobbyBotShow" + Main::PlayerUniqueLabel(), 1);
    ThePlayer().SetNewLobbyTempControl(false);
    Scenes::load(Main::LobbyScene);
}

void keepTownEmpty() { UILobby::Instance()->crowd->CurrentFakePeopleMaxCount = 0; }

void unfoldTopMenu() { UILobby::Instance()->menus->ClickTopControl(); }

bool isLobbyReady() { return UILobby::Instance() && ThePlayer().newLobbyTempControl(); }
