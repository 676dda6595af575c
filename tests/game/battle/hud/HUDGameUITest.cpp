// The hub: the black page, the loading page, and switching the controls.
#include "game/battle/hud/HUDGameUI.h"

#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/hud/controls/HUDButton.h"
#include "game/battle/hud/controls/HUDGamepadButton.h"
#include "game/battle/hud/controls/HUDLevelOption.h"
#include "game/battle/hud/pages/HUDBasePage.h"
#include "game/battle/hud/pages/HUDBlackPage.h"
#include "game/battle/hud/pages/HUDControllPage.h"
#include "game/battle/hud/pages/HUDFrontPage.h"
#include "game/battle/hud/pages/HUDLoadingPage.h"
#include "game/battle/hud/world/HUDCombo.h"
#include "game/battle/session/PauseController.h"
#include "game/model/battle/BattleInfo.h"
#include "game/platform/Option.h"
#include "game/ui/framework/pages/UILoading.h"
#include "tests/support/BareScene.h"
#include "tests/support/HubTest.h"
#include "tests/support/WindowTest.h"

namespace {

class HUDGameUITest : public HubTest {
protected:
    HUDGameUITest() { hud->SetControll(nullptr); }

    float blackness() const { return hud->m_black->contents->getBelow<Sprite>()->finalAlpha(); }
    Panel& corner() const { return *hud->m_ctrl->HUD_LevelOption->Panel; }
    Action noting(std::string event) {
        return {hud, [this, event] { events.add(event); }};
    }

    List<std::string> events;
};

TEST_F(HUDGameUITest, FadesToBlackAndBack) {
    hud->Fade(noting("black"), noting("clear"));
    runFor(0.25f);
    EXPECT_NEAR(blackness(), 0.5f, 0.06f);
    runFor(0.75f);
    EXPECT_THAT(events, ElementsAre("black"));
    EXPECT_TRUE(hud->IsFadingBlackPage());
    runFor(0.6f);
    EXPECT_THAT(events, ElementsAre("black", "clear"));
    EXPECT_FALSE(hud->IsFadingBlackPage());
    EXPECT_EQ(blackness(), 0);
}

TEST_F(HUDGameUITest, AFadeThatIsCutShortStillReportsOnce) {
    hud->Fade(noting("black"), noting("clear"));
    frames(5);
    hud->FadeIn(noting("last"));
    runFor(2);
    EXPECT_THAT(events, ElementsAre("black", "clear", "last"));
    EXPECT_EQ(blackness(), 1);
    EXPECT_FALSE(hud->IsFadingBlackPage());
}

TEST_F(HUDGameUITest, ThePageReturnsHomeHoweverOftenItWasDimmed) {
    const int depth = hud->m_black->PagePanel()->depth();
    for (int i = 0; i < 2; ++i) {
        hud->PushBlackPage();
        runFor(0.2f);
    }
    EXPECT_FLOAT_EQ(blackness(), 0.75f);
    EXPECT_EQ(hud->m_black->PagePanel()->depth(), 0);

    hud->PopBlackPage();
    runFor(0.2f);
    EXPECT_EQ(blackness(), 0);
    EXPECT_EQ(hud->m_black->object().parent(), &hud->object());
    EXPECT_EQ(hud->m_black->PagePanel()->depth(), depth);
}

TEST_F(HUDGameUITest, TheFightStartsWhenTheDoorsHaveOpened) {
    hud->SetFront();
    const Ref<HUDLoadingPage> page = hud->m_loading;
    const Ref<UILoading> doors = page->uiLoading;
    page->OnClick = noting("fight");
    for (const int count : {10, 0}) {
        page->onLoadProgress(count, count);
        EXPECT_FLOAT_EQ(doors->LoadingBar->fill(), 0.8f);
    }
    hud->SetBarFillAmount(90);
    EXPECT_FLOAT_EQ(doors->LoadingBar->fill(), 0.9f);

    page->OnInitComplete();
    frame();
    EXPECT_THAT(events, IsEmpty());
    runFor(1);
    EXPECT_THAT(events, ElementsAre("fight"));
    EXPECT_FALSE(doors || page || hud->m_loading);
    EXPECT_TRUE(hud->m_base->HUD_Combo->Enable);
}

TEST_F(HUDGameUITest, TheFightStartsWithoutALoadingScreenToo) {
    hud->m_loading->OnClick = noting("fight");
    hud->m_loading->OnInitComplete();
    EXPECT_THAT(events, ElementsAre("fight"));
}

TEST_F(HUDGameUITest, IgnoresARepeatedToggleAndOneDuringAPauseUnlessAnElementWasSwitched) {
    EXPECT_TRUE(hud->ToggleHUD(true, true, true));
    EXPECT_FALSE(hud->ToggleHUD(true, true, true));

    PauseController::Instance()->SetUIPause(true);
    EXPECT_FALSE(hud->ToggleHUD(false, true, true));
    EXPECT_TRUE(hud->ButtonActive);
    hud->ToggleHUDByIndex(11, true, true, true);
    EXPECT_TRUE(hud->ToggleHUD(false, true, true));
    EXPECT_FALSE(hud->ButtonActive || hud->EnableCharacterMove);
    EXPECT_TRUE(corner().isShown());
    PauseController::Instance()->SetUIPause(false);

    EXPECT_TRUE(hud->ToggleHUD(false, false, true));
    frame();
    for (const Ref<Widget>& widget : hud->object().allBelow<Widget>())
        EXPECT_FALSE(isSeen(widget) && !widget->geometry().vertices.empty()) << widget->object().path();

    hud->NeverCanToggle();
    EXPECT_TRUE(hud->ToggleHUD(true, true, true));
    EXPECT_FALSE(corner().isShown());
}

TEST_F(HUDGameUITest, TheStickObeysTheMode) {
    using enum Game::BattleType;
    for (const auto& [type, isShown, mayMove] :
         {std::tuple{Normal, true, false}, {ARAM, true, true}, {PVP3, false, false}}) {
        stage.type = type;
        hud->EnableCharacterMove = true;
        hud->EnableTouchJoystick(true, false, true);
        EXPECT_EQ(hud->m_ctrl->HUD_Joystick->isSwitchedOn(), isShown);
        EXPECT_EQ(hud->EnableCharacterMove, mayMove);
    }
}

TEST_F(HUDGameUITest, TheControlsFadeInAfterTheStagesBanner) {
    BattleInfo::Instance()->levelID = 100102;
    hud->FadeHUD(3);
    hud->FadeInBeforeShow();
    runFor(0.6f);
    screenshot("HUDStageBanner");
    const std::string level = Translations::text(data.mLevelTable.Row(100102).Get("LevelNameID", ""));
    EXPECT_THAT(textsBelow(*hud->m_base->BeforeShow), ElementsAre(level, testing::Ne("")));
    EXPECT_EQ(corner().alpha(), 0);

    runFor(2);
    EXPECT_FALSE(hud->m_base->BeforeShow);
    EXPECT_NEAR(corner().alpha(), 0.2f, 0.03f);
    runFor(0.5f);
    EXPECT_FALSE(hud->IsFading());
    EXPECT_EQ(corner().alpha(), 1);
}

TEST_F(HUDGameUITest, AMissingBannerCountsAsPlayed) {
    hud->PopBeforeShow();
    frame();
    hud->FadeHUD(0.5f);
    runFor(1);
    EXPECT_TRUE(hud->IsFading());
    hud->FadeInBeforeShow();
    frame();
    EXPECT_FALSE(hud->IsFading());
}

TEST_F(HUDGameUITest, BannersComeAndGo) {
    hud->ShowFightStart();
    hud->SetBossUI(true, "The Pretender");
    hud->SetBossUI(true, "The Gloam King");
    runFor(0.5f);
    screenshot("HUDBanners");
    EXPECT_TRUE(hud->m_base->IsSShowFightStart);
    EXPECT_THAT(textsBelow(hud->root()->object()), testing::Not(testing::Contains("The Pretender")));

    hud->SetBossUI(false, "");
    hud->m_front->PushFinishUI(0);
    runFor(0.7f);
    EXPECT_FALSE(hud->m_base->IsSShowFightStart || isShown("Right/Kind"));
    EXPECT_THAT(textsBelow(hud->m_front->object()), ElementsAre("DEFEAT"));
    hud->m_front->PopFinishUI();
    EXPECT_THAT(textsBelow(hud->m_front->object()), IsEmpty());
}

TEST_F(HUDGameUITest, TheQuestionAtTheLastDoorCanBeAskedAgain) {
    for (int visit = 0; visit < 2; ++visit) {
        hud->PopFinalDialog();
        EXPECT_TRUE(isShown("FinalDialog")) << visit;
        hud->CloseFinalDialog();
        EXPECT_FALSE(isShown("FinalDialog")) << visit;
    }
}

TEST_F(HUDGameUITest, APageBuildsWhatItCameWithout) {
    const Ref<HUDBasePage> base = SceneObject::create("Base")->add<HUDBasePage>();
    const Ref<HUDBlackPage> black = SceneObject::create("Black")->add<HUDBlackPage>();
    const Ref<HUDControllPage> controls = SceneObject::create("Controls")->add<HUDControllPage>();
    const Ref<HUDLoadingPage> loading = SceneObject::create("Loading")->add<HUDLoadingPage>();
    for (const Ref<HUDPage>& page : List<Ref<HUDPage>>{base, black, controls, loading}) {
        hud->PushUI(page);
        const Ref<SceneObject> contents = page->contents;
        hud->PushUI(page);
        EXPECT_EQ(page->contents, contents);
        EXPECT_EQ(contents->parent()->name, page->Name() + "Panel");
    }
    EXPECT_TRUE(base->HUD_Combo && base->HUD_Damage && base->HUD_Screen && controls->joystickAdapter);
}

} // namespace
