#include "engine/animation/ClipPlayer.h"
#include "engine/core/Files.h"
#include "engine/device/Device.h"
#include "engine/device/StandIns.h"
#include "engine/render/ParticleEmitter.h"
#include "game/model/items/Item.h"
#include "game/session/Main.h"
#include "game/ui/framework/RealTimePlayback.h"
#include "game/ui/screens/shops/gacha/UIGachaHero.h"
#include "tests/support/FeatureTest.h"

namespace {

class HeroPresentation : public FeatureTest {
protected:
    Action note(std::string text) {
        return {nullptr, [text] { notes.add(text); }};
    }
    void watchAndConfirm() {
        runFor(2.2f);
        tap("_confirm_Btn");
    }
};

TEST_F(HeroPresentation, OnlyConfirmingEndsItAndTheNextWaitsItsTurn) {
    windows.ShowGetHero(11001, note("confirmed"), note("finished"));
    windows.ShowHeroToChip(make<Item>(600002, 30), note("souls"));
    runFor(2.2f);
    screenshot("UIGachaHero");
    EXPECT_EQ(textOf("Title"), text("NewHeroTitle"));
    EXPECT_THAT(textOf("_hero_Name"), HasSubstr("-Maren-"));
    EXPECT_TRUE(isShown("Star2"));
    EXPECT_FALSE(isShown("Star3"));
    back();
    EXPECT_THAT(notes, IsEmpty());

    tap("_confirm_Btn");
    EXPECT_THAT(notes, ElementsAre("confirmed", "finished"));
    EXPECT_THAT(textOf("_hero_Name"), HasSubstr("30 of their souls"));
    watchAndConfirm();
    EXPECT_EQ(notes.back(), "souls");

    windows.ShowHeroToChip(make<Item>(710001, 1), {}, {}, false, true);
    EXPECT_EQ(textOf("Title"), text("NewSkinTitle"));
    EXPECT_THAT(textOf("_hero_Name"), HasSubstr("100 gems"));
}

TEST_F(HeroPresentation, ANewHeroCanBeSharedOnceThePlayerHasLoggedIn) {
    prepare({"switch 10039 1"});
    windows.ShowGetHero(10201, {});
    runFor(1);
    EXPECT_FALSE(isShown("_share_Btn"));
    runFor(1.5f);
    EXPECT_EQ(textOf("_share_Btn"), text("UI39"));
    tap("_share_Btn");
    EXPECT_EQ(textOf("_share_Btn"), text("UI20857"));
    tap("_share_Btn");
    runFor(1);
    EXPECT_TRUE(isShown("_confirm_Btn")) << "The buttons are back after the picture.";
}

TEST_F(HeroPresentation, WhoHasLoggedInToPlayIsAskedOnceBeforeTheFirstPictureIsPosted) {
    prepare({"switch 10039 1"});
    Main::FBLoginForGameLogin({});
    windows.ShowGetHero(10201, {});
    runFor(2.5f);
    StandIns::setDelay(PhoneService::signIn, 5);
    for (int press = 0; press < 3; ++press) play("tap _share_Btn\nwait 0.7");
    runFor(6);
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI37")));
    EXPECT_EQ(listFiles(Device::sharedFolder()).size(), 1);
}

TEST_F(HeroPresentation, ThePictureAloneHasACloseButton) {
    open<UIGachaHero>()->SettingUIHeroUI(10101);
    EXPECT_FALSE(isShown("_confirm_Btn"));
    tap("_heroUI_Close_Btn");
    open<UIGachaHero>()->SettingUIHeroUI(7);
    EXPECT_EQ(windows.getWindowCount(), 0) << "There is no such picture.";
}

TEST_F(HeroPresentation, ItsEntranceAndSparksPlayWhileGameTimeStandsStill) {
    Clocks::scaled.speed = 0;
    windows.ShowGetHero(10101, note("confirmed"));
    const Ref<UIGachaHero> window = windows.GetWindow<UIGachaHero>();
    window->run(RealTimePlayback::sUnscale(window->object(), "UI_card_Hero_1star_in", window->_use_animation));
    runFor(1.5f);
    EXPECT_THAT(shownObject("Sparks")->get<ParticleEmitter>()->particles(), Not(IsEmpty()));
    tap("_confirm_Btn");
    EXPECT_THAT(notes, ElementsAre("confirmed"));
}

} // namespace
