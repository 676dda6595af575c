#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/characters/monster/BossKind.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/contents/chests/ChestController.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/hud/panels/HUDLevelInfo.h"
#include "game/battle/session/rules/Manager.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/guild/MercenaryManager.h"
#include "tests/support/combat/ClearingTest.h"

namespace {

class GuildRaid : public ClearingTest {
protected:
    static constexpr int raid = 500101;

    void enterWithAChestInTheLastRoom() {
        Random::shared() = Random(1);
        enter(raid);
        goOnToTheLastRoom();
        if (!findChest()) throw Fault("the dice have put it elsewhere");
    }
    /// What the server is to pay, once the battle has ended.
    Goods reportedLoot() {
        await("The report", [this] { return !server.requests("fighting/clearinstance").empty(); }, 60);
        const Value report = server.requests("fighting/clearinstance")[0];
        Goods loot;
        for (const auto& [itemID, amount] : report["params"]["getDrop"].map())
            loot[itemID] = static_cast<int>(amount.integer());
        return loot;
    }
};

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

TEST_F(GuildRaid, IsWonWhenTheLastEnemyFallsJustAfterTheTeamAndPaysAllButTheShutChest) {
    enterWithAChestInTheLastRoom();
    Goods loot = offered();
    for (const Ref<DropItem>& left : contentOf(*findChest()))
        if ((loot[left->ItemID()] -= left->Amount()) == 0) loot.erase(left->ItemID());
    takeAll(EICtrlType::DObjects);
    battle().invincible = true;
    Ref<IController> boss; // who comes alone
    await("The boss", [&boss] {
        battle().StopAllAI();
        return static_cast<bool>(boss = findMonster(BossKind::RoundBoss));
    });
    battle().invincible = false;
    wipeOutTheTeam();
    runFor(0.5f);
    strike(*boss, boss->CharAttr()->MaxHP()); // as a fallen hero's poison does

    EXPECT_EQ(reportedLoot(), loot);
}

TEST_F(GuildRaid, PaysWhatAChestHoldsThatIsOpeningAsTheTimeRunsOut) {
    enterWithAChestInTheLastRoom();
    battle().invincible = true;
    HUDLevelInfo& timer = *HUDLevelInfo::Instance();
    timer.SyncTimer(2);
    await("The last second", [&] { return timer.CurrentSeconds() == 1; });
    runFor(0.5f);
    Goods loot;
    for (const auto& [itemID, amount] : battle().DropDataManager->GetCurrentCollection()) loot[itemID] = amount;
    const Ref<ChestController> chest = findChest();
    for (const Ref<DropItem>& entry : contentOf(*chest)) loot[entry->ItemID()] += entry->Amount();
    takeAll(EICtrlType::Chest);
    await("The time's end", [] { return battle().manager->eResult() == FightingBehavior::Manager::EResult::Lose; }, 1);
    ASSERT_TRUE(chest->isOpening);
    EXPECT_EQ(reportedLoot(), loot);
}

} // namespace
