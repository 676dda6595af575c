/*
 * Disturbs battles at random and checks that they recover. The test parameter seeds the random
 * numbers and also picks the battle. Each round has a burst, in which stray() does one odd thing
 * after another, and a calm, in which obey() answers the screen once a second and faults() looks
 * for what is still wrong. Rounds go on until the lobby or the first scene is back. Reaching the
 * lobby, the account must still agree with the server's ledger.
 */
#include "engine/display/Display.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/ai/core/iAI.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/pages/HUDControllPage.h"
#include "game/battle/hud/panels/HUDLevelInfo.h"
#include "game/battle/hud/team/HUDCharacter.h"
#include "game/battle/hud/team/HUDCharacterState.h"
#include "game/battle/session/PauseController.h"
#include "game/battle/session/rules/Manager.h"
#include "game/fx/cameras/SmoothFollow.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/ui/framework/routing/UIWindowType.h"
#include "tests/support/BattleTest.h"

namespace {

/// Bursts of stray taps, calls, falls and lost replies in battles of many kinds. After each burst a player who does
/// what the screen says must find everything in order, and at last the town.
class BattleAtRandom : public BattleTest, public testing::WithParamInterface<int> {
protected:
    void enterSomeBattle() {
        struct Way {
            UIWindowType window;
            const char* steps;
        };
        // These battles are reached through their windows, so the steps also pick heroes and
        // confirm what the window asks before the loading page.
        constexpr Way ways[] = {
            {UIWindowType::AramRank, "until Choice0\nwait 0.5\ntap Choice0\nwait 1\ntap Row0/Cell0/Head\nwait 1\n"
                                     "tap Row0/Cell1/Head\nwait 1\ntap ARAMButton\nfollow _Enter_Fight_Btn 30 "
                                     "WindowDialog/OKBtn\ntap _Enter_Fight_Btn"},
            {UIWindowType::RuneFight,
             "wait 1\ntap Mine0/mineButton\nwait 1\ntap Row0/Cell0/Head\nwait 1\n"
             "tap Row0/Cell1/Head\nwait 1\ntap Row0/Cell2/Head\nwait 1\ntap InformationObj/StartBtn"},
            {UIWindowType::FormationPVP, "wait 1\ntap fight_Btn\nuntil UIFormationLoading 100"},
        };
        constexpr int storySiege = 600101, worldBoss = 1000001, arena = 90013;
        constexpr int levels[] = {100102, 110101, 200301, 300101, 500101, 800101, 900201, storySiege, worldBoss, arena};
        // While its stamina recovers, the server's standing clock would tell another story than the client's.
        prepare({"populate", "guild 1002", "offer-mine 19", "set resources.stamina.amount 300",
                 "set teams.2 [10101, 10201, 10301]", "set teams.3 [10101, 10201, 10301]",
                 "set teams.6 [10101, 10201, 10301]"});
        enterLobby();
        // There are 13 kinds, the 3 ways first and then the 10 levels. Seed 13 gives kind 0, the
        // first way; seed 3 gives kind 3, the first level; and seed 10 gives kind 10, which is
        // levels[7], the siege.
        const int kind = GetParam() % static_cast<int>(std::size(ways) + std::size(levels));
        if (kind >= std::ssize(ways)) {
            const int levelID = levels[kind - std::ssize(ways)];
            // The arena takes its opponents from the session, so they are set before loading.
            // Other levels get a mercenary to call, except the siege and the world boss.
            if (levelID == arena) session.PVPOpponentTeam = {make<Hero>(10401, 1, 30, 3), make<Hero>(10501, 1, 30, 3)};
            else if (levelID != storySiege && levelID != worldBoss) {
                session.Mercenary = {make<Hero>(10401, 5, 30, 3)};
                session.maxMercenaryUseCount = 3;
            }
            return load(levelID);
        }
        CUIManager::ShowWindowByType(ways[kind].window);
        play(ways[kind].steps);
        awaitLoadingPage();
    }

    static bool isFighting() {
        // The controller is checked first, since the rest asks the battle itself.
        return ZephMainController::Instance() && battle().State() == ZephMainController::GameState::FIGHTING &&
               battle().manager->eResult() == FightingBehavior::Manager::EResult::None;
    }
    void fellSome(const ActorList& group) {
        constexpr int deadly = 100'000'000;
        // The group is copied, as falls can change it, and isFighting() is asked for each actor
        // because one fall may end the battle. The range excludes its upper end, so about half of
        // those who can be hit are struck.
        for (const Ref<IController>& each : ActorList(group))
            if (isFighting() && each && !each->IsDead() && each->CanInterAct() && random.range(0, 2))
                strike(*each, deadly);
    }
    void takePhoneCall() {
        FrameLoop::setPaused(true);
        frames(2);
        FrameLoop::setPaused(false);
    }
    void dieAndResume() {
        killAndLogIn();
        // After a new login a dialog may offer the way back into the battle. Without one the
        // battle is lost to the player, who starts over from the lobby.
        if (!dialogTexts().empty()) return resume();
        reload();
        enterLobby();
    }

    void stray() {
        constexpr std::array mishaps{"refuse", "cut", "stall"},
            requests{"fighting/revive", "fighting/clearinstance", "fighting/leaveinstance"};
        // The limits add up to a share of 100: below 10 is the back key, 10 to 19 a phone call, 20
        // to 32 a key of the keyboard, and so on. Outside a fight everything from 40 up becomes a
        // tap, which keeps the branches after it from touching a battle that isn't there. The last
        // few numbers do nothing.
        const int kind = random.range(0, 100);
        if (kind < 10) play("key back");
        else if (kind < 20) takePhoneCall();
        else if (kind < 33) play(concat("key ", "jkliqeuo"[random.range(0, 8)]));
        else if (kind < 40) server.order(concat(mishaps[random.range(0, 3)], " ", requests[random.range(0, 3)]));
        else if (kind < 67 || !isFighting()) play(concat("tap ", random.range(0, 960), ' ', random.range(0, 640)));
        else if (kind < 74) fellSome(battle().iCtrlManager->PlayerTeam());
        else if (kind < 84) fellSome(battle().iCtrlManager->EnemyCampGroup);
        else if (kind < 91) battle().ChangePC(random.range(1, 3));
        else if (kind < 95) battle().ChangeFriendAI(0);
        else if (kind < 96) HUDLevelInfo::Instance()->SyncTimer(1);
        else if (kind < 98 && session.inBattle) dieAndResume();
    }

    static Ref<Widget> reachable(const char* name) {
        // Existing isn't enough: the object needs a touch area that a tap can reach now. In all
        // other cases the result is null.
        const Ref<SceneObject> object = World::find(name);
        const Ref<TouchArea> area = object ? object->getBelow<TouchArea>() : nullptr;
        return area && area->isReachable() ? object->getBelow<Widget>() : nullptr;
    }
    void obey() {
        // This comes before any answer, so that the mishaps ordered in the burst don't go on into
        // the calm.
        server.order("behave");
        if (!dialogTexts().empty()) return confirmDialog();
        // Each call does one thing at most, and the first button in this list that can be reached
        // wins. Refusing to give up therefore comes before the buttons that leave. A button whose
        // centre lies outside the display is passed over.
        for (const char* lead : {"GiveUpDialog/NoBtn", "PauseDialog/ResumeBtn", "ContinueBtn", "DeadDialog/ResumeBtn",
                                 "FinalDialog/YesBtn", "Start", "_skip_Btn", "_confirm_Btn", "UIOption/CloseButton",
                                 "OKBtn", "ConfirmButton", "SkipArea", "BackBtn", "m_CloseButton", "skillButtonA"})
            if (const Ref<Widget> button = reachable(lead);
                button && Rect::between({}, Display::size()).contains(button->screenCenter()))
                return (void)play(concat("tap ", lead));
        // A window with none of the known buttons is closed with the back key. Only when nothing
        // is left to answer is the AI switched on again.
        if (ZephMainController::Instance() && windows.LastWindow()) return (void)play("key back");
        if (isFighting() && !battle().MainPC()->AI->isEnabled() && reachable("AutoBtn")) playByItself();
    }

    /// What is wrong although nothing happens that would excuse it.
    List<std::string> faults() const {
        // A dead hero, a pause, a turning camera or an open window explains odd states, so nothing
        // is reported then, and the caller's count of bad seconds starts again.
        if (!isFighting() || battle().MainPC()->IsDead() || PauseController::Instance()->IsPauseGame() ||
            battle().IsRotatCamera() || battle().IsResistBreakActioning() || windows.LastWindow())
            return {};
        List<std::string> found;
        const auto expect = [&found](bool isInOrder, const char* what) {
            if (!isInOrder) found.add(what);
        };
        const Ref<CharController> hero = battle().MainPC();
        expect(battle().GameUI->CurrentToggleHUDState(), "the controls");
        expect(Clocks::scaled.speed >= 1 && PauseController::Instance()->TimeFlowSpeed() == 1, "the clock");
        expect(hero->object().isActive() && hero->isEnabled() && hero->CanInterAct(), "the hero");
        expect(battle().MainCameraCtrl->isEnabled(), "the camera");
        const ActorList& team = battle().iCtrlManager->PlayerTeam();
        // Where this is false, only the hero being led may be active, and all the others must be
        // off the field.
        const bool standTogether = battle().HasTwoTeams() || battle().GameMode(Game::BattleType::WorldBoss);
        for (int slot = 0; slot < team.size(); ++slot) {
            const Ref<HUDCharacter> portrait = battle().GameUI->m_ctrl->HUD_PlayerStats->PortraitAt(slot);
            // A slot may lack a portrait, but one that exists must agree with its hero about being
            // dead.
            expect(!portrait || portrait->IsDead == team[slot]->IsDead(), "a portrait");
            expect(standTogether || team[slot]->object().isActive() == (team[slot] == hero), "who stands there");
        }
        return found;
    }

    BattleInfo& session = *BattleInfo::Instance();
    // Seeding with the parameter makes each test draw the same numbers on every run.
    Random random{static_cast<std::uint64_t>(GetParam())};
};

TEST_P(BattleAtRandom, EveryBurstLeavesABattleThatGoesOnToItsEnd) {
    // A burst lasts about 12 seconds, 40 moves of 0.3 each, and the calm up to 40. Twenty rounds
    // thus allow a battle roughly 1040 seconds.
    constexpr int movesInABurst = 40, calmSeconds = 40, mostBursts = 20;
    enterSomeBattle();
    const auto isBack = [] {
        return Scenes::currentName() == Main::LobbyScene || Scenes::currentName() == Main::InitScene;
    };
    for (int burst = 0; !isBack(); ++burst) {
        ASSERT_LT(burst, mostBursts) << "The battle makes no headway.";
        for (int move = 0; move < movesInABurst && !isBack(); ++move, runFor(0.3f)) stray();
        int secondsAmiss = 0;
        for (int second = 0; second < calmSeconds && !isBack(); ++second, runFor(1)) {
            obey();
            // One second in order sets the count back to 0, so only ten bad seconds in a row fail
            // the test. In the tenth the screenshot is taken first, because the assertion after it
            // ends the test.
            secondsAmiss = faults().empty() ? 0 : secondsAmiss + 1;
            if (secondsAmiss == 10) screenshot(concat("BattleAtRandom", GetParam()));
            ASSERT_LT(secondsAmiss, 10) << join(faults(), ", ");
        }
    }
    if (Scenes::currentName() == Main::InitScene) return; // the player didn't want to reconnect
    // Dialogs may still turn up one after another on the way back, and an open one would hide the
    // town.
    for (int i = 0; i < 5; ++i, runFor(1))
        if (!dialogTexts().empty()) confirmDialog();
    await("The town", isLobbyReady);
    rest();
    // Pauses and slow motion from the battle must not outlive it.
    EXPECT_EQ(Clocks::scaled.speed, 1);
    expectInStepWithLedger();
}

INSTANTIATE_TEST_SUITE_P(Seeds, BattleAtRandom, testing::Values(2, 3, 6, 10, 13));

} // namespace
