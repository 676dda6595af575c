#pragma once
#include "engine/widgets/Widgets.h"
#include "tests/support/LobbyTest.h"

/// Goes from the lobby into its windows by their buttons, and back.
class ButtonRoutes : public LobbyTest {
protected:
    /// The buttons to press from the lobby, by their paths.
    using Route = List<std::string>;

    /// Collects buttons. Of those that differ only by numbers, such as a list's rows, it takes the first few.
    struct Selection {
        int mostAlike;
        Route paths = {};
        Dictionary<std::string, int> kinds = {};

        void add(const SceneObject& button) {
            const std::string path = button.path();
            std::string kind = path;
            std::erase_if(kind, [](char letter) { return letter >= '0' && letter <= '9'; });
            if (!paths.contains(path) && ++kinds[kind] <= mostAlike) paths.add(path);
        }
    };

    void press(const std::string& button) {
        shownObject(button)->get<Button>()->onClick();
        rest();
        rest();
    }

    void returnToLobby() {
        for (int tries = 0; tries < 10 && windows.LastWindow(); ++tries) back();
        if (isLobbyReady() && !windows.LastWindow()) return;
        logIn();
        enterLobby();
    }

    /// The windows that have been open, by their templates' paths.
    std::set<std::string> visited;
};
