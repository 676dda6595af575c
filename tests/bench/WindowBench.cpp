#include "engine/render/Camera.h"
#include "tests/support/Measure.h"
#include "tests/support/WindowTest.h"

namespace {

/// A frame here includes all that is done to draw it, up to the graphics driver.
class WindowBench : public WindowTest {
protected:
    void drawnFrame() {
        frame();
        camera->get<Camera>()->gather(draws);
    }

    DrawList draws;
};

TEST_F(WindowBench, AFullWindow) {
    addFile("Full.tree", R"(Full from=UI/Kit/Window
  + CUIWindow
  Line{} repeat=6 at=-300,160 step=0,-64
    Cell{} from=UI/Kit/Button repeat=10 step=66,0
      + Sprite size=64,60
      Icon
        + Picture texture=Texture/Icon/item_sword size=40,40
      Label
        + Label text=1234)");
    const auto openAndDrop = [this] {
        windows.ShowWindow("Full");
        frames(1);
        drawnFrame();
        windows.CloseLastWindow();
        frame();
    };
    openAndDrop();
    reportBudget("opening, showing and destroying a window of 60 cells", millisecondsOf(openAndDrop), 16);

    windows.ShowWindow("Full");
    rest();
    reportBudget("a frame of that window, idle", millisecondsOf([this] { drawnFrame(); }, 101), 0.2);
}

} // namespace
