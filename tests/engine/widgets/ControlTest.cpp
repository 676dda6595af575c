#include "engine/device/Device.h"
#include "tests/support/Notes.h"
#include "tests/support/WidgetTest.h"

namespace {

class ControlTest : public WidgetTest, public WithNotes {
protected:
    /// As fast as a keyboard macro: all within one frame.
    void press(Key key, Key modifier = Key::none) {
        Input::postKeyDown(modifier);
        frame();
        Input::postKeyDown(key);
        Input::postKeyUp(modifier);
        Input::postKeyUp(key);
        runFor(0.1f);
    }
    static void note(Event<void()>& event, std::string word) { event += noting(word); }
};

TEST_F(ControlTest, TogglesOfAGroupExcludeEachOtherWithinTheirPanel) {
    show(R"(All
  Tab{} from=UI/Kit/Tab repeat=2 step=200,0
  Box from=UI/Kit/CheckBox at=0,100
  Elsewhere from=UI/Kit/Tab at=0,-100
    + Panel
    + Toggle on)");
    for (const char* name : {"Tab0", "Tab1", "Box"}) note(the<Toggle>(name)->onChange, name);
    play("tap Tab0\ntap Tab1\ntap Tab1\ntap Box\ntap Box");
    EXPECT_EQ(takeNotes(), "Tab0 Tab0 Tab1 Box Box");
    EXPECT_TRUE(named("Tab1/onMark")->isActive());
    EXPECT_FALSE(named("Tab0/onMark")->isActive());
    EXPECT_TRUE(the<Toggle>("Elsewhere")->isOn());

    the<Toggle>("Tab1")->allowsNone = true;
    play("tap Tab1");
    EXPECT_FALSE(the<Toggle>("Tab1")->isOn());
}

TEST_F(ControlTest, ASliderJumpsToAPressAndFollowsADrag) {
    const Ref<Slider> slider = show("It from=UI/Kit/Slider\n  + Widget width=200\n  + Slider value=0.5")->get<Slider>();
    note(slider->onDragFinished, "finished");
    tapAt({-50, 0});
    EXPECT_NEAR(slider->value(), 0.25f, 1e-4);
    EXPECT_NEAR(slider->fill->fill(), 0.25f, 1e-4);
    EXPECT_THAT(slider->thumb->localPosition(), IsNear(Vec3{-50, 0, 0}));

    slide({-40, 0}, {60, 200});
    EXPECT_NEAR(slider->value(), 0.75f, 1e-4) << "The thumb is held where it was taken.";
    touch(Touch::Phase::ended, {400, 0});
    EXPECT_EQ(slider->value(), 1);
    EXPECT_EQ(takeNotes(), "finished finished");

    slider->steps = 3;
    note(slider->onChange, "changed");
    slider->setValue(0.6f);
    slider->setValue(0.4f);
    EXPECT_EQ(slider->value(), 0.5f);
    EXPECT_EQ(takeNotes(), "changed");
}

TEST_F(ControlTest, AThumbCanBeAButtonAndABarTakesNoTouches) {
    show(R"(All
  Switch from=UI/Kit/Slider
    + Widget width=200
    thumb
      + Button
  Bar from=UI/Kit/ProgressBar at=0,100)");
    note(the<Button>("thumb")->onClick, "clicked");
    note(the<Slider>("Switch")->onDragFinished, "finished");
    play("tap thumb\ndrag 380 320 480 320 0.1\ntap Bar");
    EXPECT_EQ(takeNotes(), "clicked finished");
    EXPECT_NEAR(the<Slider>("Switch")->value(), 0.5f, 1e-4);
    EXPECT_EQ(the<Slider>("Bar")->value(), 0);
}

TEST_F(ControlTest, ATextFieldTakesKeysWhileItHasTheFocus) {
    show("All\n  Name from=UI/Kit/TextField\n  Other from=UI/Kit/TextField at=0,100");
    const Ref<TextField> field = the<TextField>("Name");
    note(field->onSubmit, "submit");
    EXPECT_THAT(play(R"(type lost
                        tap Name
                        type A黎[b]c
                        key home
                        key right
                        key forwardDelete
                        type é
                        key end
                        key backspace
                        print Name/label)"),
                ElementsAre("Aé[b]"));
    EXPECT_EQ(TextField::focused(), field);
    EXPECT_FALSE(field->placeholder->isActive());
    EXPECT_NEAR(field->caret->object().localPosition().x, -136 + field->label->printedSize().x, 0.01f);

    tapAt({-140, 0});
    play("type >\nkey enter\ntype lost\ntap Other\ntype 1\ntap 5 5\ntype lost");
    EXPECT_EQ(field->text(), ">Aé[b]");
    EXPECT_EQ(the<TextField>("Other")->text(), "1");
    EXPECT_EQ(takeNotes(), "submit");

    play("tap Name");
    field->object().setActive(false);
    field->object().setActive(true);
    EXPECT_FALSE(TextField::focused());
    EXPECT_FALSE(field->caret->isEnabled());
}

TEST_F(ControlTest, TabGoesThroughTheFieldsThatCanBeReached) {
    show(R"(All
  Last from=UI/Kit/TextField at=0,-100
  Covered from=UI/Kit/TextField
  Cover from=UI/Kit/Button
  First from=UI/Kit/TextField at=0,100)");
    play("key tab\ntype name\nkey tab\ntype secret");
    EXPECT_EQ(the<TextField>("Last")->text(), "secret");
    EXPECT_EQ(the<TextField>("First")->text(), "name");
    press(Key::tab, Key::shift);
    play("type other");
    EXPECT_EQ(the<TextField>("First")->text(), "other");
}

TEST_F(ControlTest, ASelectionIsCopiedCutAndReplacedButNoSecretLeavesItsField) {
    show("All\n  Name from=UI/Kit/TextField\n  Word from=UI/Kit/TextField at=0,100\n    + TextField isSecret");
    const Ref<TextField> name = the<TextField>("Name"), secret = the<TextField>("Word");
    play("tap Name\ntype dawn 黎明");
    press(Key::left, Key::shift);
    EXPECT_TRUE(name->selection->isEnabled());
    press(Key::x, Key::control);
    press(Key::home);
    press(Key::v, Key::control);
    EXPECT_EQ(name->text(), "明dawn 黎");

    tapAt({-110, 0});
    tapAt({-110, 0});
    play("type dusk");
    EXPECT_EQ(name->text(), "dusk 黎");
    slide({100, 0}, {-145, 0});
    touch(Touch::Phase::ended, {-145, 0});
    press(Key::c, Key::control);
    press(Key::backspace);
    EXPECT_EQ(name->text(), "");

    play("tap Word\ntype horse");
    press(Key::a, Key::control);
    press(Key::x, Key::control);
    EXPECT_EQ(Device::clipboard(), "dusk 黎");
    EXPECT_EQ(secret->text(), "horse");
    press(Key::v, Key::control);
    EXPECT_EQ(secret->text(), "dusk 黎");
}

TEST_F(ControlTest, AButtonLightsUpUnderTheMouse) {
    show("It from=UI/Kit/Button");
    const float plain = screenshot().at(420, 320).b;
    Input::postMouseMove({480, 320});
    frame();
    EXPECT_GT(screenshot().at(420, 320).b, plain + 0.05f);
}

TEST_F(ControlTest, ATextFieldKeepsToItsRules) {
    struct Case {
        std::string_view settings, typed, text, shown;
    };
    for (const auto& [settings, typed, text, shown] : {
             Case{"characterLimit=3", "黎明之刃", "黎明之", "黎明之"},
             {"characterLimit=3", "ab\U0001F409c", "ab", "ab"},
             {"digitsOnly", "1a-2", "12", "12"},
             {"isSecret", "黎a", "黎a", "••"},
             {"", "a\nb\t", "ab", "ab"},
             {"multiline", "a\nb", "a\nb", "a\nb"},
         }) {
        const Ref<TextField> field =
            show(concat("It from=UI/Kit/TextField\n  + TextField ", settings))->get<TextField>();
        field->setFocus(true);
        Input::postText(std::string(typed));
        frame();
        EXPECT_EQ(field->text(), text) << settings;
        EXPECT_EQ(field->label->text(), shown) << settings;
        field->object().destroyNow();
    }
}

} // namespace
