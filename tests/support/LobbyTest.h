#pragma once
#include "engine/scene/Scenes.h"
#include "game/session/Main.h"
#include "tests/support/AccountTest.h"
#include "tests/support/WindowTest.h"

/// An `AccountTest` with windows, whose player stands in the lobby with the doors open.
class LobbyTest : public WithWindows<AccountTest> {
protected:
    LobbyTest() { enterLobby(); }

    /// Loads the lobby anew. Call it after `prepare`, `reload` and `logIn`, which cut the screens off from the player.
    void enterLobby() { loadLobby(false); }
    /// The same, as the first time in a session: the day's posters may be open.
    void enterLobbyWithPosters() { loadLobby(true); }

private:
    void loadLobby(bool withPosters) {
        player.todayGamePost = !withPosters;
        Scenes::load(Main::LobbyScene);
        frame();
        EXPECT_TRUE(runUntil([] { return !isShown("Doors"); }));
        settle();
    }
};
