/*
 * Loads the lobby without its offers, and gives tests switches for the crowd, the posters and the
 * top menu.
 */
#include "tests/support/LobbyTest.h"

#include "engine/assets/Preferences.h"
#include "game/lobby/overlay/LobbyCrowd.h"
#include "game/lobby/screen/LobbyMenus.h"
#include "game/lobby/screen/UILobby.h"
#include "game/model/player/PlayerMessages.h"
#include "game/model/player/PlayerVisit.h"

void loadLobbyScene() {
    UILobby::SkipOffers();
    Preferences::setInteger("LobbyBotShow" + Main::PlayerUniqueLabel(), 1);
    // Cleared before the load, because isLobbyReady() waits for this flag; left over from an
    // earlier lobby, it would report readiness too soon.
    The<PlayerVisit>().SetNewLobbyTempControl(false);
    Scenes::load(Main::LobbyScene);
}

void keepTownEmpty() { UILobby::Instance()->crowd->CurrentFakePeopleMaxCount = 0; }

void setPostersSeen(bool seen) { The<PlayerMessages>().todayGamePost = seen; }

void unfoldTopMenu() { UILobby::Instance()->menus->ClickTopControl(); }

bool isLobbyReady() { return UILobby::Instance() && The<PlayerVisit>().newLobbyTempControl(); }
