#include "engine/widgets/text/Translations.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/flow/tutorial/ZephTutorialState.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/startup/OpeningBattle.h"
#include "tests/support/BattleTest.h"

namespace {

/// The battle that a new player begins with, and its lessons.
class Opening : public BattleTest {
protected:
    void start() {
        OpeningBattle::Start(OpeningBattle::Moment::afterServerLogin);
        await("The loading page's prompt", [] { return isShown("Start"); }, 60);
        play("tap Start");
        fightByItself(true);
    }
    /// The hero's own AI does the walking and the fighting.
    static void fightByItself(bool yes) { battle().SetAutoAIEnable(ZephMainController::EAutoAIEnable::AutoBtn, yes); }
    void obey() {
        for (const char* lead : {"GiveUpDialog/NoBtn", "PauseDialog/ResumeBtn", "_confirm_Btn"})
            if (isShown(lead)) play(concat("tap ", lead));
        if (!ZephMainController::Instance() || !battle().TutorialState->ForceAnimation()) return;
        for (const char* key : {"j", "k", "i", "e"}) play(concat("key ", key));
    }
};

TEST_F(Opening, TheFirstMarkedBlowHitsWhoeverStaysAndMissesWhoeverRollsAway) {
    static constexpr std::string_view mark = "warn_fan_slow";
    constexpr float readingSeconds = 0.3f;
    start();
    const std::string advice = Translations::text("Talk1105_1_Keys");
    await("The advice", [&] { return obey(), isShown("_message_Text") && textOf("_message_Text") == advice; }, 90);
    fightByItself(false);
    await("The red ground", [] { return isShown(mark); });
    const auto health = [] { return battle().MainPCCtrl()->CharAttr()->HP(); };
    const int before = health();
    await("The blow's end", [] { return !isShown(mark); });
    runFor(0.5f);
    const int afterStaying = health();
    EXPECT_LT(afterStaying, before * 0.95);

    await("A second try", [] { return isShown(mark); });
    runFor(readingSeconds);
    PCController& hero = *battle().MainPCCtrl();
    hero.SetFace(hero.Position() - battle().Monsters()[0]->Position());
    play("key space");
    await("The blow's end", [] { return !isShown(mark); });
    runFor(0.5f);
    EXPECT_GE(health(), afterStaying);
}

/// A player who does what the lessons ask and much that they don't, dawdles, looks elsewhere and loses heroes.
/// Set DAWNBRAND_SEED for another opening than the usual ones.
class OpeningAtRandom : public Opening, public testing::WithParamInterface<int> {
protected:
    static int seed() {
        const char* chosen = std::getenv("DAWNBRAND_SEED");
        return parseInt(chosen ? chosen : "").value_or(GetParam());
    }

    void stray() {
        const int kind = random.range(0, 100);
        if (kind < 2) loseHealth();
        else if (kind < 4) fightByItself(random.range(0, 2));
        else if (kind < 5) lookElsewhere();
        else if (kind < 16) play("key back");
        else if (kind < 28) takePhoneCall();
        else if (kind < 40) play(concat("key ", "jkliqe"[random.range(0, 6)]));
        else play(concat("tap ", random.range(0, 960), ' ', random.range(0, 640)));
    }
    /// A quarter of it, up to all.
    void loseHealth() {
        if (!ZephMainController::Instance()) return;
        const Ref<PCController> hero = battle().MainPCCtrl();
        if (hero->CanInterAct()) strike(*hero, hero->CharAttr()->MaxHP() * random.range(1, 5) / 4);
    }
    void lookElsewhere() {
        FrameLoop::setFocused(false);
        runFor(5);
        FrameLoop::setFocused(true);
    }
    static void takePhoneCall() {
        FrameLoop::setPaused(true);
        FrameLoop::setPaused(false);
    }

    Random random{static_cast<std::uint64_t>(seed())};
};

TEST_P(OpeningAtRandom, StrayTapsTheBackKeyAndPhoneCallsStillLeadToTheTown) {
    start();
    bool hasMetTheKing = false;
    constexpr double patienceSeconds = 400;
    for (const double end = Clocks::real() + patienceSeconds; Scenes::currentName() != Main::LobbyScene;) {
        if (Clocks::real() > end) {
            screenshot("stuck-in-the-opening");
            FAIL() << "The opening makes no headway.";
        }
        random.range(0, 3) == 0 ? obey() : stray();
        runFor(0.1f);
        hasMetTheKing |= ZephMainController::Instance() && battle().IsFinalRoom();
    }
    EXPECT_TRUE(hasMetTheKing);
    EXPECT_EQ(Clocks::scaled.speed, 1);
}

INSTANTIATE_TEST_SUITE_P(Seeds, OpeningAtRandom, testing::Values(1, 4, 6));

} // namespace
