/*
 * Takes a test from the lobby into a real battle and back out, by tapping, giving orders to the
 * server and running frames until a condition holds. The waits go through `await`, which turns a
 * timeout into a `Fault`. `load` has to come before `begin`, since it ends at the prompt that
 * `begin` taps, and `killAndLogIn` followed by `resume` leads back to that same prompt.
 */
#include "tests/support/BattleTest.h"

#include "engine/assets/Folders.h"
#include "engine/assets/Preferences.h"
#include "engine/audio/Mixer.h"
#include "engine/widgets/text/Translations.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/buffs/BuffLists.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/session/PauseController.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/guild/GuildManager.h"

namespace {

constexpr const char* startButton = "Start";
constexpr int guildOfThePlayer = 1002;

} // namespace

BattleTest::BattleTest() {
    // Caves, the festival and the bond stages can only be entered while their activities run.
    prepare({"veteran", "seed 1", "activity 4 0 11 3", "activity 16 0 9002 0", "activity 19 3001 11 0",
             "activity 19 3002 11 0", "activity 19 3003 11 0"});
    enterLobby();
}

void BattleTest::await(std::string_view what, const std::function<bool()>& condition, float seconds) {
    // Raising a fault here keeps the caller's next steps from running on a screen that never came.
    if (!runUntil(condition, seconds))
        throw Fault(concat(what, " didn't come; the dialogs say: ", join(dialogTexts(), " | ")));
}

void BattleTest::awaitScene(std::string_view name, float seconds) {
    await(name, [name] { return Scenes::currentName() == name; }, seconds);
    settle();
}

bool BattleTest::isHeard(std::string_view sound) {
    return Mixer::playbacks().findIf(
        [sound](const Ref<Playback>& each) { return containsText(each->clip->name, sound); });
}

void BattleTest::joinGuild() {
    prepare({"populate", concat("guild ", guildOfThePlayer)});
    enterLobby();
}

void BattleTest::load(int levelID, int teamID) {
    if (BattleInfo::getLevelBattleType(levelID) == Game::BattleType::Guild) {
        // A guildid of zero stands for no guild, so a second guild level doesn't join again, while
        // the order below goes out on each load.
        if (TheGuild().GuildInfor->guildid == 0) joinGuild();
        server.order(
            concat("share guilds byId.", guildOfThePlayer, ".instances.", levelID, R"( {"InstancePoint": 0})"));
    }
    BattleInfo::Instance()->FightLevel(levelID);
    if (teamID) BattleInfo::Instance()->teamGroupID = teamID;
    awaitLoadingPage();
}

void BattleTest::awaitLoadingPage() {
    await("The loading page's prompt", [] { return isShown(startButton); });
}

void BattleTest::begin() {
    play(concat("tap ", startButton));
    await("The fight", [] {
        return battle().State() == ZephMainController::GameState::FIGHTING && battle().GameUI->CurrentToggleHUDState();
    });
    frame();
}

void BattleTest::playByItself() { play("tap AutoBtn"); }

void BattleTest::makeMortal(IController& actor) {
    const Ref<Influence> influence = actor.Influence();
    if (!influence) return;
    // Walks a copy of the list, because `RemoveBuff` takes entries out of the original during the
    // loop.
    for (const BuffKind kind : {BuffKind::Guts, BuffKind::Revival})
        for (const Ref<Game::Buff>& oath : List(influence->BuffMaps()[kind])) influence->RemoveBuff(oath->EffectID);
}

void BattleTest::strike(IController& actor, int damage) {
    // The measure is full health, not what is left of it: with a maximum of 1000, a blow of 1000
    // first strips the buffs, and one of 999 leaves them.
    if (damage >= actor.CharAttr()->MaxHP()) makeMortal(actor);
    InterActiveInfo blow{.m_Type = InterActType::HIT, .m_AnimationID = AnimationID::NONE, .m_iDamage = damage};
    actor.InterAct(blow);
}

void BattleTest::wipeOutTheTeam() {
    constexpr int deadly = 100'000'000;
    // The condition also does the striking. It asks for the main character anew before each frame,
    // so a hero who takes over later falls too, as soon as blows can reach them.
    await("The team's fall", [] {
        if (battle().MainPC()->CanInterAct()) strike(*battle().MainPC(), deadly);
        return battle().IsAllPlayersDead();
    });
}

void BattleTest::killAndLogIn() {
    BattleInfo& session = *BattleInfo::Instance();
    // Read before the scene changes, so that whatever the way out writes to the preferences is
    // undone when the file is put back below.
    const std::string file = Folders::data + "/preferences.json", kept = *readFile(file);
    session.ToOtherScene(Main::LobbyScene);
    PauseController::ResetPhysicsTime();
    frames(2);
    ASSERT_TRUE(writeFile(file, kept));
    Preferences::open(file);
    // The session object lives on in this process, so what a real kill would wipe from memory is
    // cleared by hand.
    session.levelID = session.dungeonID = session.teamGroupID = 0;
    BattleInfo::CheckReStart([] {});
    settle();
}

void BattleTest::resume() {
    // Exactly one dialog may be open, or `confirmDialog` could press the button of another.
    ASSERT_THAT(dialogTexts(), testing::ElementsAre(Translations::text("UI20028")));
    confirmDialog();
    awaitLoadingPage();
}
