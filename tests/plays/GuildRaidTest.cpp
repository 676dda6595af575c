#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/guild/MercenaryManager.h"
#include "tests/support/BattleTest.h"

namespace {

using GuildRaid = BattleTest;

TEST_F(GuildRaid, AHiredMercenaryFightsAndTheScoreReachesTheGuild) {
    joinGuild();
    CUIManager::ShowGuildWindow();
    rest();
    for (const char* button : {"_teamfight_Btn", "ActionBtn", "_ready_Btn", "MercenarySlot", "Row0/Offer0/Head"})
        tap(button);
    tap("StartBtn");
    awaitLoadingPage();
    begin();

    const List<GuildMercenary> offers = player.Mercenarys->GetBattleMercenary(Game::BattleType::Guild);
    const GuildMercenary* hired = offers.findIf([](const auto& each) { return each.m_State == GuildMercenary::used; });
    ASSERT_TRUE(hired);
    const Ref<IController> mercenary = battle().iCtrlManager->FriendTeam().front();
    EXPECT_EQ(mercenary->CharAttr()->HeroID(), hired->HeroID());
    play("tap HUD_Mercenary");
    await("The mercenary", [&] { return mercenary->object().isActive(); });

    playByItself();
    await("The result", [] { return isShown("UIBattleReward"); }, 240);
    settle();
    const Value guild = (*parseJson(server.order("shared guilds")))["byId"]["1002"];
    EXPECT_EQ(guild["instances"]["500101"]["InstancePoint"].integer() - TheGuild().OldGuildPoint, 1000);

    // The town asks for the plays and the progress of the guild's dungeons.
    play("follow UILobby 60 ItemRewardDialog/OKBtn ConfirmButton SkipArea");
    await("The town", isLobbyReady);
    rest();
    expectQuestsInStep();
}

} // namespace
