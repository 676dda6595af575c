#pragma once
#include "engine/display/Display.h"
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

    /// A quarter of a second apart, where one tap was meant.
    void tapTwice(const std::string& button) {
        const Vec2 point = shownObject(button)->get<TouchArea>()->screenCenter();
        const std::string step = concat("tap ", point.x, ' ', Display::size().y - point.y);
        play(concat(step, "\nwait 0.25\n", step));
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
