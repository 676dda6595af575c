#include "engine/render/Camera.h"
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

    const List<Ref<Camera>> cameras = World::all<Camera>();
    DrawList draws;
};

TEST_F(LobbyBench, TheTownAndItsWindows) {
    runFor(30); // until the marquee has passed
    reportBudget("a frame of the lobby", millisecondsOf([this] { drawnFrame(); }, 101), 0.5);

    for (const std::string_view path : {LobbyPlayerInfoSettingLarge::Path, UIOption::Path, UIMailBox::Path}) {
        const auto openAndDrop = [&] {
            EXPECT_TRUE(windows.ShowWindow(path, ShowWindowParam::eMask));
            frame();
            drawnFrame();
            windows.CloseLastWindow();
            frame();
        };
        openAndDrop();
        reportBudget(concat("opening and destroying ", fileNameOf(path)), millisecondsOf(openAndDrop), 16);

        windows.ShowWindow(path, ShowWindowParam::eMask);
        rest();
        reportBudget("a frame of it, idle", millisecondsOf([this] { drawnFrame(); }, 101), 0.2);
        back();
    }
}

} // namespace
