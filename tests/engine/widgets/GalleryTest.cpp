#include "engine/scene/Scenes.h"
#include "engine/widgets/TemplateDraft.h"
#include "tests/support/WidgetTest.h"

namespace {

class GalleryTest : public WidgetTest {};

TEST_F(GalleryTest, StandsWhereItShouldOnEveryScreen) {
    struct Case {
        std::string_view name;
        int width, height;
        Rect primary, corner;
    };
    Scenes::load("Gallery");
    // The button is 140 by 56 around (-310, 152); the corner's icon is 40 by 40, and 4 from the screen's edges.
    for (const auto& [name, width, height, primary, corner] : {
             Case{"4x3", 1024, 768, {56, 532.8f, 168, 67.2f}, {4.8f, 4.8f, 48, 48}},
             {"16x9", 1280, 720, {212.5f, 499.5f, 157.5f, 63}, {4.5f, 4.5f, 45, 45}},
             {"2x1", 1280, 640, {260, 444, 140, 56}, {4, 4, 40, 40}},
         }) {
        Display::resize(width, height);
        const Image image = screenshot(concat("Gallery-", name));
        EXPECT_THAT(the<Sprite>("Primary")->screenRect(), IsNearRect(primary)) << name;
        EXPECT_THAT(the<Sprite>("Corner")->screenRect(), IsNearRect(corner)) << name;

        const auto isOrange = [&](float x) {
            const Color color = image.at(floorToInt(x), height - floorToInt(primary.center().y));
            return color.r > 0.7f && color.b < 0.5f;
        };
        EXPECT_TRUE(isOrange(primary.x + 8) && isOrange(primary.max().x - 8)) << name;
        EXPECT_FALSE(isOrange(primary.x - 2) || isOrange(primary.max().x + 2)) << name;
    }
    EXPECT_LE(the<Panel>("Gallery")->batchCount(), 5);
}

TEST_F(GalleryTest, CanBePlayed) {
    Display::resize(1280, 720);
    Scenes::load("Gallery");
    frame();
    int clicks = 0;
    double heldSeconds = 0;
    for (const char* name : {"Primary", "Locked", "Row9"}) the<Button>(name)->onClick += {nullptr, [&] { ++clicks; }};
    the<Button>("Danger")->onPress += {nullptr, [&] { heldSeconds -= Clocks::real(); }};
    the<Button>("Danger")->onRelease += {nullptr, [&] { heldSeconds += Clocks::real(); }};

    EXPECT_THAT(play(R"(tap Primary
                        tap Locked
                        hold Danger 0.5
                        tap SecondTab
                        tap Hard
                        tap Volume
                        tap Name
                        type Seraphine the Bright
                        drag 900 600 900 200 0.3
                        wait 2
                        tap Row9
                        print Name)"),
                ElementsAre("Seraphine th"));
    EXPECT_EQ(clicks, 2);
    EXPECT_NEAR(heldSeconds, 0.5, 0.05);
    EXPECT_FALSE(the<Toggle>("FirstTab")->isOn() || the<Toggle>("Easy")->isOn());
    EXPECT_NEAR(the<Slider>("Volume")->value(), 0.5f, 0.01f);
    screenshot("Gallery-played");
}

class DraftedScreen;

class DraftedRow : public Component {
public:
    Ref<Label> Name;
    Ref<Picture> Icon;
    Ref<DraftedScreen> owner;

private:
    static const Type description;
};
DESCRIBE(DraftedRow, Name, Icon, owner)

class DraftedScreen : public Component {
public:
    Ref<Label> Title, m_Price;
    Ref<Button> btn_close, Buy;
    Ref<Sprite> Grade;
    Ref<Toggle> Always;
    Ref<TextField> Amount;
    Ref<ScrollView> Goods;
    Ref<SceneObject> Holder;
    Ref<Tween> Any;
    List<Ref<DraftedRow>> Rows;
    Ref<Label> picked;

private:
    static const Type description;
};
DESCRIBE(DraftedScreen, Title, m_Price, btn_close, Buy, Grade, Always, Amount, Goods, Holder, Any, Rows, ("private"),
         picked)

TEST_F(GalleryTest, ADraftedTemplateBindsEveryField) {
    const std::string draft = draftTemplate(typeOf<DraftedScreen>(), DraftFrame::window);
    const Ref<DraftedScreen> screen = show(draft)->get<DraftedScreen>();
    EXPECT_THAT(takeErrors(), IsEmpty()) << draft;
    EXPECT_EQ(screen->btn_close, the<Button>("CloseButton"));
    EXPECT_EQ(screen->Title->text(), "DraftedScreen");
    EXPECT_EQ(screen->Rows[2]->Name->text(), "Name");
    EXPECT_TRUE(screen->Goods && screen->Buy->touchArea()->isReachable());
    EXPECT_FALSE(containsText(draft, "picked"));
    screenshot("Draft");
}

} // namespace
