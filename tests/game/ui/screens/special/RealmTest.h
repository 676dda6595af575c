#pragma once
#include "game/session/Main.h"
#include "tests/support/Dialogs.h"
#include "tests/support/FeatureTest.h"

/// A player of level 40 with three heroes, in the populated world. A test may bring in a rival of the same kind.
class RealmTest : public FeatureTest {
protected:
    static constexpr const char* team = "[10101,10201,10301]";

    RealmTest() {
        server.order("populate");
        growUp();
    }
    /// Is called "Player2".
    void addRival(const List<std::string>& orders = {}) {
        logIn("rival");
        growUp();
        for (const std::string& order : orders) server.order(order);
        logIn();
    }
    /// From another device, while the player's game stays as it is.
    Value askAsRival(std::string_view action, const ValueMap& params = {}) {
        server.logIn("rival");
        const Value reply = server.ask(action, params);
        Main::SetAccount("1", server.logIn("test-device"));
        return reply;
    }

    /// In the place of all windows.
    void openByType(UIWindowType type) {
        while (windows.LastWindow()) windows.CloseLastWindow();
        rest();
        CUIManager::ShowWindowByType(type);
        rest();
    }
    /// On the formation screen: all heroes who are free.
    void sendTheTeam() {
        for (const int row : {0, 1})
            for (int cell = 0; isShown(concat("Row", row, "/Cell", cell, "/Head")); ++cell)
                play(concat("tap Row", row, "/Cell", cell, "/Head"));
        rest();
        tap("InformationObj/StartBtn");
        rest();
    }

private:
    void growUp() { prepare({"set profile.level 40", "set mail {}", "give 700002", "give 700003"}); }
};
