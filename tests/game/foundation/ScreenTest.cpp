#include "game/foundation/scene/Screen.h"
#include "engine/assets/Folders.h"
#include "engine/render/Camera.h"
#include "game/foundation/scene/ScreenShot.h"
#include "tests/support/EngineTest.h"

namespace {

class ScreenTest : public EngineTest {
protected:
    std::optional<ScreenShot::Info> capture(bool save) {
        std::optional<ScreenShot::Info> result;
        ScreenShot::Instance()->Capture({nullptr, [&result](const ScreenShot::Info& info) { result = info; }}, {},
                                        save);
        EXPECT_FALSE(result);
        frame();
        return result;
    }
};

TEST_F(ScreenTest, TheLogicalDensityFollowsTheResolution) {
    List<int> widths;
    Screen::onSetResolution += {nullptr, [&widths] { widths.add(Screen::width()); }};
    EXPECT_EQ(Screen::logicalDpi(), Screen::dpi());
    Screen::SetResolution(480, 320, false);

    EXPECT_THAT(widths, ElementsAre(480));
    EXPECT_EQ(Screen::physicalWidth(), 960);
    EXPECT_FLOAT_EQ(Screen::logicalDpi(), Screen::dpi() / 2);
}

TEST_F(ScreenTest, ALaterResolutionReplacesOneThatIsNeverReached) {
    int changes = 0;
    Screen::onSetResolution += {nullptr, [&changes] { ++changes; }};
    Screen::SetResolution(0, 0, false);
    frames(2);
    EXPECT_EQ(changes, 0);

    Screen::SetResolution(800, 600, false);
    frames(2);
    EXPECT_EQ(changes, 1);
}

TEST_F(ScreenTest, ACaptureDrawsTheCamerasByDepth) {
    openDisplay();
    spawn(R"(Cameras
  Inset
    + Camera depth=1 clear=color background=#00ff0000 viewport=0,0,0.5,0.5
  Whole
    + Camera depth=0 clear=color background=#ff0000)");
    EXPECT_EQ(capture(false)->TexturePath, "");
    EXPECT_FALSE(fileExists(Folders::data + "/temp.png"));

    const ScreenShot::Info saved = *capture(true);
    ASSERT_EQ(saved.TexturePath, Folders::data + "/temp.png");
    const Image picture = *Image::decode(*readFile(saved.TexturePath));
    EXPECT_EQ(picture.at(10, Screen::height() - 10), Color::green);
    EXPECT_EQ(picture.at(Screen::width() - 10, 10), Color::red);
    EXPECT_TRUE(saved.TextureFile->image().pixels == picture.pixels);
    EXPECT_EQ(World::all<Camera>(Search::includeInactive).size(), 2);
}

TEST_F(ScreenTest, ACaptureThatCannotBeSavedSaysSo) {
    ASSERT_TRUE(writeFile(Folders::data + "/temp.png/in the way", ""));
    const ScreenShot::Info info = *capture(true);

    EXPECT_EQ(info.TexturePath, "");
    EXPECT_TRUE(info.TextureFile);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("can't be saved")));
}

} // namespace
