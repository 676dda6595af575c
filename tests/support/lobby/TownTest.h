#pragma once
#include "game/lobby/figures/LobbyCharacter.h"
#include "game/lobby/screen/UILobby.h"
#include "game/lobby/town/LobbyMain.h"
#include "game/ui/framework/routing/ScreenLink.h"
#include "tests/support/LobbyTest.h"

/// A `LobbyTest` for the lobby itself.
class TownTest : public LobbyTest {
protected:
    using Building = LobbyCharacterType;

    static LobbyMain& town() { return *LobbyMain::Instance(); }
    static UILobby& screen() { return *UILobby::Instance(); }
    static LobbyCharacter& hero() { return *town().MainCharacter; }
    static float distanceTo(Building building) { return distance(hero().Position(), town().GetPosition(building)); }

    void enterAfter(const List<std::string>& orders) {
        prepare(orders);
        enterLobby();
    }
    /// Waits for the camera too.
    void standAt(Building building) {
        hero().PlaceAt(town().GetPosition(building));
        runFor(1.5f);
    }
    /// Sees that the window of that template, below UILocal/Prefabs, has opened, and goes back to the town.
    void expectOpenAndClose(std::string_view window) {
        const std::string path = concat("UILocal/Prefabs/", window);
        // Some windows answer to another path than their template's.
        const bool isOpen = windows.GetWindow(path) || isShown(path.substr(path.rfind('/') + 1));
        EXPECT_TRUE(isOpen) << path << ' ' << takeAlert();
        for (int tries = 0; tries < 10 && windows.LastWindow(); ++tries) back();
        ASSERT_EQ(windows.getWindowCount(), 0) << path;
    }
};
