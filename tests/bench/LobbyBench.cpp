#include "engine/render/Camera.h"
#include "game/lobby/screen/UILobby.h"
#include "game/lobby/town/LobbyMain.h"
#include "game/model/heroes/Hero.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/menu/mail/UIMailBox.h"
#include "game/ui/screens/menu/options/UIOption.h"
#include "game/ui/screens/menu/profile/LobbyPlayerInfoSettingLarge.h"
#include "tests/support/LobbyTest.h"
#include "tests/support/Measure.h"

namespace {

/// A frame here includes all that is done to draw it, up to the graphics driver.
class LobbyBench : public LobbyTest {
protected:
    void drawnFrame() {
        frame();
        for (const Ref<Camera>& each : cameras) each->gather(draws);
    }
    template<class F> void measure(std::string_view window, F open) {
        const auto openAndDrop = [&] {
            open();
            frame();
            drawnFrame();
            windows.CloseLastWindow();
            frame();
        };
        openAndDrop();
        reportBudget(concat("opening and destroying ", window), millisecondsOf(openAndDrop), 16);

        open();
        rest();
        reportBudget("a frame of it, idle", millisecondsOf([this] { drawnFrame(); }, 101), 0.2);
        back();
    }

    List<Ref<Camera>> cameras = World::all<Camera>();
    DrawList draws;
};

TEST_F(LobbyBench, TheTownFullOfPeople) {
    LobbyMain& town = *LobbyMain::Instance();
    int count = 0;
    const auto addPerson = [&] {
        town.CreateRemotePlayer(make<Hero>(10101 + 100 * (count % 12), 1, 1, 1), LobbyCharacterType::Battle, "Wren", 3,
                                count);
        ++count;
    };
    reportBudget("adding a person", millisecondsOf(addPerson, 15), 4);
    town.tuning.lobbyChangeScene = 0;
    runFor(30);
    reportBudget("a frame of 17 figures and 16 heroes", millisecondsOf([this] { drawnFrame(); }, 601), 0.5);
    reportBudget("redrawing the missions", millisecondsOf([] { UILobby::Instance()->MissionDirect(false); }), 1);
}

TEST_F(LobbyBench, TheTownAndItsWindows) {
    runFor(30); // until the marquee has passed
    reportBudget("a frame of the lobby", millisecondsOf([this] { drawnFrame(); }, 101), 0.5);

    for (const std::string_view path : {LobbyPlayerInfoSettingLarge::Path, UIOption::Path, UIMailBox::Path})
        measure(fileNameOf(path), [&] { EXPECT_TRUE(windows.ShowWindow(path, ShowWindowParam::eMask)); });
}

TEST_F(LobbyBench, TheGachaAndTheShops) {
    using enum ShowWindowParam;
    prepare({"veteran", "set bag.530001 0"});
    enterLobby();
    cameras = World::all<Camera>();
    const ValueList wishes = server.ask("gacha/checkdailyhero", {{"Language", "en-US"}}).list();
    measure("the gacha", [&] { ScreenLinks::Gacha.Open(eMask, wishes); });
    measure("the general shop", [] { ScreenLinks::Shop.Open(eMask, 1); });
    measure("the lottery", [] { ScreenLinks::LotteryShop.Open(eMask, 2, 1, 3); });
    measure("the gold hands", [] { ScreenLinks::GoldExchange.Open(eMask); });
}

TEST_F(LobbyBench, TheStore) {
    using enum ShowWindowParam;
    prepare({"veteran", "calendar on"});
    enterLobby();
    cameras = World::all<Camera>();
    measure("the gem store", [] { ScreenLinks::GemStore.Open(eMask); });
    measure("the limited gifts", [] { ScreenLinks::LimitedGifts.Open(eMask); });
}

} // namespace
