#include "game/lobby/town/LobbyMain.h"

DESCRIBE(LobbyMain, ("private"), mainHero)

void LobbyMain::whenDestroyed() {
    if (instance == this) instance = nullptr;
}
