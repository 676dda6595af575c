#include "tests/support/LobbyTest.h"

#include "engine/animation/ClipPlayer.h"

TEST_F(LobbyTest, ShowsThePlayerAndTheirHero) {
    EXPECT_EQ(textOf("PlayerName"), "Player1");
    EXPECT_EQ(textOf("PlayerLevel"), "1");
    EXPECT_TRUE(shownObject("HeroPlace/Dawn_Hero_Aldric")->get<ClipPlayer>()->isPlaying("blade_wait"));

    player.Rename("Aurora", {}, MainPlayer::NameKind::later);
    player.AddExp(player.MaxEXP());
    settle();
    player.fnUpdateUI();
    EXPECT_EQ(textOf("PlayerName"), "Aurora");
    EXPECT_EQ(textOf("PlayerLevel"), "2");
    screenshot("Lobby");
}
