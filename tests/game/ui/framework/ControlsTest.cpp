/*
 * Exercises the small controls that are attached to buttons and panels: toggles, switches, message
 * senders, key listeners, highlights and loaders. Most tests build a control from a text
 * description, act on it by touch or key, and read what a logging component has received. Reading
 * that log usually empties it, so each check sees only what happened since the one before. The
 * last test needs no scene and checks plain text formatting.
 */
#include "engine/animation/ClipPlayer.h"
#include "game/audio/GameSoundManager.h"
#include "game/ui/framework/UIGeneral.h"
#include "game/ui/framework/controls/KeyBindings.h"
#include "game/ui/framework/controls/UIDragButton.h"
#include "game/ui/framework/controls/UILightControl.h"
#include "game/ui/framework/controls/UILoadCommon.h"
#include "game/ui/framework/controls/UIToggleEx.h"
#include "tests/support/WidgetTest.h"

namespace {

class MessageLog : public Component {
public:
    void Hear(const Value& what) {
        // Texts and flags are logged as they are; any other value, such as a sender object,
        // becomes "sent", so that tests need not know it.
        heard.add(what.isText() || what.kind() == Value::Kind::flag ? what.text() : "sent");
    }
    void Knock() { heard.add("knock"); }

    List<std::string> heard;

private:
    static const Type description;
};
DESCRIBE(MessageLog, Hear, Knock, ("private"), heard)

class ScreenControls : public WidgetTest {
protected:
    /// What the receiver "Ear" has heard since the last call.
    std::string heard() { return join(std::exchange(ear->heard, {}), " "); }
    Ref<SceneObject> addButton(std::string_view components) {
        return show(concat("Knob from=UI/Kit/Button\n", components));
    }

    const Ref<MessageLog> ear = show("Ear\n  + MessageLog")->get<MessageLog>();
};

TEST_F(ScreenControls, OneToggleOfAGroupIsOn) {
    spawn(R"(Row
  + MessageLog
  Choice{} from=UI/Kit/TabButton repeat=3 at=-200,0 step=200,0
    + UIToggleEx group=2 activeSprite=. TrueSpriteName=tab_on FalseSpitrName=tab_off eventReceiver=.. functionName=Hear)",
          camera);
    the<UIToggleEx>("Choice0")->SetValue(true);
    frame();
    List<std::string>& changes = the<MessageLog>("Row")->heard;
    // At the start each toggle reports its state once, not only the one that was switched on.
    EXPECT_THAT(std::exchange(changes, {}), ElementsAre("true", "false", "false"));

    play("tap Choice1\ntap Choice1");
    // The old toggle reports before the new one. The second tap adds nothing, because a tap on the
    // active toggle does not switch it off.
    EXPECT_THAT(std::exchange(changes, {}), ElementsAre("false", "true"));
    EXPECT_EQ(UIToggleEx::GetActiveToggle(2), the<UIToggleEx>("Choice1"));
    EXPECT_EQ(the<Button>("Choice0")->normalSprite(), "tab_off");
    EXPECT_EQ(the<Button>("Choice1")->normalSprite(), "tab_on");

    // Hands the group on to Choice0 in the middle of the change to Choice2. The receiver hears one
    // "false", and Choice0 ends up on.
    the<UIToggleEx>("Choice2")->onChange += [] { World::find("Choice0")->get<UIToggleEx>()->Set(true); };
    play("tap Choice2");
    EXPECT_THAT(changes, ElementsAre("false"));
    EXPECT_TRUE(the<UIToggleEx>("Choice0")->value());
}

TEST_F(ScreenControls, AToggleRunsItsClipBothWays) {
    addFile("Slide.clip", "Slide\n  + position 0=0,0 0.5=50,0");
    addButton(
        "  + UIToggleEx startsActive instantTween=false activeAnimation=Mark\n  Mark\n    + ClipPlayer clips=Slide");
    const auto place = [] { return named("Mark")->localPosition().x; };
    // A toggle that starts active shows the end of its clip at once. Switching it off plays the
    // clip backwards: after 0.25 of its 0.5 s the mark is about halfway, at 25.
    EXPECT_EQ(place(), 50);
    play("tap Knob\nwait 0.25");
    EXPECT_NEAR(place(), 25, 5);
    runFor(0.5f);
    EXPECT_EQ(place(), 0);
}

TEST_F(ScreenControls, ASwitchIsTappedOrDragged) {
    const Ref<UIDragButton> knob = show("Switch from=UI/Kit/Switch")->get<UIDragButton>();
    knob->OnValueChange = {ear, [this, &knob] { ear->Hear(knob->value); }};
    play("tap thumb");
    screenshot("Switch");
    // A drag of 20 is too short and leaves the switch on, though the value is reported again; one
    // of 28 turns it off.
    play("drag 504 320 484 320 0.2\ndrag 504 320 476 320 0.2");
    EXPECT_EQ(heard(), "true true false");
    EXPECT_EQ(the<Slider>("Switch")->value(), 0);
}

// The cases share one button and build on each other. Adding a message replaces the trigger set
// before, or the second case would still hear a click. The wait of 1 s keeps its tap from pairing
// with the tap of the first case, while the tap of the third case follows at once and completes a
// double click.
TEST_F(ScreenControls, MessagesAreSentForTheirTriggerOnly) {
    using enum UIButtonMessageEx::Trigger;
    const std::tuple<UIButtonMessageEx::Trigger, const char*, const char*> cases[] = {
        {OnClick, "tap Knob", "sent"},       {OnDoubleClick, "wait 1\ntap Knob", ""},
        {OnDoubleClick, "tap Knob", "sent"}, {OnRelease, "drag 480 320 800 320 0.1", "sent"},
        {OnLongPress, "hold Knob 0.9", ""},  {OnLongPress, "hold Knob 2.5", "sent"}};
    const Ref<SceneObject> knob = addButton("");
    for (const auto& [trigger, steps, expected] : cases) {
        UIGeneral::AddUIButtonMessageEx(*knob, &ear->object(), "Hear", trigger);
        play(steps);
        EXPECT_EQ(heard(), expected) << steps;
    }
}

TEST_F(ScreenControls, DragsAndDropsAreReported) {
    addButton("  + UIDragDropMessage functionName=Hear\n  + MessageLog");
    show("Bin from=UI/Kit/Button at=300,0\n  + UIDragDropMessage trigger=OnDrop functionName=Hear\n  + MessageLog");
    slide({0, 0}, {300, 0}, 3);
    touch(Touch::Phase::ended, {300, 0});
    EXPECT_EQ(the<MessageLog>("Knob")->heard.size(), 3);
    // Holds the last move only: 300 in three steps gives 100, not the whole way.
    EXPECT_EQ(the<UIDragDropMessage>("Knob")->m_DragDelta, (Vec2{100, 0}));
    EXPECT_EQ(the<MessageLog>("Bin")->heard.size(), 1);
}

// Two taps without a pause between them give one message.
TEST_F(ScreenControls, AGuardedButtonAnswersOneClick) {
    const Ref<SceneObject> knob = addButton("");
    UIGeneral::AddDoubleClickPreventer(*knob);
    UIGeneral::AddUIButtonMessage(*knob, *ear, "Knock", UIEvent::onClick);
    tapAt({});
    tapAt({});
    EXPECT_EQ(heard(), "knock");
}

TEST_F(ScreenControls, AButtonSoundsAlsoWhenItsHandlersAreCleared) {
    // Clearing the handlers must not silence the button, so the sound cannot depend on that list.
    UIGeneral::AddUIButtonSoundPlayer(*addButton(""), UIGeneral::SoundQuest).get<Button>()->onClick.clear();
    tapAt({});
    EXPECT_TRUE(GameSoundManager::Instance()->IsPlaySoundUI("UI_quest"));
    EXPECT_FALSE(GameSoundManager::Instance()->IsPlaySoundUI("UI_agree"));
}

// Keys go to the group that was opened last, and older ones hear nothing until it is gone. An
// empty group therefore serves to block the keys of everything below it.
TEST_F(ScreenControls, OnlyTheNewestGroupHearsKeys) {
    camera->add<UIKeyBindManager>();
    addButton("  + KeyBindButton keyCode=space")->get<Button>()->onClick += {ear, &MessageLog::Knock};
    const Ref<SceneObject> above = show("Above\n  + UIKeyListener keyCode=space functionName=Hear");
    above->get<UIKeyListener>()->eventReceiver = &ear->object();
    play("key space");
    EXPECT_EQ(heard(), "keyDown keyUp click");

    const Ref<SceneObject> silencer = show("Silencer\n  + KeyBindEmpty");
    play("key space");
    EXPECT_EQ(heard(), "");

    // Removed at once, so that neither can take the next key from the button.
    silencer->destroyNow();
    above->destroyNow();
    play("key space");
    EXPECT_EQ(heard(), "knock");
}

TEST_F(ScreenControls, HighlightsAreSwitchedTogether) {
    addFile("Lit.tree", "Lit\n  + UILightControl\n  + Sprite sprite=tab_off\n  Glow off\n    + Sprite sprite=glow");
    show("Tabs\n  + UILightControlManager\n  Tab0 from=Lit\n  Tab1 from=Lit off");
    // Tab1 is inactive during this call and must come up unlit when it is activated afterwards.
    the<UILightControlManager>("Tabs")->LightOn();
    named("Tab1")->setActive(true);
    EXPECT_TRUE(the<UILightControl>("Tab0")->isLight());
    EXPECT_FALSE(the<UILightControl>("Tab1")->isLight());
}

TEST_F(ScreenControls, ASharedTemplateIsBroughtInOnceAlsoInACopy) {
    const Ref<SceneObject> holder = show("Holder\n  + UILoadCommon sUIPath=UI/Kit/Price");
    // The copy already contains the loaded template as a child. It has to adopt that child:
    // loading again would give it two.
    const Ref<SceneObject> copy = instantiate(holder, camera);
    for (const Ref<SceneObject>& each : {holder, copy})
        EXPECT_THAT(each->children(), ElementsAre(each->get<UILoadCommon>()->goUI()));
    // Without a path there is nothing to load, and the result is null.
    EXPECT_FALSE(show("Empty\n  + UILoadCommon")->get<UILoadCommon>()->goUI());
}

TEST(HouseFormats, NumberTheirPlaces) {
    // Each marker gets the next number, counted from 0, and a break tag becomes a line break.
    EXPECT_EQ(UIGeneral::FormatString("<$t> of <$t><br>left"), "{0} of {1}\nleft");
    EXPECT_EQ(UIGeneral::FormatString("plain"), "plain");
}

} // namespace
