#pragma once
#include "game/model/items/Item.h"
#include "game/ui/framework/routing/UIWindowType.h"
#include "tests/support/LobbyTest.h"

/// A veteran in the lobby, who has nothing to sell.
class ShopsTest : public LobbyTest {
protected:
    /// Gives the server these orders, and opens the feature as its button does.
    void visit(UIWindowType feature, const List<std::string>& orders = {}) {
        List<std::string> all{"veteran", "set bag.530001 0"};
        all.append(orders);
        prepare(all);
        enterLobby();
        reopen(feature);
    }
    void reopen(UIWindowType feature) {
        CUIManager::ShowWindowByType(feature);
        rest();
    }
    /// Taps it in two frames that follow each other.
    void doubleTap(std::string_view name) {
        const Ref<Button> button = shownObject(name)->get<Button>();
        button->onClick();
        frame();
        if (button && button->isRunning() && button->isUsable()) button->onClick();
        rest();
    }
};
