#include "tests/support/WidgetTest.h"

namespace {

class SpriteTest : public WidgetTest {
protected:
    /// "quarters" is 20 by 20: red and green above blue and yellow. "frame" is white inside a red border of 4.
    SpriteTest() {
        Image quarters = Image::filled(20, 20, {}), frame = Image::filled(12, 12, Color::red);
        for (int y = 0; y < 20; ++y)
            for (int x = 0; x < 20; ++x) quarters.set(x, y, quarterColors[y / 10 * 2 + x / 10]);
        for (int y = 4; y < 8; ++y)
            for (int x = 4; x < 8; ++x) frame.set(x, y, Color::white);
        addFile("Test.atlas", "# A remark\nquarters\nframe 4 4 4 4");
        addFile("Test/quarters.png", quarters.encodePng());
        addFile("Test/frame.png", frame.encodePng());
        addFile("Other.atlas", "quarters");
        addFile("Other/quarters.png", Image::filled(8, 8, Color::white).encodePng());
    }

    /// A letter for the colour at each point, counted from the middle of the screen; "." for black.
    std::string colorsAt(const List<Vec2>& points) {
        const Image image = screenshot();
        std::string letters;
        for (const Vec2 point : points) {
            const Color color = image.at(480 + floorToInt(point.x), 319 - floorToInt(point.y));
            letters += ".rgybmcw"[(color.r > 0.5f) + 2 * (color.g > 0.5f) + 4 * (color.b > 0.5f)];
        }
        return letters;
    }

    static constexpr Color quarterColors[] = {Color::red, Color::green, Color::blue, Color::yellow};
    const List<Vec2> corners{{-25, 25}, {25, 25}, {-25, -25}, {25, -25}};
};

TEST_F(SpriteTest, ADensePictureHasHalfItsPixelsAsItsSize) {
    show("All\n  Close\n    + Sprite sprite=button_close\n  Head\n    + Picture texture=Texture/Icon/hero_10101");
    EXPECT_EQ(the<Picture>("Head")->texture()->size(), Vec2(256, 256));
    EXPECT_EQ(the<Picture>("Head")->size(), Vec2(128, 128));
    EXPECT_EQ(the<Sprite>("Close")->size(), Vec2(52, 52));
}

TEST_F(SpriteTest, DrawsEveryMode) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"", "rgby"},
        {"flip=horizontal", "gryb"},
        {"flip=vertical", "byrg"},
        {"fillShape=bar fill=0.5", "r.b."},
        {"fillShape=bar fill=0.5 invertFill", ".g.y"},
        {"fillShape=bar fill=0.5 flip=horizontal", "g.y."},
        {"fillShape=column fill=0.5", "..by"},
        {"fillShape=circle fill=0.25", ".g.."},
        {"fillShape=circle fill=0.7", ".gby"},
        {"fillShape=circle fill=0.25 invertFill", "r..."},
        {"fillShape=circle fill=0", "...."},
        {"fillShape=circle flip=both", "ybgr"},
        {"color=#00FF00", ".g.g"},
        {"alpha=0.3", "...."},
        {"width=0", "...."},
        {"pivot=bottomLeft", ".b.."},
    };
    for (const auto& [settings, colors] : cases) {
        const Ref<SceneObject> sprite =
            show(concat("It\n  + Sprite atlas=Test sprite=quarters size=100,100 ", settings));
        EXPECT_EQ(colorsAt(corners), colors) << settings;
        sprite->destroyNow();
    }
}

TEST_F(SpriteTest, BordersKeepTheirWidthAndTilesTheirSize) {
    const Ref<Sprite> sprite = show("It\n  + Sprite atlas=Test sprite=frame size=200,100")->get<Sprite>();
    EXPECT_EQ(colorsAt({{-101, 0}, {-100, 0}, {-97, 0}, {-60, 0}, {0, 46}, {0, 30}, {99, -50}, {100, 0}}), ".rrwrwr.");
    sprite->setSprite("quarters");
    sprite->setTiled(true);
    sprite->setSize({50, 20});
    EXPECT_EQ(colorsAt({{-20, 5}, {-10, 5}, {0, 5}, {10, 5}, {20, 5}, {26, 5}}), "rgrgr.");
}

TEST_F(SpriteTest, TakesItsSizeFromItsImage) {
    const Ref<Sprite> sprite = spawn("It off\n  + Sprite atlas=Test sprite=quarters")->get<Sprite>();
    EXPECT_EQ(sprite->size(), (Vec2{20, 20}));
    sprite->setHeight(50);
    EXPECT_EQ(sprite->size(), (Vec2{50, 50}));
    sprite->setSprite("frame");
    sprite->takeImageSize();
    sprite->setWidth(-3);
    EXPECT_EQ(sprite->size(), (Vec2{0, 12}));
}

TEST_F(SpriteTest, AtlasesCanBeSwappedAndGreyed) {
    const Ref<Sprite> sprite = show("It\n  + Sprite atlas=Test sprite=quarters size=100,100")->get<Sprite>();
    const Ref<Atlas> atlas = sprite->atlas(), other = Resources::load<Atlas>("Other");
    EXPECT_EQ(colorsAt(corners), "rgby");
    atlas->setReplacement(other);
    EXPECT_EQ(colorsAt(corners), "wwww");
    other->setReplacement(atlas);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("can't replace each other")));

    atlas->setReplacement(nullptr);
    sprite->setAtlas(atlas->withShader(Widget::grayShader));
    EXPECT_EQ(colorsAt(corners), ".w.w");
}

TEST_F(SpriteTest, WhatIsMissingIsNamedOnceAndLeavesAGap) {
    addFile("Bad.atlas", "lost\nbent 1 2");
    addFile("Bad/bent.png", "junk");
    show(R"(All
  A{} repeat=2
    + Sprite atlas=Test sprite=nowhere size=100,100
  B
    + Sprite atlas=Bad sprite=lost size=100,100
  C{} repeat=2
    + Sprite atlas=Gone sprite=ID_UI_p04 size=100,100
  D{} repeat=2
    + Label font=Gone text=MMMM fontSize=200)");
    EXPECT_THAT(gatherDraws(), IsEmpty());
    EXPECT_EQ(colorsAt(corners), "....");
    EXPECT_EQ(colorsAt(corners), "....");
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Bad.atlas line 2"),
                                          HasSubstr("line 7, All/C0, Sprite.atlas: There is no Atlas \"Gone\""),
                                          HasSubstr("no Font \"Gone\""), HasSubstr("\"nowhere\" in Test"),
                                          HasSubstr("\"lost\""), HasSubstr("\"bent\"")));
    EXPECT_EQ(logged.size(), 6);
}

TEST_F(SpriteTest, APictureShowsWhatACameraHasRendered) {
    const Ref<Camera> lens = spawn("Lens\n  + Camera clear=color background=#00FF00 layers=Water")->get<Camera>();
    lens->target = make<RenderTexture>(32, 32);
    const Ref<Picture> picture = show("It\n  + Picture size=40,100 pivot=left")->get<Picture>();
    EXPECT_EQ(colorsAt(corners), "....");
    picture->setTexture(lens->target);
    EXPECT_EQ(colorsAt(corners), ".g.g");
}

TEST_F(SpriteTest, PanelsClipSoftlyAndWithinOneAnother) {
    show(R"(Outer
  + Panel size=100,400 softness=20,0
  Inner at=0,50
    + Panel size=400,100
    + Sprite sprite=white size=600,600
  Lower at=0,-100
    + Sprite sprite=white size=600,20)");
    EXPECT_EQ(colorsAt({{0, 50}, {55, 50}, {0, 105}, {0, -5}, {25, -100}, {46, -100}, {55, -100}}), "w...w..");
    the<Panel>("Inner")->scrollTo({0, 200, 0});
    EXPECT_EQ(colorsAt({{0, 50}, {0, 105}}), "w.");
}

TEST_F(SpriteTest, LiesInFrontByDepthThenByTheTree) {
    show(R"(Window
  + Panel depth=100
  List
    + Panel
    Red
      + Sprite sprite=white size=10,10 color=#FF0000
  Green
    + Sprite sprite=white size=10,10 color=#00FF00
  Blue
    + Sprite sprite=white size=10,10 color=#0000FF)");
    const auto front = [&] { return colorsAt({{}}); };
    EXPECT_EQ(front(), "r");
    the<Panel>("List")->setDepth(99);
    EXPECT_EQ(front(), "b");
    the<Sprite>("Green")->setDepth(1);
    EXPECT_EQ(front(), "g");
    the<Panel>("List")->setSortingOrder(7);
    EXPECT_EQ(front(), "r");
    the<Sprite>("Blue")->setDirectPanel(the<Panel>("List"));
    EXPECT_EQ(front(), "b");
    the<Panel>("List")->setEnabled(false);
    EXPECT_EQ(front(), "g");
    named("Red")->setParent(named("Green"));
    EXPECT_EQ(front(), "r");
    the<Panel>("Window")->setAlpha(0);
    EXPECT_EQ(front(), ".");
    named("Red")->setLocalPosition({50, 0, 0});
    the<Panel>("Window")->setAlpha(1);
    EXPECT_EQ(colorsAt({{}, {50, 0}}), "gr");
}

TEST_F(SpriteTest, WidgetsShareBatchesUnlessTheyOverlap) {
    const Ref<SceneObject> window = show(R"(Window
  + Panel
  Cell{} repeat=8 step=100,0 at=-400,0
    + Sprite sprite=slot size=90,90
    Icon
      + Picture texture=Textures/Emblem size=60,60
    Count
      + Label text=99
  Front
    + Panel
    + Sprite sprite=white)");
    EXPECT_EQ(gatherDraws().size(), 4);
    EXPECT_EQ(the<Label>("Cell7/Count")->renderQueue(), 3002);
    EXPECT_EQ(the<Panel>("Front")->renderQueue(), 3003);

    const std::uint32_t version = gatherDraws()[0]->draw.mesh->version();
    window->setLocalScale({0.5f, 0.5f, 0});
    the<Label>("Cell3/Count")->setText("98");
    EXPECT_EQ(gatherDraws()[0]->draw.mesh->version(), version) << "The sprites are as they were.";

    spawn("Badge\n  + Sprite sprite=star", named("Cell0"));
    EXPECT_EQ(gatherDraws().size(), 5);
}

TEST_F(SpriteTest, ACopyOfTheInterfaceCameraDrawsTheWidgetsToo) {
    show("It\n  + Picture size=100,100")->get<Picture>()->setTexture(Texture::white());
    const Ref<Camera> helper = spawn("Helper\n  + Camera enabled=false")->get<Camera>();
    helper->copyFrom(*camera->get<Camera>());
    helper->target = make<RenderTexture>(96, 64);
    openDisplay();
    helper->drawNow();
    EXPECT_EQ(helper->target->capture().at(48, 32), Color::white);
}

TEST_F(SpriteTest, AWidgetThatChangesPlaceAmongItsSiblingsIsDrawnThere) {
    const Ref<SceneObject> pair = show("Pair\n  W{} repeat=2\n    + Picture size=100,100");
    pair->find("W0")->get<Picture>()->setTexture(Texture::white());
    pair->find("W1")->get<Picture>()->setTexture(Texture::black());
    EXPECT_EQ(screenshot().at(480, 320), Color::black);
    pair->find("W1")->setSiblingIndex(0);
    EXPECT_EQ(screenshot().at(480, 320), Color::white);
}

} // namespace
