#pragma once
#include "engine/scene/Scenes.h"
#include "game/session/Main.h"
#include "tests/support/AccountTest.h"
#include "tests/support/WindowTest.h"

/// With the bottom menu unfolded, and without offers.
void loadLobbyScene();
/// Of other players.
void keepTownEmpty();
/// The day's posters come once in a session.
void setPostersSeen(bool seen);
void unfoldTopMenu();
/// The lobby has been loaded, and its screen is set up.
bool isLobbyReady();

/// An `AccountTest` with windows, whose player stands in the lobby. Both of its menus are unfolded, and no offer pops
/// up. The buttons of locked features aren't there: `prepare` a level, and enter the lobby again.
class LobbyTest : public WithWindows<AccountTest> {
protected:
    LobbyTest() { enterLobby(); }

    /// Loads the lobby anew. Call it after `prepare`, `reload` and `logIn`, which cut the screens off from the player.
    void enterLobby() { loadLobby(false); }
    /// The same, as the first time in a session: the day's posters may be open.
    void enterLobbyWithPosters() { loadLobby(true); }

private:
    void loadLobby(bool withPosters) {
        setPostersSeen(!withPosters);
        loadLobbyScene();
        frame();
        keepTownEmpty();
        EXPECT_TRUE(runUntil(isLobbyReady));
        unfoldTopMenu();
        // Each step of the entry queue may send a request.
        for (int i = 0; i < 3; ++i) settle(), frame();
    }
};
