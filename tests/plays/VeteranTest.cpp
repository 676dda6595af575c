#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "tests/support/Dialogs.h"
#include "tests/support/LobbyTest.h"

namespace {

class Veteran : public LobbyTest {};

/// A veteran in a guild, in the populated world, with the calendar's events running.
class VeteransButtons : public LobbyTest {
protected:
    /// The buttons to press from the lobby, by their paths.
    using Route = List<std::string>;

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

    void expectNobodyTurnedAway(const std::string& where) {
        for (const char* key : {"UI1012", "UINotAvailable"})
            EXPECT_FALSE(alertTexts().contains(Translations::text(key)) ||
                         dialogTexts().contains(Translations::text(key)))
                << where << " says: " << Translations::text(key);
        EXPECT_THAT(takeErrors(), IsEmpty()) << where;
        for (const Ref<SceneObject>& alert : World::allNamed("UIAlertMessage")) alert->destroyNow();
    }

    void returnToLobby() {
        for (int tries = 0; tries < 10 && windows.LastWindow(); ++tries) back();
        if (isLobbyReady() && !windows.LastWindow()) return;
        logIn();
        enterLobby();
    }

    std::set<std::string> visited;

private:
    /// Of buttons that differ only by numbers, such as those of a list's rows, the first few.
    static Route buttonsOf(SceneObject& place) {
        constexpr int mostAlike = 6;
        Dictionary<std::string, int> kinds;
        Route paths;
        for (const Ref<Button>& button : place.allBelow<Button>()) {
            std::string kind = button->object().path();
            std::erase_if(kind, [](char letter) { return letter >= '0' && letter <= '9'; });
            const bool foldsAMenu = kind.ends_with("ControlBtn");
            if (button->isUsable() && !foldsAMenu && ++kinds[kind] <= mostAlike) paths.add(button->object().path());
        }
        return paths;
    }

    /// Answers the window that the last button has opened. Earlier presses may have taken a button away.
    Ref<CUIWindow> follow(const Route& route) {
        returnToLobby();
        Ref<CUIWindow> before;
        for (const std::string& button : route) {
            if (!isShown(button)) return nullptr;
            before = windows.LastWindow();
            shownObject(button)->get<Button>()->onClick();
            rest();
            rest();
        }
        expectNobodyTurnedAway(route.back());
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
