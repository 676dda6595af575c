#include "engine/assets/Resources.h"
#include "engine/render/Texture.h"
#include "game/battle/hud/aram/HUDARAMDialog.h"
#include "game/battle/hud/aram/HUDARAMInfo.h"
#include "game/battle/hud/aram/HUDAramUI.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "tests/support/HUDPanelTest.h"

namespace {

class LaneNotices : public HUDPanelTest {
protected:
    LaneNotices() {
        // It holds for a second, and fades for another.
        panel->killingInfoBarShowingTime = 2;
        panel->Initialize(page->position());
    }

    /// The line that is on show, and how opaque it is in tenths.
    std::string notice() const {
        std::string shown;
        for (const Ref<Panel>& line : {panel->killLabelPanel, panel->secondKillLabelPanel, panel->resumPanel})
            if (line->isShown())
                shown +=
                    concat(line->object().find("Text")->get<Label>()->text(), " ", std::lround(line->alpha() * 10));
        return shown;
    }

    const Ref<HUDARAMInfo> panel = place<HUDARAMInfo>("UILocal/Prefabs/HUD_ARAM");
    const Ref<Texture> face = Resources::load<Texture>("Texture/Icon/hero_10101");
};

using LaneDialogs = HUDPanelTest;

} // namespace

TEST_F(LaneNotices, ANewOneReplacesTheOldAndHasItsFullTime) {
    panel->SetKillInfo(static_cast<int>(ARAMInfos::KILL_THREE), face);
    panel->SetResumeInfo(face, CampType::PcCamp, "Lyra");
    runFor(1.5f);
    EXPECT_EQ(notice(), "is back in the fight! 5");

    panel->SetKillInfo(face, "Aldric", CampType::PcCamp, face, "Seraphine");
    runFor(0.9f);
    EXPECT_EQ(notice(), "has defeated 10");
    EXPECT_LT(panel->playerBlueName->object().localPosition().x, panel->playerRedName->object().localPosition().x);
    EXPECT_EQ(panel->playerBlueName->text(), "Aldric");
    screenshot("HUD-LaneKill");
    runFor(1.2f);
    EXPECT_EQ(notice(), "");

    panel->SetDestroyTowerInfo(face, "Aldric", CampType::PcCamp);
    EXPECT_THAT(notice(), HasSubstr("[FF4444]Red team[-]"));
    EXPECT_EQ(panel->playerRedName->text(), "");
}

TEST_F(LaneNotices, AQuickKillJoinsAStreakAndAWipeOutWaitsItsTurn) {
    panel->SetKillInfo(static_cast<int>(ARAMInfos::KILL_FOUR), face);
    panel->SetDoubleKillInfo(face);
    panel->SetAllOurPlayerDeaded(CampType::EnemyCamp);
    runFor(0.5f);
    EXPECT_EQ(notice(), "Unstoppable! 10");
    EXPECT_EQ(textOf("Also"), "Double kill!");
    EXPECT_EQ(shownObject("Also")->localPosition().y, -56);
    screenshot("HUD-LaneStreak");
    runFor(0.6f);
    EXPECT_THAT(notice(), HasSubstr("wiped out! 10"));

    panel->SetTripleKillInfo(face);
    runFor(1.5f);
    EXPECT_EQ(notice(), "Triple kill! 5");
    panel->SetAllOurPlayerDeaded(CampType::PcCamp);
    frame();
    EXPECT_THAT(notice(), HasSubstr("Blue team"));
}

TEST_F(LaneDialogs, OnlyTheFirstTapChoosesABuffAndANewOfferStaysOpen) {
    const auto offer = place<HUDAramUI>("UILocal/Prefabs/HUD_AramSkills");
    offer->selectSkillUI->setActive(true);
    offer->ShowSkill(7011101, 7021101);
    offer->AddSkillToGrid(CampType::EnemyCamp, 7041101);
    offer->AddSkillToGrid(CampType::None, 7041101);
    play("tap skillButtonB\ntap skillButtonA");
    screenshot("HUD-LaneOffer");
    ASSERT_EQ(offer->pcSkillGrid->items().size(), 1);
    EXPECT_EQ(offer->pcSkillGrid->items()[0]->get<Sprite>()->sprite(), "skill_shield");
    EXPECT_EQ(offer->enemySkillGrid->items().size(), 1);

    offer->ShowSkill(7011201, 7071101);
    runFor(2);
    EXPECT_EQ(offer->selectSkillUI->localScale().x, 1);
    runFor(3);
    EXPECT_LT(offer->selectSkillUI->localScale().x, 1) << "it waits out of the way";
    tap("skillButtonA");
    runFor(1);
    EXPECT_EQ(offer->pcSkillGrid->items().size(), 2);
    EXPECT_FALSE(isShown("selectSkillUI"));
}

TEST_F(LaneDialogs, ThePauseDialogListsBothTeamsAndLeadsOnAndBack) {
    scene->GameUI = nullptr;
    scene->type = Game::BattleType::ARAM;
    BattleInfo::Instance()->team = {make<Hero>(10101, 1, 12, 7), make<Hero>(10201, 1, 9, 5),
                                    make<Hero>(10301, 1, 30, 1)};
    BattleInfo::Instance()->PVPOpponentTeam = {make<Hero>(10401, 1, 20, 3)};
    const auto dialog = place<HUDARAMDialog>(HUDARAMDialog::Path);
    dialog->object().setActive(true);
    dialog->Initialize(nullptr, dialog->object().get<Panel>());
    dialog->SetScore(14, 9, 2, 1);
    dialog->SetKillDeadCount(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12);
    dialog->LT->SetTexture(Resources::load<Texture>("Texture/Icon/hero_10101"));
    frame();
    screenshot("HUD-LanePause");
    EXPECT_EQ(textOf("LB2/HeroGameObject/DeadCountLabel"), "10");
    EXPECT_EQ(textOf("RT/HeroGameObject/KillCountLabel"), "5");
    EXPECT_EQ(dialog->LT->HeroStars->width(), 2 * dialog->LT->HeroStars->imageSize().x);
    EXPECT_EQ(dialog->LB->HeroStars->width(), 5 * dialog->LB->HeroStars->imageSize().x);
    EXPECT_FALSE(dialog->RB->Active());

    tap("SurrenderBtn");
    EXPECT_FALSE(isShown("ContinueBtn"));
    tap("NoBtn");
    tap("OptionBtn");
    EXPECT_FALSE(isShown("ContinueBtn"));
    tap("CloseButton");
    tap("ContinueBtn");
    EXPECT_FALSE(dialog->object().isActive());

    for (const int level : {6, 61, 600101}) EXPECT_TRUE(HUDARAMDialog::IsStoryLevel(level));
    for (const int level : {16, 160, 90021}) EXPECT_FALSE(HUDARAMDialog::IsStoryLevel(level));
}
