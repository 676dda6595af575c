#include "game/data/CommonData.h"
#include "tests/plays/ButtonRoutes.h"
#include "tests/support/Dialogs.h"

namespace {

class Veteran : public LobbyTest {};

/// A veteran in a guild, in the populated world, with the calendar's events running.
class VeteransButtons : public ButtonRoutes {
protected:
    VeteransButtons() {
        prepare({"veteran", "populate", "guild 1002 1", "calendar on"});
        enterLobby();
    }

    /// Presses every button of the object, and those of each window that one of them is the first to open.
    void pressAll(const Route& toHere, SceneObject& place) {
        for (const std::string& button : buttonsOf(place)) {
            Route route = toHere;
            route.add(button);
            const Ref<CUIWindow> opened = follow(route);
            if (opened && visited.insert(opened->GetPath()).second) pressAll(route, opened->object());
        }
    }

    /// What is tested of each button; the way to it has been pressed already.
    virtual void tryOut(const std::string& button) {
        press(button);
        expectNobodyTurnedAway(button);
    }

    void expectNobodyTurnedAway(const std::string& where) {
        for (const char* key : {"UI1012", "UINotAvailable"})
            EXPECT_FALSE(alertTexts().contains(Translations::text(key)) ||
                         dialogTexts().contains(Translations::text(key)))
                << where << " says: " << Translations::text(key);
        EXPECT_THAT(takeErrors(), IsEmpty()) << where;
        for (const Ref<SceneObject>& alert : World::allNamed("UIAlertMessage")) alert->destroyNow();
    }

private:
    static Route buttonsOf(SceneObject& place) {
        Selection buttons{.mostAlike = 6};
        for (const Ref<Button>& button : place.allBelow<Button>()) {
            const bool foldsAMenu = containsText(button->object().name, "ControlBtn");
            if (button->isUsable() && !foldsAMenu) buttons.add(button->object());
        }
        return buttons.paths;
    }

    /// Answers the window that the last button has opened. Earlier presses may have taken a button away.
    Ref<CUIWindow> follow(const Route& route) {
        returnToLobby();
        Ref<CUIWindow> before;
        for (const std::string& button : route) {
            if (!isShown(button)) return nullptr;
            before = windows.LastWindow();
            &button == &route.back() ? tryOut(button) : press(button);
        }
        return windows.LastWindow() != before ? windows.LastWindow() : nullptr;
    }
};

TEST_F(VeteransButtons, NoneOfTheLobbyOrItsWindowsSaysThatItIsNotAvailable) {
    pressAll({}, *shownObject("UILobby"));
    EXPECT_GT(visited.size(), 100u);
    for (const Value& request : server.requests())
        EXPECT_THAT(request["outcome"].text(), testing::Not(testing::AnyOf("unknown", "failed")))
            << request["action"].text();
}

TEST_F(VeteransButtons, NorDoesAnyFeatureThatATableOrANoticeCanLinkTo) {
    for (int type = static_cast<int>(UIWindowType::Hero); type <= static_cast<int>(UIWindowType::Skin); ++type) {
        CUIManager::ShowWindowByType(static_cast<UIWindowType>(type));
        rest();
        rest();
        expectNobodyTurnedAway(concat("The feature ", type));
        returnToLobby();
    }
}

class VeteransHaste : public VeteransButtons {
protected:
    void tryOut(const std::string& button) override {
        const int before = server.requests().size();
        const Ref<TouchArea> area = shownObject(button)->get<TouchArea>();
        area && area->isReachable() ? tapTwice(button) : press(button);
        rest();
        std::set<std::string> done;
        const ValueList sent = server.requests();
        for (int i = before; i < sent.size(); ++i)
            if (const std::string deed = sent[i]["action"].text(); !free.contains(deed))
                EXPECT_TRUE(done.insert(deed).second) << button << " does it twice: " << deed;
    }

    /// These cost and pay nothing.
    const std::set<std::string> free{"arena/getopponent",
                                     "chess_board/equipallhero",
                                     "chess_board/releaseallhero",
                                     "guild/getguilditemlog",
                                     "item/lockItem",
                                     "ranking/getRank",
                                     "store/getFTRP"};
};

TEST_F(VeteransHaste, PaysForNothingTwice) {
    pressAll({}, *shownObject("UILobby"));
    EXPECT_GT(visited.size(), 100u);
}

TEST_F(Veteran, FindsEveryFeatureOpenAndLosesNothingToASecondOrder) {
    server.order("give 1 900000000");
    server.order("veteran");
    const Value once = server.ledger();
    server.order("veteran");
    EXPECT_EQ(server.ledger(), once);

    reload();
    enterLobby();
    EXPECT_GT(player.Coin(), 900000000);
    for (const std::string& feature : TheTables().mSystemOpenLevelTable.GetIDList())
        EXPECT_TRUE(TheTables().IsSystemOpen(player.Level(), feature)) << feature;
}

} // namespace
