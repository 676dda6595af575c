#include "game/battle/hud/controls/HUDButton.h"

#include "tests/support/BareScene.h"
#include "tests/support/WidgetTest.h"

namespace {

class HUDButtonTest : public WidgetTest {
protected:
    HUDButtonTest() {
        scene->isLoadingCompleted = true;
        show(R"(
Press
  + TouchArea size=100,100
  + Button
  + Slider interactive=false
  + HUDFightingButton
  foregroundSprite
    + Sprite sprite=white
  Count
    + Label
)");
        button = the<HUDFightingButton>("Press");
        button->Initialize(nullptr);
        button->AddOnClickAction({nullptr, [this] { ++sent; }});
        frame();
    }

    const Ref<BareScene> scene = SceneObject::create("Scene")->add<BareScene>();
    Ref<HUDFightingButton> button;
    int sent = 0;
};

} // namespace

TEST_F(HUDButtonTest, WorksOnlyWhileEveryVoteAgreesAndTheSceneIsLoaded) {
    const Ref<HUDButtonComponents> lesson = button->AddNewEnablingCtrl();
    lesson->SetEnable(false);
    button->SetEnable(true);
    tapAt({});
    EXPECT_EQ(button->foregroundSprite->color(), Color::gray);

    lesson->SetEnable(true);
    button->SetActive(false);
    tapAt({});
    button->SendOnce();
    EXPECT_FALSE(button->foregroundSprite->isEnabled());
    EXPECT_FALSE(button->uiButton->isUsable()) << "it must not swallow touches that are meant for the world";

    button->SetActive(true);
    scene->isLoadingCompleted = false;
    tapAt({});
    EXPECT_EQ(sent, 0);

    scene->isLoadingCompleted = true;
    tapAt({});
    EXPECT_EQ(sent, 1);
}

TEST_F(HUDButtonTest, RepeatsByTheRealClockForAsLongAsItIsHeld) {
    button->AddRapidFire(0.1f);
    Clocks::scaled.speed = 0;
    touch(Touch::Phase::began, {});
    EXPECT_EQ(sent, 1);
    runFor(0.38f);
    touch(Touch::Phase::ended, {});
    runFor(0.3f);
    EXPECT_EQ(sent, 4);

    button->SendOnce();
    frame();
    button->object().setActive(false);
    button->object().setActive(true);
    runFor(0.3f);
    EXPECT_EQ(sent, 5) << "hiding it lets go of it";
}

TEST_F(HUDButtonTest, ACooldownShowsItsSecondsAndLocksTheButton) {
    const Ref<Label> count = the<Label>("Count");
    const Ref<HUDButtonCD> cooldown = button->AddCD(the<Slider>("Press"), count);
    cooldown->SetCD(3, 0.4f);
    frame();
    EXPECT_EQ(count->text(), "3");
    EXPECT_FLOAT_EQ(the<Slider>("Press")->value(), 0.4f);
    EXPECT_FALSE(button->Enable());

    cooldown->ResetCD();
    frame();
    EXPECT_FALSE(count->isEnabled());
    EXPECT_TRUE(button->Enable());
}
